// What the device remembers of the platform's games service and of the age prompt. Every change is saved at once.
#pragma once
#include <functional>
#include <optional>
#include <string>

#include "core/VexoController.h"
#include "engine/base/JsonValue.h"

// The member names are also the keys in the file, and ParseData reads them by the same names.
// Whoever renames one here must change it there too, or the saved value is no longer found.
struct GooglePlayDataStore {
  bool sawAutoSignin = false;
  bool isLoggedIn = false;
  bool triedSetAgeOnce = false;
  bool triedSetAgeTwice = false;
  double timeSeen = 0;  // Unix seconds of the second answer
  bool confirmedOver18 = false;
  JSON_RECORD(GooglePlayDataStore, sawAutoSignin, isLoggedIn, triedSetAgeOnce, triedSetAgeTwice, timeSeen,
              confirmedOver18)
};

class GooglePlayFileController : public VexoController {
 public:
  explicit GooglePlayFileController(std::function<int()> getTime) : m_getTime(std::move(getTime)) {}
  void Initialize() override;

  bool IsLoggedIn() const { return data.isLoggedIn; }
  bool HasSeenAutoLogin() const { return data.sawAutoSignin; }
  bool HasConfirmedOver18() const { return data.confirmedOver18; }
  // 0 until the second IncrementTriedSetAge or a call of SetTimeSeen.
  double GetTimeFirstSeen() const { return data.timeSeen; }
  // True only between the first and the second answer: the second turns this one off and
  // HasSeenAgeGateTwice on.
  bool HasSeenAgeGateOnce() const { return data.triedSetAgeOnce && !data.triedSetAgeTwice; }
  bool HasSeenAgeGateTwice() const { return data.triedSetAgeOnce && data.triedSetAgeTwice; }

  void SetIsLoggedIn(bool loggedIn);
  void SetHasSeenAutoSignin();
  void SetIsOver18();
  void SetTimeSeen();
  void ResetTriedSetAgeStates();
  void IncrementTriedSetAge();

  static std::string FilePath();

 private:
  static std::optional<GooglePlayDataStore> ReadSavedData();  // none without a file
  static GooglePlayDataStore ParseData(const engine::JsonValue& node);
  // Can be const because the future of the write lies in a static of the source file, not in a
  // member.
  void SaveToFile() const;

  const std::function<int()> m_getTime;
  GooglePlayDataStore data;
};
