/*
 * Holds undelivered events, moves them between waiting and in flight, and carries them over to the
 * next run on disk. Whoever calls GetBatchForDispatch must pass the batch to StoreInFlightBatch,
 * or neither a failure nor a save can find its events again. OnSendSuccess then drops the batch by
 * its request id, and OnSendFailure puts its events back in front. The future of the latest save
 * is shared by all queues, and LoadFromDisk passes it to FinishSaving before it reads.
 */
#include "analytics/delivery/EventQueue.h"

#include <iterator>

#include "analytics/delivery/Logger.h"
#include "analytics/delivery/MetricsController.h"
#include "analytics/delivery/TallixController.h"
#include "core/VexoFile.h"
#include "engine/base/Log.h"
#include "engine/platform/Files.h"
#include "engine/platform/SaveLater.h"

namespace Tallix {

static std::shared_future<bool> g_saved;

EventQueue::EventQueue(MetricsController* metricsController) : m_metricsController(metricsController) {}

std::filesystem::path EventQueue::LogDiskPath() {
  return engine::FolderPath(engine::Folder::Persistent) / "unsent_tallixs.bin";
}

void EventQueue::Queue(EventRecord event) {
  // With the limit at 1000, 900 waiting and 100 in flight, the next event is dropped. Events
  // loaded from disk are added without this check.
  if (NumLogsQueued() + NumLogsInFlight() < m_maxEventQueueSize) {
    m_queuedLogs.push_back(std::move(event));
  } else if (m_metricsController) {
    m_metricsController->IncrementCounter("tallix_dropped_logs", 1);
  }
}

int EventQueue::NumLogsInFlight() const {
  std::size_t count = 0;
  for (auto& [requestId, batch] : m_inFlightLogs) count += batch.events.size();
  return int(count);
}

EventBatch EventQueue::GetBatchForDispatch() {
  auto end = m_queuedLogs.begin() + std::min(MAX_BATCH_SIZE, NumLogsQueued());
  EventBatch batch{{std::make_move_iterator(m_queuedLogs.begin()), std::make_move_iterator(end)}};
  // The moved events still take up their places in the vector until they are erased here.
  m_queuedLogs.erase(m_queuedLogs.begin(), end);
  return batch;
}

void EventQueue::StoreInFlightBatch(const std::string& requestId, EventBatch batch) {
  m_inFlightLogs[requestId] = std::move(batch);
}

void EventQueue::OnSendSuccess(const std::string& requestId) {
  if (m_inFlightLogs.erase(requestId)) {
    Logger::Debug("Tallix - Batch successfully dispatched");
  } else {
    Logger::Error("Tallix - Received success response without any associated logs.");
  }
}

void EventQueue::OnSendFailure(const std::string& requestId) {
  auto* batch = m_inFlightLogs.Find(requestId);
  if (!batch) return Logger::Error("Tallix - Received failure response without any associated logs.");
  m_queuedLogs.insert(m_queuedLogs.begin(), std::make_move_iterator(batch->events.begin()),
                      std::make_move_iterator(batch->events.end()));
  // The batch pointer leads into this map, so the entry may go only after its events have been
  // moved out.
  m_inFlightLogs.erase(requestId);
}

void EventQueue::SaveToDisk() const {
  std::vector<EventRecord> events;
  // Batches in flight come first, as they were taken from the front of the queue. They are copied,
  // since their requests may still be answered.
  for (auto& [requestId, batch] : m_inFlightLogs) events.insert(events.end(), batch.events.begin(), batch.events.end());
  events.insert(events.end(), m_queuedLogs.begin(), m_queuedLogs.end());
  engine::RichJson withAllMembers;
  // The text is made now and owned by the task, so later changes to the queue don't touch it.
  g_saved = engine::KeepLater([text = engine::ToJson(events), count = events.size()] {
    try {
      VexoFile::WriteAllBytes(LogDiskPath(), text);
      Logger::Debug(fmt::format("Tallix - Persisted {} log entries to disk", count));
    } catch (const std::exception& error) {
      Logger::Warning(std::string("Failed to save local logs:") + error.what());
    }
  });
}

void EventQueue::LoadFromDisk() {
  engine::FinishSaving(g_saved);
  try {
    auto bytes = VexoFile::ReadAllBytes(LogDiskPath());
    if (!bytes) return;
    auto events = engine::FromJson<std::vector<EventRecord>>(*std::move(bytes));
    Logger::Debug(fmt::format("Reusing log stream, found {} entries", events.size()));
    m_queuedLogs.insert(m_queuedLogs.end(), std::make_move_iterator(events.begin()),
                        std::make_move_iterator(events.end()));
  } catch (const engine::JsonError& error) {
    // Content that can't be parsed gets its file set aside; other errors leave the file where it
    // is.
    Logger::Error(std::string("Error creating log stream. ") + error.what());
    engine::Guard("Tallix", [&] { engine::SetFileAside(LogDiskPath(), error.what()); });
  } catch (const std::exception& error) {
    Logger::Error(std::string("Error creating log stream. ") + error.what());
  }
}

void EventQueue::Cleanup() {
  m_queuedLogs.clear();
  m_inFlightLogs.clear();
}

}  // namespace Tallix
