/*
 * Decides whether an alert may be shown and counts its showings. The count stands in the device's
 * settings beside the schedule iteration it belongs to, while the mark for this run is held in
 * memory. CanShowUser doesn't count a showing: without UpdateViewed afterwards, neither limit
 * takes effect.
 */
#include "events/alerts/Alerts.h"

#include <algorithm>

#include "core/CasualGame.h"
#include "economy/player/UserSegments.h"
#include "engine/platform/Settings.h"
#include "events/schedules/EventSchedules.h"

using engine::DeviceSettings;

bool Alert::CanShowUser() {
  // A schedule that isn't valid sets no time limit, and the checks below still apply.
  if (m_scheduleData->IsValid()) {
    const auto now = m_game.GetCurrentTime();
    if (m_scheduleData->StartTime() > now || m_scheduleData->EndTime() < now) return false;
  }
  if (m_alertData->newUserOnly && !m_game.m_userProfiler->IsNewUser()) return false;
  return !AtMaxViews() && !hasShownThisSession && PassesUserSegmentsCheck();
}

void Alert::UpdateViewed() {
  // GetShowCount first drops a count from another iteration, so a first showing in a new one
  // stores 1.
  SetShowCount(GetShowCount() + 1);
  hasShownThisSession = true;
}

int Alert::GetShowCount() {
  const int iteration = DeviceSettings().GetInt("alert_iteration_" + m_alertData->reference);
  if (iteration == m_scheduleData->GetCurrentIteration())
    return DeviceSettings().GetInt("alert_shown_" + m_alertData->reference);
  SetShowCount(0);
  return 0;
}

void Alert::SetShowCount(int value) {
  DeviceSettings().SetInt("alert_shown_" + m_alertData->reference, value);
  DeviceSettings().SetInt("alert_iteration_" + m_alertData->reference, m_scheduleData->GetCurrentIteration());
}

// A maxShowCount below 1 means no limit.
bool Alert::AtMaxViews() { return m_alertData->maxShowCount >= 1 && GetShowCount() >= m_alertData->maxShowCount; }

bool Alert::PassesUserSegmentsCheck() const {
  auto& profiler = *m_game.m_userProfiler;
  return std::ranges::all_of(m_userSegments, [&](auto& segment) { return segment->Evaluates(profiler); });
}

int Alert::CompareAlertPriority(const Alert* x, const Alert* y) {
  // Null sorts before an alert, and two nulls are equal.
  if (!x || !y) return int(x != nullptr) - int(y != nullptr);
  const int first = x->m_alertData->priority, second = y->m_alertData->priority;
  return int(first > second) - int(first < second);
}

std::shared_ptr<Alert> Alerts::Create(const std::string& reference) {
  auto record = GetDepot()->Get(reference);
  if (!record) return {};
  std::vector<std::shared_ptr<UserSegment>> segments;
  for (auto& name : record->userSegments) {
    segments.push_back(m_game.m_userSegments->Get(name));
    // One unknown segment drops the whole alert, as its condition couldn't be checked.
    if (!segments.back()) return {};
  }
  auto schedule = m_game.m_schedules->Get(record->eventSchedule);
  return std::make_shared<Alert>(m_game, std::move(record), std::move(schedule), std::move(segments));
}
