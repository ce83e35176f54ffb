// Which fact each condition asks for.
#include <variant>

#include "economy/player/UserSegments.h"
#include "engine/base/Log.h"

using Text = std::optional<std::string>;
using Fact = std::variant<std::monostate, int, float, bool, Text>;  // the first: nobody can say

// For getters that answer -1 when they don't know. A negative number becomes the empty fact, which
// fails its condition whatever the comparison; zero stays a real answer. Without this, a missing
// league, -1, would be compared as if it were a very low tier.
static Fact Known(int value) { return value >= 0 ? Fact(value) : Fact(); }
static Fact Known(float value) { return value >= 0 ? Fact(value) : Fact(); }
// An attribute that is absent and one that is empty both count as unknown, so EvaluateString isn't
// asked about either.
static Fact Attribute(UserProfiler& profiler, const char* key) {
  auto value = profiler.AdjustAttribute(key);
  return value && !value->empty() ? Fact(std::move(value)) : Fact();
}

// The C++ type of each returned expression picks the alternative of Fact, and with it the Evaluate
// method that EvaluateValue calls. Changing a getter from int to float would therefore compare it
// through EvaluateFloat, with another value of the condition.
static Fact GetFact(UserQualifier::QualifierData data, UserProfiler& player) {
  switch (data) {
    using enum UserQualifier::QualifierData;
    // Evaluates turns this one away before it gets here; a direct call of EvaluateValue does reach
    // it and ends in false.
    case Invalid:
      return {};
    case UserLevel:
      return player.Level();
    case XP:
      return player.XP();
    case DailyBonus:
      return player.DailyBonusAmount();
    case DailyBonusMaximum:
      return player.DailyBonusMaximum();
    case HardCurrency:
      return player.HardCurrency();
    case SoftCurrency:
      return player.SoftCurrency();
    case SessionStart_HardCurrency:
      return player.SessionStartHardCurrency();
    case SessionStart_SoftCurrency:
      return player.SessionStartSoftCurrency();
    // Without a club this is 0 and is compared as a number, unlike the league tier below, where
    // having none makes the fact unknown. VIPTier treats 0 the same way.
    case ClubLevel:
      return player.ClubLevel();
    case BalanceScore:
      return player.BalanceScore();
    case ClubLeagueTierIndex:
      return Known(player.ClubLeagueTierIndex());
    case VIPTier:
      return player.VIPTier();
    case RFM:
      return player.RFM();
    case RFM_R:
      return player.RFM_R();
    case RFM_F:
      return player.RFM_F();
    case RFM_M:
      return player.RFM_M();
    case NumberOfDaysActive7Day:
      return player.NumberOfDaysActive7Day();
    case NumberOfPurchases:
      return player.NumberOfPurchases();
    case NumberOfDaysWithMatch:
      return player.NumberOfDaysWithMatch();

    // Not wrapped in Known: who never bought anything is counted from 1970, so the number is huge
    // and a condition asking for a long time since the last purchase can hold for them.
    case MinutesSinceLastPurchase:
      return player.MinutesSinceLastPurchase();
    case LastIAPValue:
      return player.LastIAPValue();
    case IAPMaximum:
      return player.IAPMaximum();
    case IAPAverage:
      return player.IAPAverage();
    case IAPTotal:
      return player.IAPTotal();
    case HardCurrencyIAPMaximum:
      return player.HardCurrencyIAPMaximum();
    case HardCurrencyIAPAverage:
      return player.HardCurrencyIAPAverage();
    case HardCurrencyIAPTotal:
      return player.HardCurrencyIAPTotal();
    case SoftCurrencyIAPMaximum:
      return player.SoftCurrencyIAPMaximum();
    case SoftCurrencyIAPAverage:
      return player.SoftCurrencyIAPAverage();
    case SoftCurrencyIAPTotal:
      return player.SoftCurrencyIAPTotal();
    case MinutesSinceLastLogin:
      return Known(player.MinutesSinceLastLogin());
    // A session that started with nothing yields the largest number, so such a player ranks above
    // any ordinary percentage.
    case PercentSessionStart_HardCurrency:
      return player.PercentOfSessionStartHardCurrency();
    case PercentSessionStart_SoftCurrency:
      return player.PercentOfSessionStartSoftCurrency();
    case AverageHardCurrencySpentPerRound:
      return player.AverageHardCurrencySpentPerRound();
    case TotalSpend7Day:
      return player.TotalSpend7Day();
    case TotalSpend30Day:
      return player.TotalSpend30Day();
    case AverageSpend7Day:
      return player.AverageSpend7Day();
    case AverageSpend14Day:
      return player.AverageSpend14Day();
    case AverageSpend30Day:
      return player.AverageSpend30Day();
    case AverageSpend60Day:
      return player.AverageSpend60Day();
    case MinutesSinceInstall:
      return Known(player.MinutesSinceInstall());

    case PlayedFirstGame:
      return player.PlayedFirstGame();
    case IsInClub:
      return player.IsInClub();
    case HasAdjustPaidAttribution:
      return player.HasAdjustPaidAttribution();

    // For these texts an empty string is still a fact and goes into the comparison, unlike the
    // Adjust attributes further down.
    case LastCompletedStage:
      return Text(player.LastCompletedStage());
    case LastIAPName:
      return Text(player.LastIAPName());
    case Platform:
      return Text("android");  // the operating system, whatever the store
    case UserRegion:
      return Text(player.GetUserRegion());
    case AdjustNetwork:
      return Attribute(player, "network");
    case AdjustAdGroup:
      return Attribute(player, "adgroup");
    case AdjustCampaign:
      return Attribute(player, "campaign");
    case AdjustCreative:
      return Attribute(player, "creative");
    case AdjustClickLabel:
      return Attribute(player, "clickLabel");
    case AdjustTrackerName:
      return Attribute(player, "trackerName");
    case AdjustTrackerToken:
      return Attribute(player, "trackerToken");
    // An empty Text is not the empty Fact: EvaluateString is still called, with no value, and
    // decides by itself. Returning an empty Fact here would fail each level gate without asking
    // it.
    case LevelGate:
      return Text();  // the gate is named by the condition itself
  }
  // Reached by a number that matches no case, such as an enumerator added without one here; its
  // condition then fails.
  return {};
}

