#include "ui/popups/ToasterManager.h"

#include "engine/platform/Settings.h"
#include "refdata/Features.h"

namespace {
constexpr const char* kEnabledSetting = "toaster_notification_enabled";
}

bool ToasterManager::AddNotification(const std::string& title, const std::string& text, const std::string& key,
                                     ToasterNotification::Way way, const std::string& about) {
  if (!IsEnabled() || !m_displayedKeys.insert(key).second) return false;
  m_toasterNotifications.push_back({title, text, way, about});
  return true;
}

std::optional<ToasterNotification> ToasterManager::GetLatestNotification() {
  if (!IsEnabled() || m_toasterNotifications.empty()) return {};
  auto oldest = std::move(m_toasterNotifications.front());
  m_toasterNotifications.pop_front();
  return oldest;
}

void ToasterManager::Forget(ToasterNotification::Way way) {
  std::erase_if(m_toasterNotifications, [way](auto& notice) { return notice.m_way == way; });
}

bool ToasterManager::IsEnabled() const {
  return m_features.GetValue("toaster_notifications") && GetNotificationPreference();
}

bool ToasterManager::GetNotificationPreference() { return engine::DeviceSettings().GetInt(kEnabledSetting, 1) > 0; }
void ToasterManager::SetNotificationPreference(bool isEnabled) {
  engine::DeviceSettings().SetInt(kEnabledSetting, isEnabled ? 1 : 0);
}
