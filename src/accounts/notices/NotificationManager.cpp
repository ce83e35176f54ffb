/*
 * Hands notices to the device when the game is paused and takes them back when it resumes. Only
 * registered ids pass through Schedule, and CancelAll goes by the same registrations, which stay
 * in place for the next pause. Muting is kept in the device's settings and also takes back what is
 * already scheduled.
 */
#include "accounts/notices/NotificationManager.h"

#include "engine/base/JsonValue.h"
#include "engine/base/Log.h"
#include "engine/platform/Settings.h"

COMPONENT_FIELDS(NotificationManager)

static constexpr const char* mc_sMutedPlayerPrefsKey = "local_notifications_muted";

// The tables write the end of a line as "\n", and other letters likewise, up to "\u00e9".
static std::string ReadEscapes(const std::string& text) {
  std::string read;
  for (std::size_t i = 0; i < text.size(); ++i) {
    // A backslash at the very end has nothing to escape and is kept.
    if (text[i] != '\\' || i + 1 == text.size()) {
      read += text[i];
      continue;
    }
    std::size_t end = i;  // of letters that belong together: some are written as two
    while (text.compare(end, 2, "\\u") == 0 && end + 6 <= text.size()) end += 6;
    const auto letters =
        engine::JsonValue::parse('"' + text.substr(i, std::max(end - i, std::size_t(2))) + '"', nullptr, false);
    // An escape that JSON doesn't know loses only its backslash: "\q" becomes "q".
    read += letters.is_string() ? letters.get<std::string>() : text.substr(i + 1, 1);
    // Stops on the last letter used, as the loop adds one. A run of 12 letters from 0 sets i to
    // 11, and reading goes on at 12.
    i = letters.is_string() && end > i ? end - 1 : i + 1;
  }
  return read;
}

bool NotificationManager::AreNotificationsMuted() {
  return engine::DeviceSettings().GetInt(mc_sMutedPlayerPrefsKey) > 0;
}

void NotificationManager::MuteNotifications(bool mute) {
  engine::DeviceSettings().SetInt(mc_sMutedPlayerPrefsKey, mute);
  engine::DeviceSettings().FlushLater();
  if (mute) CancelAll();
}

void NotificationManager::RegisterNotification(const Notification& notification) {
  // The first registration of an id stays. Repeating it with the same reference is silent, another
  // reference is logged and not taken.
  const auto [place, isNew] = registeredNotifications.try_emplace(notification.notificationID, notification);
  if (!isNew && place->second.reference != notification.reference)
    engine::LogError("Error duplicate notification id for Notification: {} the notification [{}] already uses id {}",
                     notification.reference, place->second.reference, notification.notificationID);
}

void NotificationManager::OnPause(bool paused) {
  if (!IsEnabled()) {
    if (paused) engine::LogWarning("Local Notifications are disabled");
    return;
  }
  paused ? ScheduleNotifications() : CancelAll();
}

void NotificationManager::Schedule(int notificationId, const std::string& message, std::int64_t time) {
  // An unregistered notice would be out of CancelAll's reach, so it isn't scheduled.
  if (!registeredNotifications.contains(notificationId))
    return engine::LogWarning("You should register the notification before scheduling: {}", notificationId);
  m_device->Schedule(notificationId, ReadEscapes(message), GetNotificationGroup(), time);
  engine::LogInfo("LocalNotificationManager: Scheduled notification with id: {} at device date: {}", notificationId,
                  time);
}

void NotificationManager::CancelAll() {
  for (auto& [id, notification] : registeredNotifications) m_device->Cancel(id);
}
