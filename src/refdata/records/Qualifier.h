// One configured condition: a comparison and a value, held against a fact that someone else supplies.
#pragma once
#include <functional>
#include <optional>
#include <string>

#include "engine/base/Record.h"

enum class QualifierComparison : std::int32_t {
  Invalid = 0,
  Below = 3,
  BelowOrEqual,
  Equal,
  AboveOrEqual,
  Above,
  NotEqual,
  LevelGate
};
JSON_ENUM(QualifierComparison, Invalid, Below, BelowOrEqual, Equal, AboveOrEqual, Above, NotEqual, LevelGate)

struct Qualifier {
  QualifierComparison comparisonFunction = QualifierComparison::Invalid;
  int intValue = 0;
  float floatValue = 0;
  bool boolValue = false;
  std::optional<std::string> stringValue;  // none and empty differ
  JSON_LISTED

  // Only the configured value of the fact's own type counts.
  bool EvaluateInt(int value) const;
  bool EvaluateFloat(float value) const;
  bool EvaluateBool(bool value) const;
  bool EvaluateString(const std::optional<std::string>& value) const;

  // Whether the gate of that name lets the player through. The level gates put their answer here; until then, and for
  // names that have no gate, all are open.
  static std::function<bool(const std::string& gate)> IsLevelGateOpen;
};

// The rules on their own: the value first, then what it is held against.
struct QualifierComparisons {
  static bool Below(int v, int c) { return v < c; }
  static bool EqualOrBelow(int v, int c) { return v <= c; }
  static bool Equal(int v, int c) { return v == c; }
  static bool EqualOrAbove(int v, int c) { return v >= c; }
  static bool Above(int v, int c) { return v > c; }
  static bool Below(float v, float c) { return v < c; }
  static bool EqualOrBelow(float v, float c) { return v <= c; }
  static bool Equal(float v, float c);  // up to a thousandth
  static bool EqualOrAbove(float v, float c) { return v >= c; }
  static bool Above(float v, float c) { return v > c; }
  static bool Equal(bool v, bool c) { return v == c; }
  static bool Equal(const std::optional<std::string>& v, const std::optional<std::string>& c);  // in any letter case
};

// A condition on the player.
struct UserQualifier : Qualifier {
  enum class QualifierData : std::int32_t {
    Invalid = 0,
    LastCompletedStage = 1,
    UserLevel = 3,
    XP,
    DailyBonus,
    HardCurrency,
    SoftCurrency,
    MinutesSinceLastPurchase,
    LastIAPValue,
    IAPMaximum,
    IAPAverage,
    IAPTotal,
    HardCurrencyIAPMaximum,
    HardCurrencyIAPAverage,
    HardCurrencyIAPTotal,
    SoftCurrencyIAPMaximum,
    SoftCurrencyIAPAverage,
    SoftCurrencyIAPTotal,
    MinutesSinceLastLogin,
    PlayedFirstGame,
    SessionStart_HardCurrency,
    PercentSessionStart_HardCurrency,
    SessionStart_SoftCurrency,
    PercentSessionStart_SoftCurrency,
    LastIAPName,
    DailyBonusMaximum,
    Platform,
    IsInClub,
    ClubLevel,
    BalanceScore,
    ClubLeagueTierIndex,
    VIPTier,
    UserRegion,
    AverageHardCurrencySpentPerRound,
    LevelGate,
    RFM = 100,
    RFM_R,
    RFM_F,
    RFM_M,
    TotalSpend7Day = 200,
    TotalSpend30Day,
    AverageSpend7Day,
    AverageSpend14Day,
    AverageSpend30Day,
    AverageSpend60Day,
    NumberOfDaysActive7Day = 300,
    NumberOfPurchases,
    NumberOfDaysWithMatch,
    MinutesSinceInstall,
    AdjustNetwork = 1000,
    AdjustAdGroup,
    AdjustCampaign,
    AdjustCreative,
    AdjustClickLabel,
    AdjustTrackerName,
    AdjustTrackerToken,
    HasAdjustPaidAttribution
  };
  QualifierData comparisonData = QualifierData::Invalid;
  JSON_LISTED_FROM(Qualifier)
};
JSON_ENUM(UserQualifier::QualifierData, Invalid, LastCompletedStage, UserLevel, XP, DailyBonus, HardCurrency,
          SoftCurrency, MinutesSinceLastPurchase, LastIAPValue, IAPMaximum, IAPAverage, IAPTotal,
          HardCurrencyIAPMaximum, HardCurrencyIAPAverage, HardCurrencyIAPTotal, SoftCurrencyIAPMaximum,
          SoftCurrencyIAPAverage, SoftCurrencyIAPTotal, MinutesSinceLastLogin, PlayedFirstGame,
          SessionStart_HardCurrency, PercentSessionStart_HardCurrency, SessionStart_SoftCurrency,
          PercentSessionStart_SoftCurrency, LastIAPName, DailyBonusMaximum, Platform, IsInClub, ClubLevel, BalanceScore,
          ClubLeagueTierIndex, VIPTier, UserRegion, AverageHardCurrencySpentPerRound, LevelGate, RFM, RFM_R, RFM_F,
          RFM_M, TotalSpend7Day, TotalSpend30Day, AverageSpend7Day, AverageSpend14Day, AverageSpend30Day,
          AverageSpend60Day, NumberOfDaysActive7Day, NumberOfPurchases, NumberOfDaysWithMatch, MinutesSinceInstall,
          AdjustNetwork, AdjustAdGroup, AdjustCampaign, AdjustCreative, AdjustClickLabel, AdjustTrackerName,
          AdjustTrackerToken, HasAdjustPaidAttribution)

// A condition on the player's wallet that makes an item more wanted in a dynamic reward.
struct ItemQualifier : Qualifier {
  enum Qualifier : std::int32_t { HardCurrency = 2000, SoftCurrency = 2001 };
  int comparisonData = 0;  // one of them
  JSON_LISTED_FROM(::Qualifier)
};
