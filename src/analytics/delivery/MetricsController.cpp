/*
 * Gathers counters and gauges into one payload and posts it as JSON after a short wait. Update
 * drives this: while something waits it advances the clocks, and when IsTimeToDispatch agrees,
 * Dispatch moves the payload into a request. OnDone takes the result and, after a failure, merges
 * the batch back and doubles the backoff that governs the next try.
 */
#include "analytics/delivery/MetricsController.h"

#include <algorithm>

#include "analytics/events/EventRecord.h"
#include "core/VexoLogger.h"

void MetricsPayload::AddCounter(const std::string& name, int delta) {
  auto found = std::ranges::find(counter_list, name, &CounterMetric::metric);
  // The insert answers with the place of the new entry, so found stays valid even if the vector
  // moves its storage.
  if (found == counter_list.end()) found = counter_list.insert(found, {name, 0});
  found->delta += delta;
}

void MetricsPayload::Merge(const MetricsPayload& other) {
  gauge_list.insert(gauge_list.end(), other.gauge_list.begin(), other.gauge_list.end());
  // With a:1 waiting and a:2 coming back, the list holds both; a later AddCounter of 1 finds the
  // first and makes it a:2.
  counter_list.insert(counter_list.end(), other.counter_list.begin(), other.counter_list.end());
}

MetricsController::MetricsController(std::string endpoint, std::string apiKey, PostSend post)
    : m_endpoint(std::move(endpoint)), m_apiKey(std::move(apiKey)), m_post(std::move(post)) {}

void MetricsController::Cleanup() {
  m_timeSinceMetricSet = NOT_SET;
  m_metricsPayload = {};
  VexoController::Cleanup();
}

void MetricsController::IncrementCounter(const std::string& name, int delta) {
  if (IsReady()) m_metricsPayload.AddCounter(name, delta);
}
void MetricsController::SetGauge(const std::string& name, double value) {
  if (IsReady()) m_metricsPayload.AddGauge(name, value);
}

void MetricsController::Update(float deltaTime) {
  if (!IsReady() || m_metricsPayload.IsEmpty()) return;
  // The clock starts at -1, so about three seconds of frame time pass before it exceeds
  // DISPATCH_DELAY.
  m_timeSinceMetricSet += deltaTime;
  if (m_timeSinceDispatch != NOT_SET) m_timeSinceDispatch += deltaTime;
  if (IsTimeToDispatch()) Dispatch();
}

bool MetricsController::IsTimeToDispatch() const {
  // The backoff is 2 after the first failure, then 4, 8 and 16, which the cap turns into a wait of
  // 10 seconds.
  return m_failedDispatch ? m_timeSinceDispatch >= std::min(m_backoff, MAX_DELAY)
                          : m_timeSinceMetricSet > DISPATCH_DELAY;
}

void MetricsController::Dispatch() {
  // Emptied before the post, so what is counted while the request runs goes into a new payload and
  // isn't mixed with this batch.
  MetricsPayload sent = std::exchange(m_metricsPayload, {});
  m_timeSinceDispatch = 0;
  m_timeSinceMetricSet = NOT_SET;
  VexoLogger::LogError("Metrics - dispatching");
  m_post({.url = m_endpoint,
          .headers = {{"content-type", "application/json"}, {"x-api-key", m_apiKey}},
          .body = Tallix::ToAscii(engine::ToJson(sent)),
          .timeout = REQUEST_TIMEOUT,
          .owner = this,
          .onDone = engine::Bind(this, [this, sent](const PostResult& result) { OnDone(sent, result); })});
}

void MetricsController::OnDone(const MetricsPayload& sent, const PostResult& result) {
  if (!m_bInitialized) return;
  if (!result.timedOut && !result.error) {
    VexoLogger::Log("Metrics - Successfully dispatched metrics", VexoLogger::Info);
    m_failedDispatch = false;
    m_timeSinceDispatch = NOT_SET;
    m_backoff = 1;
    return;
  }
  if (result.timedOut) {
    VexoLogger::LogWarning("Metrics - Request timeout while sending a batch to our servers - will retry shortly.");
  } else {
    // Neither delivered nor timed out, so error is set here and can be dereferenced.
    VexoLogger::LogError("Metrics - Error sending metrics to server: " + *result.error + "\n" + result.reply);
  }
  m_metricsPayload.Merge(sent);
  m_failedDispatch = true;
  m_backoff *= 2;
}
