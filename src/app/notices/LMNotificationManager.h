// Plans what this game says while the player is away: that a bonus is ready, and what the tables announce.
#pragma once
#include "accounts/notices/NotificationManager.h"

class LumoraGame;
struct RDLocalNotification;

class LMNotificationManager : public NotificationManager {
  COMPONENT(LMNotificationManager, NotificationManager)
 public:
  static NotificationManager& Create();  // on an object of its own, below the game object
  bool IsEnabled() const override;
  void OnNotificationDataReady() override;

 protected:
  void ScheduleNotifications() override;
  std::string GetNotificationGroup() const override { return "Lumora"; }

 private:
  void ScheduleBonus(const std::string& reference, int secondsUntilNextBonus);
  template <class Events>
  void ScheduleLiveEvents(Events events);
  void ScheduleEvents();
  void ScheduleIn(std::int64_t seconds, const RDLocalNotification& record);
  void ScheduleNotification(std::int64_t scheduledTime, const RDLocalNotification& record);
};
