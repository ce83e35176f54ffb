#include <gtest/gtest.h>
#include <set>

#include "kit/CapturedLog.h"
#include "kit/JackpotDay.h"
#include "stages/jackpots/Jackpot.h"

namespace {

// Wins lie at the start of every 9900 seconds and then 1140, 1908, 2940 ... seconds later.
constexpr int kCycle = 9900;

std::shared_ptr<RDJackpot> MakeRecord() {
  auto record = std::make_shared<RDJackpot>();
  record->reference = "grand";
  record->basePayoutMultiplier = 50;
  record->payoutMultiplier = 100;
  record->maxTimeUntilJackpot = 3600;
  record->minBotWinInterval = 600;
  record->maxBotWinInterval = 1200;
  return record;
}

class JackpotTest : public testing::Test {
 protected:
  void SetTimeInCycle(int seconds) {
    const int start = TestGame::kServerTime - TestGame::kServerTime % kCycle;
    engine::HoldRealTime(0);
    m_game->m_time->Configure(0, 0, start + seconds);
  }
  TestGame m_game;
};

TEST_F(JackpotTest, GrowsFromItsBaseSinceTheLastWinOfTheTimetable) {
  struct Case {
    int seconds, value;
  };
  const Case cases[] = {
      {0, 50'000}, {60, 51'666}, {1139, 81'638}, {1140, 50'000}, {1141, 50'027}, {kCycle - 1, 66'805}, {kCycle, 50'000},
  };
  Jackpot kept(*m_game.game, MakeRecord());
  for (auto& [seconds, value] : cases) {
    SetTimeInCycle(seconds);
    EXPECT_EQ(kept.GetCurrentJackpotValue(1000), value) << seconds;
    EXPECT_EQ(Jackpot(*m_game.game, MakeRecord()).GetCurrentJackpotValue(1000), value)
        << seconds << ", as another device sees it";
  }
  EXPECT_FLOAT_EQ(kept.GetUpdateInterval(), 0.1f);
}

TEST_F(JackpotTest, IsNeverBelowItsBaseNorAboveItsMaximum) {
  SetTimeInCycle(1100);
  auto record = MakeRecord();
  record->maxTimeUntilJackpot = 600;
  EXPECT_EQ(Jackpot(*m_game.game, record).GetCurrentJackpotValue(1000), 150'000);
  record->maxTimeUntilJackpot = 0;
  EXPECT_EQ(Jackpot(*m_game.game, record).GetCurrentJackpotValue(1000), 150'000);
  record->maxTimeUntilJackpot = 1e9f;  // slower than one coin a second
  EXPECT_EQ(Jackpot(*m_game.game, record).GetCurrentJackpotValue(1000), 51'100);

  // Offline the last win is long ago, and so much is no prize.
  m_game.SetOnline(false);
  m_game.Step(12);
  CapturedLog log;
  Jackpot offline(*m_game.game, MakeRecord());
  for (int look = 0; look < 3; ++look) EXPECT_EQ(offline.GetCurrentJackpotValue(1000), 50'000);
  EXPECT_EQ(log.Take().size(), 1u) << "once is enough";
  record->minBotWinInterval = record->maxBotWinInterval = 0;
  EXPECT_EQ(Jackpot(*m_game.game, record).GetCurrentJackpotValue(1000), 150'000);
}

TEST_F(JackpotTest, GrowsAnewOnceThePlayerHasWonIt) {
  SetTimeInCycle(100);
  Jackpot jackpot(*m_game.game, MakeRecord());
  EXPECT_GT(jackpot.GetCurrentJackpotValue(1000), 50'000);
  jackpot.SetLocalWinner();
  EXPECT_EQ(jackpot.GetCurrentJackpotValue(1000), 50'000);
  EXPECT_EQ(jackpot.GetLastWinName(), "Guest " + m_game->GetUserID());
  SetTimeInCycle(160);
  EXPECT_EQ(jackpot.GetCurrentJackpotValue(1000), 51'666);
}

TEST_F(JackpotTest, IsWorthNothingWhileTheClockIsBehindItsLastWin) {
  Jackpot jackpot(*m_game.game, MakeRecord());
  SetTimeInCycle(1150);
  EXPECT_EQ(jackpot.GetCurrentJackpotValue(1000), 50'277);
  SetTimeInCycle(1100);
  EXPECT_EQ(jackpot.GetCurrentJackpotValue(1000), 0);
  SetTimeInCycle(365 * 86400);
  EXPECT_GE(jackpot.GetCurrentJackpotValue(1000), 50'000);
  SetTimeInCycle(1150);
  EXPECT_EQ(jackpot.GetCurrentJackpotValue(1000), 50'277) << "the clock was a year ahead";
}

TEST(JackpotDay, IsTheSameOnAllDevices) {
  const auto screen = ValuesOverDay({.uptime = 60, .secondsBetweenLooks = 60, .keepsJackpots = true});
  ASSERT_EQ(screen.size(), 6u);
  for (auto& [name, values] : screen) EXPECT_GT(std::set(values.begin(), values.end()).size(), 20u) << name;
  EXPECT_EQ(ValuesOverDay({.uptime = 1'000'000, .clockError = -5 * 86400}), screen);
  EXPECT_EQ(ValuesOverDay({.clockError = 3 * 3600, .replyTime = 8, .keepsJackpots = true}), screen);
}

}  // namespace
