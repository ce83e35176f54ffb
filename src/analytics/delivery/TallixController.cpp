/*
 * Carries events from the queue to the service and keeps the queue's file up to date. QueueLog
 * fills the queue; Update lets Send decide when a batch is due and Save when the file is.
 * DispatchBatch books a batch under a request id, and that id leads OnDone to OnSuccess or
 * OnFailure, which settle the batch and adjust the backoff. Initialize has to come before loading,
 * queueing or sending, since these do nothing without it.
 */
#include "analytics/delivery/TallixController.h"

#include <algorithm>

#include "analytics/delivery/Logger.h"
#include "analytics/delivery/MetricsController.h"
#include "engine/base/Guid.h"
#include "engine/base/Log.h"

namespace Tallix {

TallixController::TallixController(MetricsController* metricsController, PostSend post)
    : m_post(std::move(post)), m_metricsController(metricsController), m_eventQueue(metricsController) {}

void TallixController::Initialize() {
  VexoController::Initialize();
  m_timeSinceFirstLog = 0;
  // The size is kept in a field as well, so one that was set before Initialize is applied again
  // here.
  m_eventQueue.SetMaxEventQueueSize(m_maxEventQueueSize);
  m_requestHeaders["Content-Type"] = "application/json";
  ResetBackoff();
  CancelSaveToDiskRequest();
}

bool TallixController::LoadContent() {
  if (m_bInitialized) {
    m_eventQueue.LoadFromDisk();
  } else {
    Logger::Error("TallixController#LoadContent called before being initialized.");
  }
  // Tells only whether the controller was initialized, not whether the file held any events.
  return m_bInitialized;
}

void TallixController::Cleanup() {
  VexoController::Cleanup();
  m_eventQueue.Cleanup();
  m_timeSinceFirstLog = 0;
  ResetBackoff();
}

std::string TallixController::GetApiKey() const {
  auto* key = m_requestHeaders.Find(API_KEY_HEADER);
  return m_bInitialized && key ? *key : "";
}

void TallixController::SetMaxEventQueueSize(int size) {
  m_maxEventQueueSize = size;
  m_eventQueue.SetMaxEventQueueSize(size);
}

void TallixController::QueueLog(EventRecord event) {
  if (!m_bInitialized) return;
  m_eventQueue.Queue(std::move(event));
  ScheduleSaveToDiskOnNextFrame();
  Logger::Debug(fmt::format("Queued Logs: {}", m_eventQueue.NumLogsQueued()));
  Logger::Debug(fmt::format("In FLight Logs: {}", m_eventQueue.NumLogsInFlight()));
}

// Send runs only while events wait, which is what starts its clock with the first of them. Save
// runs in any case, because a delivery that empties the queue also asks for a save.
void TallixController::Update(float deltaTime) {
  if (!m_bInitialized) return;
  if (m_eventQueue.NumLogsQueued() > 0) Send(deltaTime);
  Save(deltaTime);
}

void TallixController::Send(float deltaTime) {
  m_timeSinceFirstLog += deltaTime;
  if (m_dispatchBackoff > 0) m_dispatchBackoff -= deltaTime;
  // The wait clock above goes on during the backoff, so a batch that fell due meanwhile leaves in
  // the frame in which the backoff ends.
  if (m_dispatchBackoff > 0) return;
  // Three waiting events leave after 15 seconds. Of 45, batches of 20 leave in two successive
  // updates, and the last 5 wait for the clock, which starts again at each dispatch.
  if (m_timeSinceFirstLog < SYNC_DELAY && m_eventQueue.NumLogsQueued() < MAX_BATCH_SIZE) return;
  DispatchBatch();
  m_timeSinceFirstLog = 0;
}

std::string TallixController::DispatchBatch() {
  // Returns before the queue is touched, so without an address the events stay where they are.
  if (m_serverEndpoint.empty() || !m_bInitialized) return "";
  Logger::Debug("Tallix - Sending batch to server.");
  std::string requestId = "TallixRequest_" + engine::NewGuid();
  // On the books before anything else can go wrong, so that no failure loses them.
  m_eventQueue.StoreInFlightBatch(requestId, m_eventQueue.GetBatchForDispatch());
  // The body is serialized inside the guard too, so trouble there ends in OnFailure just like a
  // failed request.
  bool isStarted = engine::Guard("Tallix", [&] {
    m_post({.url = m_serverEndpoint,
            .headers = m_requestHeaders,
            .body = SerializeLogsForServer(m_eventQueue.GetInFlightBatch(requestId)),
            .timeout = REQUEST_TIMEOUT,
            .owner = this,
            .onDone = engine::Bind(this, [this, requestId](const PostResult& result) { OnDone(requestId, result); })});
  });
  if (!isStarted) OnFailure(requestId);
  return requestId;
}

// A batch of two events becomes an object with the array under "events" and 2 under "Count".
std::string TallixController::SerializeLogsForServer(const EventBatch& batch) {
  return ToAscii("{\"events\":" + engine::ToJson(batch.events) + ",\"Count\":" + std::to_string(batch.events.size()) +
                 "}");
}

void TallixController::OnDone(const std::string& requestId, const PostResult& result) {
  if (!m_bInitialized) return;
  if (!result.timedOut && !result.error) return OnSuccess(requestId);
  Logger::Error(result.timedOut ? "Tallix - Request timeout while sending a batch to our servers - will retry shortly."
                                : "Tallix - Error sending batch to server: " + *result.error + "\n" + result.reply);
  OnFailure(requestId);
}

void TallixController::OnSuccess(const std::string& requestId) {
  m_eventQueue.OnSendSuccess(requestId);
  // While other batches are still out, the save is put off to 5 seconds from now, so that one
  // write can cover several answers. When the last one is settled, a save that is already pending
  // keeps its time.
  if (m_eventQueue.NumLogsInFlight() > 0) {
    ScheduleSaveToDiskAfterTimeout();
  } else {
    ScheduleSaveToDiskOnNextFrame();
  }
  ResetBackoff();
}

void TallixController::OnFailure(const std::string& requestId) {
  m_eventQueue.OnSendFailure(requestId);
  BumpBackoff();
  // The metrics controller may be null, and it ignores the count while it isn't ready.
  if (m_metricsController) m_metricsController->IncrementCounter("tallix_dispatch_failure", 1);
}

void TallixController::ResetBackoff() {
  m_dispatchBackoff = 0;
  m_dispatchBackoffMultiplier = 1;
  Logger::Debug("resetting the exponential backoff");
}

// Successive failures give waits of 0.1, 0.2, 0.4, 0.8, 1.6, 3.2 and 6.4 seconds, then 10, where
// the cap cuts off 12.8.
void TallixController::BumpBackoff() {
  // Several requests that fail during one wait raise the backoff only once.
  if (m_dispatchBackoff > 0) return;
  m_dispatchBackoff = std::min(INITIAL_DISPATCH_BACKOFF * float(m_dispatchBackoffMultiplier), MAX_DISPATCH_BACKOFF);
  // The limit keeps the doubling from overflowing the int; the wait has reached its own cap long
  // before.
  m_dispatchBackoffMultiplier = std::min(m_dispatchBackoffMultiplier * 2, 10000);
  Logger::Debug(fmt::format("Tallix - bumping the exponential backoff to {}", m_dispatchBackoff));
}

void TallixController::Save(float deltaTime) {
  m_timeSinceDiskSave += deltaTime;
  // The interval is tested first, so the countdown of a requested save stands still until enough
  // time has passed since the last one.
  if (m_timeSinceDiskSave < m_minimumTimeBetweenSaves || !IsTimeForSaveToDisk(deltaTime)) return;
  CancelSaveToDiskRequest();
  m_timeSinceDiskSave = 0;
  m_eventQueue.SaveToDisk();
}

void TallixController::SaveToDisk() {
  if (m_bInitialized) m_eventQueue.SaveToDisk();
}

void TallixController::ScheduleSaveToDiskOnNextFrame() {
  // A frame of 16 ms uses this up at once, while frames of 4 ms take three. It has to be above
  // zero, since zero means that no save is wanted.
  if (m_timeUntilNextSaveAttempt <= 0) m_timeUntilNextSaveAttempt = 0.01f;
}

bool TallixController::IsTimeForSaveToDisk(float deltaTime) {
  if (m_timeUntilNextSaveAttempt <= 0) return false;
  m_timeUntilNextSaveAttempt -= deltaTime;
  return m_timeUntilNextSaveAttempt <= 0;
}

}  // namespace Tallix
