// Short notices, such as a goal that was reached. Each key gives one notice a run.
#pragma once
#include <deque>
#include <optional>
#include <set>
#include <string>

#include "core/VexoController.h"

class Features;

struct ToasterNotification {
  enum class Way { None, Goals, Inbox };
  std::string m_title, m_text;
  Way m_way = Way::None;  // where it can be acted upon
  std::string m_about;    // the goal's reference
};

class ToasterManager : public VexoController {
 public:
  explicit ToasterManager(Features& features) : m_features(features) {}
  // False: refused.
  bool AddNotification(const std::string& title, const std::string& text, const std::string& key,
                       ToasterNotification::Way way = ToasterNotification::Way::None, const std::string& about = "");
  std::optional<ToasterNotification> GetLatestNotification();  // takes the oldest one out
  void Forget(ToasterNotification::Way way);                   // he has been there
  bool IsEnabled() const;
  static bool GetNotificationPreference();  // the player's own switch
  static void SetNotificationPreference(bool isEnabled);

 private:
  Features& m_features;
  std::deque<ToasterNotification> m_toasterNotifications;
  std::set<std::string> m_displayedKeys;
};
