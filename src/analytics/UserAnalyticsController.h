// What the analytics service has worked out: figures about this player, by which offers and events are chosen, and
// names and pictures of others, for leaderboards.
#pragma once
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "core/VexoController.h"
#include "core/WebSend.h"
#include "engine/base/Record.h"

struct WebResponse;

// -1 says that the service doesn't know.
struct UserAnalyticsData {
  int rfm = -1, rfm_r = -1, rfm_f = -1, rfm_m = -1;  // how recently, often and much the player buys
  double total_spend_7d = -1, total_spend_30d = -1;
  int num_days_active_7d = -1, num_purchases_7d = -1, num_days_with_match_7d = -1;
  std::int64_t last_login = -1;
  double average_spend_7d = -1, average_spend_14d = -1, average_spend_30d = -1, average_spend_60d = -1;
  std::int64_t install_date = -1;
  int balance_score_adjustment = 0;
  JSON_RECORD(UserAnalyticsData, rfm, rfm_r, rfm_f, rfm_m, total_spend_7d, total_spend_30d, num_days_active_7d,
              num_purchases_7d, num_days_with_match_7d, last_login, average_spend_7d, average_spend_14d,
              average_spend_30d, average_spend_60d, install_date, balance_score_adjustment)
};

struct UserProfileData {
  std::map<std::string, std::string> userProfileData;
  std::string GetValue(const std::string& key, const std::string& fallback) const;
};

class UserAnalyticsController : public VexoController {
 public:
  enum UserAnalytic {
    RFM,
    RFM_R,
    RFM_F,
    RFM_M,
    TotalSpend7Day,
    TotalSpend30Day,
    NumberOfDaysActive7Day,
    NumberOfPurchases,
    NumberOfDaysWithMatch,
    AverageSpend7Day,
    AverageSpend14Day,
    AverageSpend30Day,
    AverageSpend60Day,
    LastLogin,
    InstallDate,
    BalanceScoreAdjustment
  };
  struct UserProfile {
    UserProfile(UserProfileData data, double createdAt) : userData(std::move(data)), expiresAt(createdAt + 360) {}
    UserProfileData userData;
    double expiresAt;  // Unix seconds
  };
  using UserProfiles = std::map<std::string, UserProfile>;  // by user id
  using GetFieldNames = std::function<std::vector<std::string>()>;

  UserAnalyticsController(std::string endpoint, std::function<std::string()> getUserID, std::function<int()> getTime,
                          WebSend webSend, GetFieldNames getFieldNames);

  // True at once when the figures are there and no refresh is asked for.
  void QueryUserData(const std::string& userId, std::function<void(bool success)> onComplete, bool forceRefresh);
  // Answers all profiles that are known, not only those asked for.
  void QueryUserProfile(const std::vector<std::string>& userIds,
                        std::function<void(bool success, const UserProfiles& profiles)> onComplete);
  const UserProfiles& GetKnownProfiles() const { return m_cachedProfileData; }
  virtual void SetupProfileFields();
  void AddProfileField(const std::string& fieldName);

  UserAnalyticsData& Data() { return m_cachedData ? *m_cachedData : m_cachedData.emplace(); }
  // False, with -1, for a figure of another kind and before the first answer.
  bool GetInt(UserAnalytic key, int& value) const;
  bool GetFloat(UserAnalytic key, float& value) const;
  bool GetLong(UserAnalytic key, std::int64_t& value) const;
  bool GetString(UserAnalytic key, std::optional<std::string>& value) const;
  bool GetBool(UserAnalytic key, bool& value) const;

 private:
  void OnProfiles(const std::vector<std::string>& userIds, const WebResponse& response);

  const std::string m_endpoint;
  const std::function<std::string()> m_getUserID;
  const std::function<int()> m_GetTime;  // Unix seconds
  const WebSend m_WebSend;
  const GetFieldNames m_getFieldNames;
  UserProfiles m_cachedProfileData;
  std::optional<UserAnalyticsData> m_cachedData;
  std::vector<std::string> m_profileFields;
};
