#include <gmock/gmock.h>

#include "bingo/round/BonusRoundSummaryData.h"
#include "kit/CapturedLog.h"
#include "kit/RoundGame.h"
#include "refdata/records/RewardRecords.h"

using testing::ElementsAre;
using testing::Pair;

namespace {

class BonusSummaryTest : public testing::Test {
 protected:
  BonusSummaryTest() {
    RDMysteryBoxItem box, empty;
    box.reference = "box";
    box.rewardGroup = "in_box";
    empty.reference = "empty";
    empty.rewardGroup = "gone";
    game.Data().MysteryBoxItems_2_1->SetDocuments({box, empty});
    RDRewardGroup content;
    content.reference = "in_box";
    content.Rewards = {{.ItemName = "coins", .QuantityMin = 20, .QuantityMax = 20}};
    game.Data().RewardGroups_2_1->SetDocuments({content});
  }
  RoundGame game;
  CapturedLog log;
};

}  // namespace

TEST_F(BonusSummaryTest, AddsUpRewardsAndOpensBoxes) {
  BonusRoundSummaryData summary(*game.game);
  EXPECT_EQ(summary.GetCoinPayout() + summary.GetXPPayout() + summary.GetGemPayout(), 0);
  summary.AddReward("xp", 5);
  summary.AddReward("box", 3);
  summary.AddReward("box", 0);
  summary.AddReward("coins", 1);
  EXPECT_THAT(summary.m_summarizedRewards, ElementsAre(Pair("xp", 5), Pair("coins", 61)));
  EXPECT_EQ(summary.GetCoinPayout(), 61);
  EXPECT_THAT(log.Take(), ElementsAre());

  summary.AddReward("", 1);
  summary.AddReward("empty", 1);
  EXPECT_FALSE(summary.OpenMysteryBox("none", 1));
  EXPECT_EQ(summary.GetCoinPayout(), 61);
  EXPECT_THAT(log.Take(), ElementsAre("error: Invalid item",
                                      "error: Invalid Mystery Box rewards: reward group must be of random type",
                                      "error: OpenMysteryBox: Invalid mystery box reference"));
}

TEST_F(BonusSummaryTest, IsPaidAfterItsRound) {
  BonusRoundSummaryData summary(*game.game);
  summary.AddReward("coins", 40);
  summary.PayoutGameWinnings();
  EXPECT_THAT(game->transactions, ElementsAre()) << "there was no round";
  game->m_lastGameSummary = std::make_shared<LMGameSummaryData>(game.Choose("castle_dream"));
  summary.PayoutGameWinnings();
  EXPECT_THAT(game->transactions, ElementsAre("coins +40 bonus_game_reward " +
                                              game->m_lastGameSummary->m_lastGameConfig->m_roundIdentifier));
}
