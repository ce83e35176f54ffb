// A list that the service keeps of one club. Whoever asks while an answer is on its way gets that answer:
//
//   if (members.Await(onComplete)) ... ask the service, and then members.Answer(code, list)
#pragma once
#include <functional>

#include "competition/clubs/ClubRecords.h"
#include "core/web/VexoTimeController.h"
#include "engine/base/Log.h"

template <class T>
class ClubList {
 public:
  using List = std::vector<T>;
  using OnComplete = std::function<void(ClubResponseCode code, const List& list)>;

  ClubList(const VexoTimeController& time, int lifetimeInSeconds)
      : m_timeController(time), m_lifetimeInSeconds(lifetimeInSeconds) {}

  bool IsExpired() const {
    return isDirty || m_timeController.CurrentUnixTime() - lastCacheTime >= m_lifetimeInSeconds;
  }
  void CacheData(List data) {
    lastCacheTime = m_timeController.CurrentUnixTime();
    Data = std::move(data);
  }
  void SetDirty() { isDirty = true; }  // for good

  // Answers with what is known, or keeps the call until Answer. True when nobody has asked the service yet.
  bool Await(OnComplete onComplete) {
    if (!IsExpired()) {
      if (onComplete) onComplete(ClubResponseCode::OK, Data);
      return false;
    }
    callbackQueue.push_back(std::move(onComplete));
    return !std::exchange(queryInProgress, true);
  }
  void Answer(ClubResponseCode code, const List& list) {
    for (std::size_t i = 0; i < callbackQueue.size(); ++i)  // whoever is told may ask again, and is told again
      if (const auto tell = std::move(callbackQueue[i])) engine::Guard("club list", [&] { tell(code, list); });
    callbackQueue.clear();
    queryInProgress = false;
  }

 private:
  const VexoTimeController& m_timeController;
  const int m_lifetimeInSeconds;
  List Data;
  double lastCacheTime = 0;  // Unix seconds
  bool isDirty = false;
  bool queryInProgress = false;
  std::vector<OnComplete> callbackQueue;
};