// A condition without a usable fact or comparison is logged and fails, so a segment that contains
// it holds for nobody. When the enumerator has no name, its number goes into the log instead.
bool Evaluates(const UserQualifier& qualifier, UserProfiler& profiler) {
  const auto data = qualifier.comparisonData;
  if (data == UserQualifier::QualifierData::Invalid || qualifier.comparisonFunction == QualifierComparison::Invalid) {
    const auto name = engine::EnumName(data);
    engine::LogError("Error couldn't compare using function id: {}", name.empty() ? std::to_string(int(data)) : name);
    return false;
  }
  return EvaluateValue(qualifier, profiler);
}

// The overload is chosen by the alternative that the fact holds, so a bool goes to EvaluateBool
// and isn't widened to int. For example, a league index of -1 becomes monostate through Known and
// gives false, while an index of 2 goes to EvaluateInt(2).
bool EvaluateValue(const UserQualifier& qualifier, UserProfiler& profiler) {
  struct Compare {
    const UserQualifier& qualifier;
    bool operator()(std::monostate) const { return false; }
    bool operator()(int value) const { return qualifier.EvaluateInt(value); }
    bool operator()(float value) const { return qualifier.EvaluateFloat(value); }
    bool operator()(bool value) const { return qualifier.EvaluateBool(value); }
    bool operator()(const Text& value) const { return qualifier.EvaluateString(value); }
  };
  return std::visit(Compare{qualifier}, GetFact(qualifier.comparisonData, profiler));
}
