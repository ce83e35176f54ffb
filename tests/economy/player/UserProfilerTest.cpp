/*
 * Asks the profiler for facts about a player and feeds it events, then uses those facts as
 * conditions of segments. Currencies, experience and counters are plain inventory items, so Give
 * is enough to set up most facts. Other facts come from sources that may have no answer, and the
 * clock may come from the server or the device. A qualifier names a fact, a comparison and a
 * value; a segment holds when its list of qualifiers does.
 */
#include <gtest/gtest.h>
#include <limits>

#include "engine/platform/Settings.h"
#include "kit/CapturedLog.h"
#include "kit/EconomyGame.h"

namespace {

constexpr int kNow = RealGame::kServerTime;

TEST(UserProfiler, KnowsThePlayer) {
  EconomyGame game;
  auto& player = game.profiler;
  game.Give("xp", 710);
  game.Give("coins", 300);
  EXPECT_EQ(player.Level(), 3);
  EXPECT_EQ(player.XP(), 710);
  EXPECT_TRUE(player.PlayedFirstGame());
  EXPECT_EQ(player.SoftCurrency(), 300);
  EXPECT_FALSE(player.HasItem("tokens"));
  EXPECT_EQ(player.LastCompletedStage(), "stage_1_ref");

  EXPECT_EQ(player.PercentOfSessionStartSoftCurrency(), 100);
  engine::DeviceSettings().SetInt("SessionStartSoftCurrency", 700);
  // 300 of 700 is 42.857 percent, and the answer is rounded to two decimals. The stored start
  // value is read at each call, so the change shows at once.
  EXPECT_FLOAT_EQ(player.PercentOfSessionStartSoftCurrency(), 42.86f);
  // The player has no tokens, and the answer is the largest float, not infinity or NaN.
  EXPECT_EQ(player.PercentOfSessionStartHardCurrency(), std::numeric_limits<float>::max());
}

TEST(UserProfiler, AnswersForServicesThatHaveNothingToSay) {
  EconomyGame game;
  auto& player = game.profiler;
  EXPECT_FALSE(player.IsInClub());
  EXPECT_EQ(player.ClubLeagueTierIndex(), -1);
  EXPECT_EQ(player.DailyBonusAmount(), 0);
  EXPECT_FALSE(player.UnlockedStage("cove"));
  EXPECT_EQ(player.RFM(), -1);
  EXPECT_EQ(player.TotalSpend7Day(), -1);
  EXPECT_EQ(player.MinutesSinceInstall(), -1);
  EXPECT_EQ(player.LastLoginTime(), game->GetCurrentTime());

  // The sources are functions asked at the time of the question, so replacing them works on a
  // profiler that already exists.
  game->m_playerFacts->GetClub = [] { return PlayerFactSources::Club{"Parrots", 4}; };
  game->m_playerFacts->GetClubLeagueTierIndex = [] { return 2; };
  EXPECT_EQ(player.ClubName(), "Parrots");
  EXPECT_EQ(player.ClubLevel(), 4);
  EXPECT_EQ(player.ClubLeagueTierIndex(), 2);
}

TEST(UserProfiler, RemembersPurchasesAndLogins) {
  EconomyGame game;
  auto& player = game.profiler;
  EXPECT_NEAR(player.MinutesSinceLastPurchase(), kNow / 60., 2);  // never: since 1970
  player.RecordIAP("summer", "tokens", 4.99f);
  player.RecordIAP("winter", "box", 10);
  EXPECT_EQ(player.m_iapRecord->IAPCount(), 2);
  EXPECT_FLOAT_EQ(player.IAPTotal(), 14.99f);
  EXPECT_FLOAT_EQ(player.IAPAverage(), 7.49f);  // of 7.495, as floats have it
  // Only the purchase of tokens counts here: 4.99 over one purchase, without the box.
  EXPECT_FLOAT_EQ(player.HardCurrencyIAPAverage(), 4.99f);
  EXPECT_EQ(player.SoftCurrencyIAPTotal(), 0);
  EXPECT_EQ(player.LastIAPName(), "winter");
  EXPECT_EQ(player.MinutesSinceLastPurchase(), 0);

  player.RecordLoginTimestamp();
  game.Step(120);
  player.RecordLoginTimestamp();
  // This is the gap between the last two logins, 120 seconds, and not the time since the latest,
  // which would be 0.
  EXPECT_EQ(player.MinutesSinceLastLogin(), 2);

  // An older client writes its times as ticks.
  game.inventory.GetItem("iap_record")->SetItemTrait("last_login_timestamp", "637500000000000000");
  // Ticks are 100 nanoseconds long and start in the year 1: 63,750,000,000 seconds less the
  // 62,135,596,800 up to 1970 leave 1,614,403,200.
  EXPECT_EQ(player.m_iapRecord->GetLastLoginTimestamp(), 1614403200);
}

// Three logins: one with server time, one with only a device clock that is 4000 days off, and one
// with server time again, a minute after the first. The wrong time in the middle must show neither
// as a negative gap nor as years of absence.
TEST(UserProfiler, AClockThatIsWrongWhileOfflineMakesNobodyLongAway) {
  for (const int wrong : {-4000 * 86400, 4000 * 86400}) {
    EconomyGame game;
    game.profiler.RecordLoginTimestamp();
    game->m_time->Configure(0, 0, 0);
    engine::HoldDeviceClock(engine::DateTime::FromUnix(kNow + wrong));
    game.profiler.RecordLoginTimestamp();
    engine::HoldDeviceClock({});
    game->m_time->Configure(0, 0, kNow + 60);
    game.profiler.RecordLoginTimestamp();
    EXPECT_GE(game.profiler.MinutesSinceLastLogin(), 0) << wrong;
    EXPECT_LE(game.profiler.MinutesSinceLastLogin(), 1) << wrong;
  }
}

// When a counter would overflow, the past is folded into one round of average cost, and the new
// round is not added. With 4 rounds, 2147483520 + 200 is too much, so 2147483520 / 4 = 536870880
// remains. The third case has an average of 2147483600, whose nearest float is 2147483648, and it
// ends at the top of an int. The last case is the ordinary one: 2 + 1 rounds and 30 + 5 spent.
TEST(UserProfiler, FullCountersBecomeOneAverageRound) {
  struct Case {
    int rounds, spent, amount, roundsAfter, spentAfter;
  };
  for (auto [rounds, spent, amount, roundsAfter, spentAfter] :
       {Case{4, 2147483520, 200, 1, 536870880}, Case{2147483647, 0, 5, 1, 0}, Case{1, 2147483600, 100, 1, 2147483647},
        Case{2, 30, 5, 3, 35}}) {
    EconomyGame game;
    game.Give("TotalRoundsPlayed", rounds);
    game.Give("TotalHardCurrencySpentOnRounds", spent);
    game.profiler.RecordHardCurrencySpentOnRound(amount);
    EXPECT_EQ(game.profiler.TotalRoundsPlayed(), roundsAfter) << rounds;
    EXPECT_EQ(game.profiler.TotalHardCurrencySpentOnRounds(), spentAfter) << rounds;
  }
}

TEST(UserProfiler, KeepsAStackOfPlaces) {
  EconomyGame game;
  auto& player = game.profiler;
  player.UpdateUserLocation(5, true, false);
  player.UpdateUserLocation(6, false, false);
  player.UpdateUserLocation(7, true, false);
  EXPECT_EQ(player.GetUserLocation(), 7);
  player.UpdateUserLocation(8, false, true);
  player.UpdateUserLocation(9, true, false);
  EXPECT_EQ(player.GetUserLocation(), 9);
  player.ResetUserLocationStack();
  // An empty stack answers 0.
  EXPECT_EQ(player.GetUserLocation(), 0);
}

// ---------- segments

using Data = UserQualifier::QualifierData;
using enum QualifierComparison;

// The number goes into the int, float and bool fields alike, so a test need not know which of them
// a fact is compared with. As a bool, anything but 0 is true.
UserQualifier Ask(Data data, QualifierComparison comparison, int number = 0, std::optional<std::string> text = {}) {
  UserQualifier qualifier;
  qualifier.comparisonData = data;
  qualifier.comparisonFunction = comparison;
  qualifier.intValue = number;
  qualifier.floatValue = float(number);
  qualifier.boolValue = number;
  qualifier.stringValue = text;
  return qualifier;
}

TEST(UserSegments, CompareEachFactWithTheValueOfItsKind) {
  EconomyGame game;
  game.Give("xp", 90);
  // 90 experience is exactly where level 2 begins.
  EXPECT_TRUE(Evaluates(Ask(Data::UserLevel, AboveOrEqual, 2), game.profiler));
  EXPECT_FALSE(Evaluates(Ask(Data::UserLevel, AboveOrEqual, 3), game.profiler));
  EXPECT_TRUE(Evaluates(Ask(Data::IAPTotal, Equal), game.profiler));
  EXPECT_TRUE(Evaluates(Ask(Data::Platform, Equal, 0, "ANDROID"), game.profiler));
  EXPECT_FALSE(Evaluates(Ask(Data::Platform, Equal, 0, "amazon"), game.profiler));
  EXPECT_TRUE(Evaluates(Ask(Data::PlayedFirstGame, Equal, 1), game.profiler));
  EXPECT_FALSE(Evaluates(Ask(Data::PlayedFirstGame, NotEqual, 0), game.profiler));      // no such comparison
  EXPECT_FALSE(Evaluates(Ask(Data::ClubLeagueTierIndex, NotEqual, 2), game.profiler));  // nobody can say
  // A gate that is not in the tables keeps nobody out.
  EXPECT_TRUE(Evaluates(Ask(Data::LevelGate, LevelGate, 0, "no_such_gate"), game.profiler));
}

TEST(UserSegments, SayWhatIsNoCondition) {
  EconomyGame game;
  CapturedLog log;
  EXPECT_FALSE(Evaluates(Ask(Data::XP, Invalid), game.profiler));
  EXPECT_FALSE(Evaluates(Ask(Data::Invalid, Equal), game.profiler));
  // A number outside the enum has no name, so the log shows the number itself.
  EXPECT_FALSE(Evaluates(Ask(Data(77), Invalid), game.profiler));
  const std::string text = "error: Error couldn't compare using function id: ";
  EXPECT_EQ(log.Take(), (std::vector{text + "XP", text + "Invalid", text + "77"}));
  // EvaluateValue gives the same false but leaves the log alone; only Evaluates reports.
  EXPECT_FALSE(EvaluateValue(Ask(Data::XP, Invalid), game.profiler));
  EXPECT_TRUE(EvaluateValue(Ask(Data::UserLevel, AboveOrEqual), game.profiler));
  EXPECT_TRUE(log.Take().empty());
}

TEST(UserSegments, HoldWhenAllConditionsDo) {
  EconomyGame game;
  RDUserSegment everybody, nobody, rich;
  everybody.reference = "everybody";
  // An empty list of conditions is met by everybody, while a segment without any list, like the
  // next one, is met by nobody.
  everybody.bingoQualifiers.emplace();
  nobody.reference = "nobody";
  rich.reference = "rich";
  rich.bingoQualifiers = {{Ask(Data::SoftCurrency, Above, 100), Ask(Data::HardCurrency, Above, 10)}};
  game.store.Data().UserSegments_2_1->SetDocuments({everybody, nobody, rich});

  EXPECT_TRUE(game.segments.Evaluate("everybody"));
  EXPECT_FALSE(game.segments.Get("everybody")->IsValid());
  EXPECT_FALSE(game.segments.Evaluate("nobody"));
  EXPECT_FALSE(game.segments.Evaluate("unknown"));
  game.Give("coins", 101);
  // 101 coins meet the first condition, but the tokens are still missing, and one of two is not
  // enough.
  EXPECT_FALSE(game.segments.Evaluate("rich"));
  game.Give("tokens", 11);
  EXPECT_TRUE(game.segments.Evaluate("rich"));
}

}  // namespace
