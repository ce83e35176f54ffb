/*
 * Looks a player up in the analytics profiles and turns the stored texts into a FacebookUserData,
 * which stays empty for an unknown player.
 */
#include "accounts/social/People.h"

FacebookUserData FindPerson(const UserAnalyticsController::UserProfiles& profiles, const std::string& userId) {
  const auto found = profiles.find(userId);
  if (found == profiles.end()) return {};
  const auto& profile = found->second.userData;
  const std::string id = profile.GetValue("fb_id", "");
  // An id of "0" counts as none, just like an empty one. The names are filled in even then.
  return {.m_id = id.empty() || id == "0" ? std::nullopt : std::optional(id),
          .m_firstName = profile.GetValue("fb_first_name", ""),
          .m_lastName = profile.GetValue("fb_last_name", "")};
}
