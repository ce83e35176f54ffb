// Hands the notices over when the game goes to the background, and takes them back when it returns. A game derives its
// own manager, which knows what there is to say.
#pragma once
#include <map>
#include <memory>
#include <optional>

#include "accounts/notices/DeviceNotices.h"
#include "core/VexoController.h"
#include "engine/scene/Component.h"

struct Notification {
  std::string reference;
  int notificationID = 0;  // by which the device knows it
};

class NotificationManager : public engine::Component {
  COMPONENT(NotificationManager, engine::Component)
 public:
  void Setup(bool enabled) { m_bEnabled = enabled; }
  virtual bool IsEnabled() const { return m_bEnabled && !AreNotificationsMuted(); }
  static bool AreNotificationsMuted();
  void MuteNotifications(bool mute);

  virtual void OnNotificationDataReady() {}  // after fresh data
  void RegisterNotification(const Notification& notification);
  void SetDevice(std::unique_ptr<DeviceNotices> device) { m_device = std::move(device); }

 protected:
  void Schedule(int notificationId, const std::string& message, std::int64_t millisecondsSinceEpoch);
  virtual void ScheduleNotifications() {}
  virtual std::string GetNotificationGroup() const { return ""; }

  void OnPause(bool paused) override;
  void OnQuit() override { OnPause(true); }

 private:
  void CancelAll();

  std::map<int, Notification> registeredNotifications;
  std::unique_ptr<DeviceNotices> m_device = std::make_unique<DesktopNotices>();
  bool m_bEnabled = false;
};

// Hands the player's settings and fresh tables on to the notices.
class CasualNotificationsController : public VexoController {
 public:
  CasualNotificationsController(NotificationManager& manager, bool enabled) : m_manager(manager) {
    m_manager.Setup(enabled);
  }
  void OnDataUpdated() override { m_manager.OnNotificationDataReady(); }
  void MuteNotifications(bool mute) { m_manager.MuteNotifications(mute); }
  bool AreNotificationsMuted() const { return NotificationManager::AreNotificationsMuted(); }

 private:
  NotificationManager& m_manager;
};
