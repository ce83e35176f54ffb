/*
 * Plays the prize wheel and the fifty-fifty game on their real screens with scripted draws, and
 * compares where the wheel stops, what the winnings show and what the wallet gets. Play sets up a
 * finished round and opens the scene, then Draw taps a button while its numbers are in force. The
 * list of transactions is cleared after the scene has opened, so what a test finds there came from
 * the bonus game.
 */
#include <gmock/gmock.h>

#include "bingo/round/LMGameSummaryData.h"
#include "kit/CapturedLog.h"
#include "kit/ScreenGame.h"
#include "kit/ScriptedDraws.h"
#include "screens/fiftyfifty/LMFiftyFiftyView.h"
#include "screens/prizewheel/LMPrizeWheelView.h"
#include "ui/widgets/NumberSpinner.h"

namespace {

class BonusScreensTest : public testing::Test {
 protected:
  // A bet of 300 on each card, and a meter that was filled three times.
  void Play(const std::string& stage, const std::string& scene) {
    game.Choose(stage);
    // The summary is made from this config, so the round's data goes in first.
    game->m_gameLogicConfig->SetRoundData(0, 0);
    game->m_lastGameSummary = std::make_shared<LMGameSummaryData>(game->m_gameLogicConfig);
    game->m_currentBonusLogicConfig->m_rewardMultiplier = 3;
    game.Open(scene);
    game->transactions.clear();
  }
  void Draw(std::initializer_list<double> values, const std::string& button) {
    // The script ends with this method, so the numbers have to be drawn by the tap or in the short
    // time passed below.
    ScriptedDraws draws(values);
    game.Tap(button);
    game.Pass(0.1f);
  }
  // How far a wheel stands from a wedge's middle.
  float DistanceFrom(float angle) {
    auto* wheel = game.Find("Wheel/Turning");
    // The remainder goes the shorter way round: a wheel at 350 is -20 away from 10, not 340. A
    // missing wheel gives 360, which no remainder reaches, so the comparison fails.
    return wheel ? std::remainder(wheel->GetRotation().z - angle, 360.f) : 360;
  }
  int Won() { return int(game.Find("Winnings/Panel/Sum/Amount")->Get<NumberSpinner>()->GetValue()); }

  ScreenGame game;
};

}  // namespace

TEST_F(BonusScreensTest, TheWheelStopsOnWhatItPays) {
  Play("stage_1_ref", "PrizeWheel");
  const auto& prize = game->m_currentBonusLogicConfig->m_values.front();
  Draw({0, 0}, "Side/Spin");  // the first one
  game.Tap("Side/Spin");      // too eager
  game.Pass(7.5f);
  // The middle of the first wedge is half a wedge from zero: with eight values a wedge takes 45
  // degrees and its middle is at 22.5.
  EXPECT_NEAR(DistanceFrom(180 / float(game->m_currentBonusLogicConfig->m_values.size())), 0, 0.5f);
  game.Pass(2);
  // Coins are multiplied by the bet as well, other items are not. With the meter's 3, a value of 2
  // pays 1800 coins but 6 of another item.
  const int expected = engine::RoundToInt(3 * prize.m_fValue * (prize.m_sItemRef == "coins" ? 300 : 1));
  EXPECT_EQ(Won(), expected);
  EXPECT_TRUE(game->transactions.empty()) << "nothing is paid before the game is over";
  game.Pass(4);
  EXPECT_EQ(game.Scene(), "GameSummary");
  EXPECT_THAT(
      game->transactions,
      testing::Contains(testing::StartsWith(fmt::format("{} +{} bonus_game_reward", prize.m_sItemRef, expected))));
}

TEST_F(BonusScreensTest, AWrongColourEndsTheGameAndPays) {
  Play("castle_dream", "FiftyFifty");
  const auto& prizes = game->m_currentBonusLogicConfig->m_values;
  Draw({0, 0}, "Left/Blue");  // won, with the first multiplier
  game.Pass(6.2f);
  // Here the circle has two wedges for each prize, so the middle of the first is at 90 / size:
  // 22.5 degrees for four prizes.
  EXPECT_NEAR(DistanceFrom(90 / float(prizes.size())), 0, 5.5f) << "blue, as it was picked";
  game.Pass(2);
  Draw({1, 0}, "Right/Red");  // lost
  game.Tap("Left/Blue");
  game.Pass(13);
  EXPECT_EQ(game.Scene(), "GameSummary");
  // Exactly one transaction: the first win isn't paid by itself, and the tap after the loss adds
  // nothing.
  EXPECT_THAT(game->transactions, testing::ElementsAre(testing::HasSubstr("bonus_game_reward")));
}

TEST_F(BonusScreensTest, LeadOnWhenThereIsNothingToPlay) {
  CapturedLog log;
  game.Choose("stage_1_ref");
  game->m_currentBonusLogicConfig = nullptr;
  game.Open("PrizeWheel");
  game.Pass(2);
  EXPECT_EQ(game.Scene(), "GameSummary");
}

TEST_F(BonusScreensTest, PaysWhoeverClosesTheWindowBeforeTheResult) {
  Play("stage_1_ref", "PrizeWheel");
  game.world.Quit();
  EXPECT_TRUE(game->transactions.empty()) << "nothing was drawn";
  // From the draw on the prize is settled, so quitting pays it though the wheel has not stopped
  // yet.
  Draw({0, 0}, "Side/Spin");
  game.world.Quit();
  EXPECT_THAT(game->transactions, testing::Contains(testing::HasSubstr("bonus_game_reward")));
}
