// The events that weren't delivered yet: those that wait, and the batches that are on their way.
#pragma once
#include <filesystem>
#include <string>
#include <vector>

#include "analytics/events/EventRecord.h"

class MetricsController;

namespace Tallix {

struct EventBatch {
  std::vector<EventRecord> events;
};

class EventQueue {
 public:
  explicit EventQueue(MetricsController* metricsController);

  void SetMaxEventQueueSize(int size) { m_maxEventQueueSize = size; }  // of both kinds together
  void Queue(EventRecord event);                                       // drops and counts it when the queue is full
  int NumLogsQueued() const { return int(m_queuedLogs.size()); }
  int NumLogsInFlight() const;

  EventBatch GetBatchForDispatch();  // takes the oldest out of the queue
  void StoreInFlightBatch(const std::string& requestId, EventBatch batch);
  const EventBatch& GetInFlightBatch(const std::string& requestId) const { return m_inFlightLogs.at(requestId); }
  void OnSendSuccess(const std::string& requestId);
  void OnSendFailure(const std::string& requestId);  // its events are the next to go

  void SaveToDisk() const;
  void LoadFromDisk();  // what the last run left comes behind what is queued
  void Cleanup();

 private:
  static std::filesystem::path LogDiskPath();

  std::vector<EventRecord> m_queuedLogs;                       // oldest first
  engine::OrderedMap<std::string, EventBatch> m_inFlightLogs;  // by request
  int m_maxEventQueueSize = 1000;
  MetricsController* m_metricsController;
};

}  // namespace Tallix
