// What is known about the player, for whoever makes offers, opens events or shows tips to some players only. It keeps
// nothing itself: each answer is read from where it stands.
#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "analytics/UserAnalyticsController.h"
#include "core/VexoController.h"
#include "economy/player/IAPRecord.h"
#include "engine/base/DateTime.h"
#include "refdata/records/Version.h"

class CasualGame;

// Facts that belong to services which come after the profilers. Each of them puts its answer into the game's
// m_playerFacts; without an answer there is none.
struct PlayerFactSources {
  struct Club {
    std::string name;
    int level = 0;
  };
  std::function<std::optional<Club>()> GetClub;                // none: the player is in no club
  std::function<std::optional<int>()> GetClubLeagueTierIndex;  // none: there is no league now
  std::function<std::optional<std::string>(const std::string& key)> GetAdjustAttribute;
  std::function<int()> GetDailyBonusAmount;
  std::function<int()> GetSecondsUntilDailyBonus;
  std::function<bool(const std::string& stage)> IsStageUnlocked;
};

class UserProfiler : public VexoController {
 public:
  explicit UserProfiler(CasualGame& game) : m_game(game) {}
  void Initialize() override;

  // ---------- the player and the build
  virtual std::optional<Version> BuildVersion();
  virtual std::string Platform();
  virtual int XP();
  int Level();
  std::string UserID();
  bool IsNewUser();
  std::string GetUserRegion();
  bool IsFeatureEnabled(const std::string& feature);
  bool HasAdjustPaidAttribution() { return HasItem("adjust_paid_attribution_item"); }
  std::optional<std::string> AdjustAttribute(const std::string& key);

  // ---------- the wallet
  virtual int HardCurrency();
  virtual int SoftCurrency();
  virtual bool HasItem(const std::string& itemName);
  std::string HardCurrencyReference();
  std::string SoftCurrencyReference();
  virtual int DailyBonusAmount();
  virtual int DailyBonusMaximum();
  virtual int SessionStartHardCurrency();
  virtual int SessionStartSoftCurrency();
  virtual float PercentOfSessionStartHardCurrency();  // the largest number when the session started with nothing
  virtual float PercentOfSessionStartSoftCurrency();

  // ---------- purchases
  virtual float IAPMaximum();
  virtual float IAPAverage();
  virtual float IAPTotal();
  virtual float LastIAPValue();
  virtual std::string LastIAPName();
  virtual float HardCurrencyIAPMaximum();
  virtual float HardCurrencyIAPAverage();
  virtual float HardCurrencyIAPTotal();
  virtual float SoftCurrencyIAPMaximum();
  virtual float SoftCurrencyIAPAverage();
  virtual float SoftCurrencyIAPTotal();

  // ---------- progress
  virtual std::string LastCompletedStage();
  virtual int StageMinimumBet();
  virtual bool UnlockedStage(const std::string& stageRef);
  virtual bool PlayedFirstGame();
  virtual int BalanceScore();
  virtual float AverageHardCurrencySpentPerRound();
  virtual int TotalRoundsPlayed();
  virtual int TotalHardCurrencySpentOnRounds();
  int VIPTier();  // 0 without one

  // ---------- clubs and leagues
  bool IsInClub() { return GetClub().has_value(); }
  int ClubLevel() { return GetClub().value_or(PlayerFactSources::Club()).level; }
  std::string ClubName() { return GetClub().value_or(PlayerFactSources::Club()).name; }
  int ClubLeagueTierIndex();  // -1 without a league

  // ---------- what the user analytics say; -1 when they don't
  int RFM() { return Analytics().rfm; }
  int RFM_R() { return Analytics().rfm_r; }
  int RFM_F() { return Analytics().rfm_f; }
  int RFM_M() { return Analytics().rfm_m; }
  int NumberOfDaysActive7Day() { return Analytics().num_days_active_7d; }
  int NumberOfDaysWithMatch() { return Analytics().num_days_with_match_7d; }
  int NumberOfPurchases() { return Analytics().num_purchases_7d; }
  float TotalSpend7Day() { return float(Analytics().total_spend_7d); }
  float TotalSpend30Day() { return float(Analytics().total_spend_30d); }
  float AverageSpend7Day() { return float(Analytics().average_spend_7d); }
  float AverageSpend14Day() { return float(Analytics().average_spend_14d); }
  float AverageSpend30Day() { return float(Analytics().average_spend_30d); }
  float AverageSpend60Day() { return float(Analytics().average_spend_60d); }
  std::int64_t LastLogin() { return Analytics().last_login; }  // milliseconds since 1970, like the next
  std::int64_t InstallDateMillisecondsSinceEpoch() { return Analytics().install_date; }
  float BalanceScoreAdjustment() { return float(Analytics().balance_score_adjustment); }

  // ---------- times
  float MinutesSinceInstall();       // -1 when it isn't known
  float MinutesSinceLastPurchase();  // from 1970 for who never bought anything
  float MinutesSinceLastLogin();     // -1 when it can't be read
  engine::DateTime LastLoginTime();

  void RecordLoginTimestamp();
  void RecordIAP(const std::string& saleName, const std::string& itemName, float price);
  void RecordHardCurrencySpentOnRound(int amount);

  // Where in the game the player is, as a stack of screens.
  void UpdateUserLocation(int newState, bool replace, bool reset);
  int GetUserLocation() const { return m_locationStack.empty() ? 0 : m_locationStack.back(); }
  void ResetUserLocationStack() { m_locationStack = {0}; }

  std::unique_ptr<IAPRecord> m_iapRecord;  // from Initialize on

 protected:
  CasualGame& m_game;

 private:
  std::optional<PlayerFactSources::Club> GetClub() const;
  const UserAnalyticsData& Analytics() const;
  float MinutesSince(engine::DateTime time);

  std::vector<int> m_locationStack{0};
};

// The facts that only this game knows.
class LMUserProfiler : public UserProfiler {
 public:
  using UserProfiler::UserProfiler;
  int XP() override;
  int DailyBonusAmount() override;
  int DailyBonusMaximum() override { return DailyBonusAmount(); }
  std::string LastCompletedStage() override { return "stage_1_ref"; }
  int StageMinimumBet() override { return 0; }
  bool UnlockedStage(const std::string& stageRef) override;
  bool PlayedFirstGame() override { return XP() > 0; }
};
