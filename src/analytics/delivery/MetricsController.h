// Counts what goes wrong out there, and tells the metrics service a few seconds after something was counted.
#pragma once
#include <string>
#include <vector>

#include "analytics/delivery/Post.h"
#include "core/VexoController.h"
#include "engine/base/Record.h"

struct GaugeMetric {
  std::string metric;
  double gauge_value = 0;
  JSON_RECORD(GaugeMetric, metric, gauge_value)
};

struct CounterMetric {
  std::string metric;
  double delta = 0;
  JSON_RECORD(CounterMetric, metric, delta)
};

struct MetricsPayload {
  std::vector<GaugeMetric> gauge_list;
  std::vector<CounterMetric> counter_list;
  JSON_RECORD(MetricsPayload, gauge_list, counter_list)

  void AddCounter(const std::string& name, int delta);  // sums by name
  void AddGauge(const std::string& name, double value) { gauge_list.push_back({name, value}); }
  bool IsEmpty() const { return gauge_list.empty() && counter_list.empty(); }
  void Merge(const MetricsPayload& other);  // appends; a name may then stand twice
};

class MetricsController : public VexoController {
 public:
  MetricsController(std::string endpoint, std::string apiKey, PostSend post = Post);
  void Update(float deltaTime) override;
  void Cleanup() override;

  bool IsReady() const { return m_bInitialized && !m_endpoint.empty() && !m_apiKey.empty(); }
  void IncrementCounter(const std::string& name, int delta);  // nothing is counted before it is ready
  void SetGauge(const std::string& name, double value);

 private:
  static constexpr float NOT_SET = -1, DISPATCH_DELAY = 2, REQUEST_TIMEOUT = 10, MAX_DELAY = 10;
  bool IsTimeToDispatch() const;
  void Dispatch();
  void OnDone(const MetricsPayload& sent, const PostResult& result);

  const std::string m_endpoint;
  const std::string m_apiKey;
  const PostSend m_post;
  MetricsPayload m_metricsPayload;
  // Both count only while something waits to be sent.
  float m_timeSinceMetricSet = NOT_SET;
  float m_timeSinceDispatch = NOT_SET;
  bool m_failedDispatch = false;
  float m_backoff = 1;
};
