// News of one or more pages, each shown once in every iteration of its schedule.
//
//   for (auto& news : announcements.GetActiveEvents()) { ... news->SetAsShown(); }
#pragma once
#include "events/live/EventDepotController.h"
#include "refdata/records/LobbyRecords.h"

class Announcement : public GameEvent {
 public:
  Announcement(CasualGame& game, std::shared_ptr<const RDAnnouncement> record);
  bool IsDisabled() const override { return GameEvent::IsDisabled() || HasShown(); }
  bool HasShown() const;
  void SetAsShown();

  int GetNumberOfPages() const { return int(m_referenceData->announcementPages.size()); }
  const RDAnnouncement::AnnouncementPage* GetAnnouncementPage(int index) const;  // none beyond the ends
  RDAnnouncement::SurfacePoint GetSurfacePoint() const { return m_referenceData->surfacePoint; }

 private:
  const std::shared_ptr<const RDAnnouncement> m_referenceData;
  const std::shared_ptr<EventSchedule> m_times;
};

class Announcements : public EventDepotController<RDAnnouncement, Announcement> {
 public:
  using EventDepotController::EventDepotController;
};
