/*
 * Fetches spending figures for the player and profile records for a list of users, and answers
 * from memory where it can. The figures sit in m_cachedData, which QueryUserData fills and the
 * typed getters read through Pick. Profiles sit in m_cachedProfileData by user id, each with its
 * own expiry, and QueryUserProfile requests just the ids that are absent or expired. A profile
 * request needs at least one field name, so the names are collected first if the list is still
 * empty.
 */
#include "analytics/UserAnalyticsController.h"

#include <algorithm>

#include "core/JSONHelper.h"
#include "core/web/WebRequest.h"
#include "engine/platform/Url.h"

namespace {

struct UserAnalyticsQuery : WebRequest {
  // The id goes out twice: in the path in the form that PathSegment gave it, and unchanged as the
  // parameter userId.
  UserAnalyticsQuery(const std::string& endpoint, const std::string& segment, const std::string& userId,
                     Callback onComplete)
      : WebRequest(endpoint + "/api/user/" + segment + "/common/spending", std::move(onComplete)) {
    sendType = VexoRequestType::GET;
    m_parameters["userId"] = userId;
  }
};

struct UserProfileQuery : WebRequest {
  UserProfileQuery(const std::string& endpoint, const std::vector<std::string>& fields,
                   const std::vector<std::string>& userIds, Callback onComplete)
      : WebRequest(endpoint + "/api/query_users/", std::move(onComplete)) {
    m_parameters["fields"] = fields;
    m_parameters["userIds"] = userIds;
  }
};

// Sets the value to that of the member which goes with the key.
template <class Value, class Member>
bool Pick(const std::optional<UserAnalyticsData>& data, int key, Value& value,
          std::initializer_list<std::pair<int, Member UserAnalyticsData::*>> members) {
  for (auto& [name, member] : members) {
    // Without data or a matching key the value stays as the caller set it. After an answer with
    // rfm 4, GetInt(RFM) gives 4 and true, while GetInt(LastLogin) matches no entry in its list
    // and leaves -1 and false.
    if (!data || name != key) continue;
    value = Value((*data).*member);
    return true;
  }
  return false;
}

}  // namespace

std::string UserProfileData::GetValue(const std::string& key, const std::string& fallback) const {
  auto found = userProfileData.find(key);
  // The fallback stands in for an absent key only; a stored empty text is returned as it is.
  return found == userProfileData.end() ? fallback : found->second;
}

UserAnalyticsController::UserAnalyticsController(std::string endpoint, std::function<std::string()> getUserID,
                                                 std::function<int()> getTime, WebSend webSend,
                                                 GetFieldNames getFieldNames)
    : m_endpoint(std::move(endpoint)),
      m_getUserID(std::move(getUserID)),
      m_GetTime(std::move(getTime)),
      m_WebSend(std::move(webSend)),
      m_getFieldNames(std::move(getFieldNames)) {}

// ---------- the player

void UserAnalyticsController::QueryUserData(const std::string& /*userId*/, std::function<void(bool)> onComplete,
                                            bool forceRefresh) {
  // This answer and the next one run onComplete before the method returns, so callers must be
  // ready for it during their own call.
  if (m_endpoint.empty()) return onComplete(false);
  if (m_cachedData && !forceRefresh) return onComplete(true);
  // Without an answer everything counts as unknown.
  auto take = [this, onComplete](const WebResponse& response) {
    m_cachedData =
        response.Success ? JSONHelper::Parse<std::optional<UserAnalyticsData>>(response.ResponseText) : std::nullopt;
    // Called for its side effect: it puts in a record of defaults if m_cachedData is empty. From
    // then on the getters find a record, and a call without forceRefresh is answered from it with
    // no new request.
    Data();
    onComplete(response.Success);
  };
  std::string userId = m_getUserID();
  auto segment = engine::PathSegment(userId);
  // A refused id takes the same way as a failed request: the cached figures are replaced by
  // defaults and onComplete gets false.
  if (!segment) return take(WebResponse(false, "This id can't stand in an address", ""));
  m_WebSend(std::make_shared<UserAnalyticsQuery>(
      m_endpoint, *segment, userId,
      engine::Bind(this, [take](const WebResponse& response, const WebRequest&) { take(response); })));
}

bool UserAnalyticsController::GetInt(UserAnalytic key, int& value) const {
  value = -1;
  return Pick<int, int>(m_cachedData, key, value,
                        {{RFM, &UserAnalyticsData::rfm},
                         {RFM_R, &UserAnalyticsData::rfm_r},
                         {RFM_F, &UserAnalyticsData::rfm_f},
                         {RFM_M, &UserAnalyticsData::rfm_m},
                         {NumberOfDaysActive7Day, &UserAnalyticsData::num_days_active_7d},
                         {NumberOfPurchases, &UserAnalyticsData::num_purchases_7d},
                         {NumberOfDaysWithMatch, &UserAnalyticsData::num_days_with_match_7d}});
}

