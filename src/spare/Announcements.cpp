/*
 * Remembers on the device in which iteration of its schedule an announcement was last seen.
 * SetAsShown stores the current number, and HasShown compares with it, so a new iteration makes
 * the news due again.
 */
#include "spare/Announcements.h"

#include "core/CasualGame.h"
#include "engine/platform/Settings.h"
#include "events/schedules/EventSchedules.h"

using engine::DeviceSettings;

// The base gets its copy before the record is moved, and m_times reads m_referenceData, which
// therefore has to be declared first.
Announcement::Announcement(CasualGame& game, std::shared_ptr<const RDAnnouncement> record)
    : GameEvent(game, record),
      m_referenceData(std::move(record)),
      m_times(game.m_schedules->Get(m_referenceData->schedule)) {}

bool Announcement::HasShown() const {
  return DeviceSettings().Has(m_reference) && DeviceSettings().GetInt(m_reference) == m_times->GetCurrentIteration();
}

void Announcement::SetAsShown() {
  DeviceSettings().SetInt(m_reference, m_times->GetCurrentIteration());
  m_game.LogEvent("ui", "announcement_viewed", {{"announcement_name", m_reference}});
}

const RDAnnouncement::AnnouncementPage* Announcement::GetAnnouncementPage(int index) const {
  return index >= 0 && index < GetNumberOfPages() ? &m_referenceData->announcementPages[std::size_t(index)] : nullptr;
}
