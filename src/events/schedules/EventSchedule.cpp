/*
 * Finds the time slot that counts now, from the record's fixed slots, their iterations if the
 * schedule repeats, and a temporary slot that goes first while it is active. Start, end, activity
 * and iteration all go through GetCurrentTimeSlot, which keeps a running slot until it is over or
 * SetTemporaryTimeSlot drops it.
 */
#include "events/schedules/EventSchedule.h"

#include <algorithm>

#include "core/web/VexoTimeController.h"

using engine::DateTime;

static std::vector<TimeSlot> ReadTimeSlots(const RDEventSchedule& record) {
  std::vector<TimeSlot> slots;
  for (auto& slot : record.timeSlots) slots.push_back({slot.startTimestamp, slot.endTimestamp});
  return slots;
}

EventSchedule::EventSchedule(const RDEventSchedule& record,
                             std::shared_ptr<const RDRepeatingEventSchedule> repeatingRecord,
                             const VexoTimeController* time)
    : m_timeSlots(ReadTimeSlots(record)), m_repeatingSchedule(std::move(repeatingRecord)), m_time(time) {}

bool EventSchedule::IsActive() {
  const auto slot = GetCurrentTimeSlot();
  // Checked again, since the current slot may be one still to come.
  return slot && slot->IsActive(m_time->UtcNow());
}

std::optional<TimeSlot> EventSchedule::GetCurrentTimeSlot() {
  const DateTime now = m_time->UtcNow();
  if (!m_currentTimeSlot || !m_currentTimeSlot->IsActive(now)) m_currentTimeSlot = GetTimeSlotForDateTime(now);
  // The next one isn't kept: once it has begun, it may have to be cut into iterations.
  return m_currentTimeSlot ? m_currentTimeSlot : GetNextTimeSlot(now);
}

std::optional<TimeSlot> EventSchedule::GetTimeSlotForDateTime(DateTime time) const {
  return m_temporaryTimeSlot && m_temporaryTimeSlot->IsActive(time) ? m_temporaryTimeSlot : GetOwnTimeSlot(time);
}

std::optional<TimeSlot> EventSchedule::GetOwnTimeSlot(DateTime time) const {
  auto slot = std::find_if(m_timeSlots.begin(), m_timeSlots.end(), [&](auto& slot) { return slot.IsActive(time); });
  if (slot == m_timeSlots.end()) return {};
  return m_repeatingSchedule.IsValid() ? m_repeatingSchedule.GetCurrentTimeSlot(*slot, time) : *slot;
}

std::optional<TimeSlot> EventSchedule::GetSharedTimeSlot() {
  if (const auto running = GetOwnTimeSlot(m_time->UtcNow())) return running;
  const auto slot = GetCurrentTimeSlot();
  const auto own = slot ? GetOwnTimeSlot(slot->m_startTimestamp) : std::nullopt;
  // Equal starts mean that the temporary slot changed only the end. With an own slot from 100 to
  // 200 and a temporary one from 100 to 300, time 250 gives 100 to 200.
  return own && own->m_startTimestamp == slot->m_startTimestamp ? own : slot;
}

std::optional<TimeSlot> EventSchedule::GetNextTimeSlot(DateTime now) const {
  std::optional<TimeSlot> next;
  for (auto& slot : m_timeSlots) {
    if (slot.m_startTimestamp < now) continue;
    // Compares them all, so the slots needn't be sorted.
    if (!next || slot.m_startTimestamp < next->m_startTimestamp) next = slot;
  }
  return next;
}

DateTime EventSchedule::StartTime() {
  const auto slot = GetCurrentTimeSlot();
  return slot ? slot->m_startTimestamp : DateTime::Max();
}

DateTime EventSchedule::EndTime() {
  const auto slot = GetCurrentTimeSlot();
  return slot ? slot->m_endTimestamp : DateTime::Min();
}

// Asks IsActive first, because StartTime also gives the start of a coming slot.
int EventSchedule::GetCurrentIteration() { return IsActive() ? StartTime().ToUnix() : -1; }

void EventSchedule::SetTemporaryTimeSlot(DateTime startTime, DateTime endTime, bool allowExtension) {
  // A temporary slot from 100 to 200 that gets the end 300 at time 150 becomes 100 to 300, so its
  // iteration number stays.
  const bool stretches = allowExtension && m_temporaryTimeSlot && m_temporaryTimeSlot->IsActive(m_time->UtcNow());
  m_temporaryTimeSlot = TimeSlot{stretches ? m_temporaryTimeSlot->m_startTimestamp : startTime, endTime};
  // Otherwise the kept slot would hide the new one until it ended.
  m_currentTimeSlot.reset();
}