bool UserAnalyticsController::GetFloat(UserAnalytic key, float& value) const {
  value = -1;
  // Pick handles one member type per call, so the int figure and the double figures need a call
  // each. The second runs only if the first finds nothing, and a miss leaves the -1 in place.
  return Pick<float, int>(m_cachedData, key, value,
                          {{BalanceScoreAdjustment, &UserAnalyticsData::balance_score_adjustment}}) ||
         Pick<float, double>(m_cachedData, key, value,
                             {{TotalSpend7Day, &UserAnalyticsData::total_spend_7d},
                              {TotalSpend30Day, &UserAnalyticsData::total_spend_30d},
                              {AverageSpend7Day, &UserAnalyticsData::average_spend_7d},
                              {AverageSpend14Day, &UserAnalyticsData::average_spend_14d},
                              {AverageSpend30Day, &UserAnalyticsData::average_spend_30d},
                              {AverageSpend60Day, &UserAnalyticsData::average_spend_60d}});
}

bool UserAnalyticsController::GetLong(UserAnalytic key, std::int64_t& value) const {
  value = -1;
  return Pick<std::int64_t, std::int64_t>(
      m_cachedData, key, value,
      {{LastLogin, &UserAnalyticsData::last_login}, {InstallDate, &UserAnalyticsData::install_date}});
}

// The service knows no text and no flag yet.
bool UserAnalyticsController::GetString(UserAnalytic /*key*/, std::optional<std::string>& value) const {
  value.reset();
  return false;
}
// The assignment is also the result: value becomes false and false is returned.
bool UserAnalyticsController::GetBool(UserAnalytic /*key*/, bool& value) const { return value = false; }

// ---------- the others

void UserAnalyticsController::SetupProfileFields() {
  for (auto& name : m_getFieldNames()) AddProfileField(name);
}

void UserAnalyticsController::AddProfileField(const std::string& fieldName) {
  // Keeps each name once, in the order in which it was first added.
  if (std::ranges::find(m_profileFields, fieldName) == m_profileFields.end()) m_profileFields.push_back(fieldName);
}

void UserAnalyticsController::QueryUserProfile(const std::vector<std::string>& userIds,
                                               std::function<void(bool, const UserProfiles&)> onComplete) {
  // While the list stays empty, the names are asked for again on each call.
  if (m_profileFields.empty()) SetupProfileFields();
  if (m_endpoint.empty() || m_profileFields.empty() || userIds.empty()) return onComplete(false, {});
  int now = m_GetTime();
  // A profile stored at 1000 expires at 1360. At 1359 it is served from memory, at 1360 it is
  // still kept but requested again below, and at 1361 it is erased here.
  std::erase_if(m_cachedProfileData, [now](auto& cached) { return cached.second.expiresAt < now; });
  std::vector<std::string> missing;
  for (auto& id : userIds) {
    auto cached = m_cachedProfileData.find(id);
    if (cached == m_cachedProfileData.end() || cached->second.expiresAt <= now) missing.push_back(id);
  }
  // Callers get a copy: they may ask again while they walk it.
  if (missing.empty()) return onComplete(true, UserProfiles(m_cachedProfileData));
  // The list of requested ids travels with the callback, because OnProfiles matches the answer to
  // them by position.
  m_WebSend(std::make_shared<UserProfileQuery>(
      m_endpoint, m_profileFields, missing,
      engine::Bind(this, [this, missing, onComplete](const WebResponse& response, const WebRequest&) {
        OnProfiles(missing, response);
        // After a failure callers get false, together with the profiles that are still cached.
        onComplete(response.Success, UserProfiles(m_cachedProfileData));
      })));
}

void UserAnalyticsController::OnProfiles(const std::vector<std::string>& userIds, const WebResponse& response) {
  if (!response.Success) return;
  using Profiles = std::vector<std::map<std::string, std::string>>;
  auto profiles = JSONHelper::Parse<std::optional<Profiles>>(response.ResponseText);
  if (!profiles) return;
  // Position is the only link between a profile and its id. If 3 ids were sent and 2 profiles came
  // back, nothing tells which one is absent, so the whole answer is dropped.
  if (profiles->size() != userIds.size()) return VexoLogger::LogError("Error mismached user data to id map.");
  // UserProfile has no default constructor, which rules out operator[]; insert_or_assign also
  // replaces an expired entry. The expiry counts from the arrival of the answer, not from the
  // request.
  for (std::size_t i = 0; i < userIds.size(); ++i)
    m_cachedProfileData.insert_or_assign(userIds[i], UserProfile({(*profiles)[i]}, m_GetTime()));
}
