// Sends the queued events: 15 seconds after the first of them came, or at once when 20 wait, in batches of 20. After a
// failure it waits longer each time. The front end owns and drives it.
#pragma once
#include "analytics/delivery/EventQueue.h"
#include "analytics/delivery/Post.h"
#include "core/VexoController.h"

namespace Tallix {

inline constexpr int MAX_BATCH_SIZE = 20;
inline constexpr float SYNC_DELAY = 15;  // seconds, as all that follow
inline constexpr float REQUEST_TIMEOUT = 15;
inline constexpr float INITIAL_DISPATCH_BACKOFF = 0.1f;
inline constexpr float MAX_DISPATCH_BACKOFF = 10;
inline constexpr float SAVE_TO_DISK_DELAY = 5;
inline constexpr const char* API_KEY_HEADER = "x-api-key";

class TallixController : public VexoController {
 public:
  explicit TallixController(MetricsController* metricsController, PostSend post = Post);
  void Initialize() override;
  bool LoadContent() override;
  void Update(float deltaTime) override;
  void Cleanup() override;  // forgets all events; the file of the last save stays

  void SetServerEndpoint(std::string endpoint) { m_serverEndpoint = std::move(endpoint); }
  void SetApiKey(const std::string& key) { m_requestHeaders[API_KEY_HEADER] = key; }
  std::string GetApiKey() const;
  void SetMaxEventQueueSize(int size);
  void SetMinimumSaveInterval(int seconds) { m_minimumTimeBetweenSaves = float(seconds); }

  void QueueLog(EventRecord event);
  std::string DispatchBatch();  // sends at once and answers the request's id; empty when there is no address
  void OnSuccess(const std::string& requestId);
  void OnFailure(const std::string& requestId);
  static std::string SerializeLogsForServer(const EventBatch& batch);

  void ScheduleSaveToDiskOnNextFrame();  // leaves a pending save as it is
  void ScheduleSaveToDiskAfterTimeout() { m_timeUntilNextSaveAttempt = SAVE_TO_DISK_DELAY; }
  void SaveToDisk();  // now, since there may be no later
  void CancelSaveToDiskRequest() { m_timeUntilNextSaveAttempt = 0; }
  bool IsTimeForSaveToDisk(float deltaTime);  // counts down

  const EventQueue& GetEventQueue() const { return m_eventQueue; }
  float TimeSinceFirstLog() const { return m_timeSinceFirstLog; }
  float DispatchBackoff() const { return m_dispatchBackoff; }

 private:
  void Send(float deltaTime);
  void Save(float deltaTime);
  void OnDone(const std::string& requestId, const PostResult& result);
  void ResetBackoff();
  void BumpBackoff();

  const PostSend m_post;
  MetricsController* const m_metricsController;
  EventQueue m_eventQueue;
  std::string m_serverEndpoint;
  engine::OrderedMap<std::string, std::string> m_requestHeaders;
  float m_timeSinceFirstLog = 0;  // since the last send, while events wait
  float m_dispatchBackoff = 0;    // nothing is sent while it runs
  int m_dispatchBackoffMultiplier = 1;
  int m_maxEventQueueSize = 1000;
  float m_timeUntilNextSaveAttempt = 0;  // 0: no save is asked for
  float m_timeSinceDiskSave = 0;
  float m_minimumTimeBetweenSaves = 0;
};

}  // namespace Tallix
