// What the tables promise a newcomer: there is always something new ahead, whatever week he begins in, and offline,
// too.
#include <algorithm>
#include <set>

#include "bingo/round/GameTips.h"
#include "kit/PlayRound.h"

namespace {

constexpr std::int64_t kDay = 86'400, kFirstDay = 1'798'761'600;  // 1 January 2027
constexpr int kLevels = 11;                                       // that he reaches in about an hour

std::shared_ptr<StageData> NewestStage(RoundGame& game, int level) {
  std::shared_ptr<StageData> newest;
  for (auto& stage : game->m_stages->GetAllStages())
    if (!stage->IsStageEventRoom() && stage->m_stage->unlockLevel <= level) newest = stage;
  return newest;
}

// The highest bet that leaves him coins for twenty rounds.
int ChooseBet(RoundGame& game, const StageData& stage) {
  const auto bets = stage.GetValidBetTiers(stage.GetMinimumBetPerRound(), game->m_inventory->GetUserLevel());
  const auto affordable = std::ranges::count_if(bets, [&](int bet) { return bet * 20 <= game.Owned("coins"); });
  return std::max(int(affordable) - 1, 0);
}

std::string DauberAt(RoundGame& game, int level) {
  const auto paid = game->m_rewardGroups->Get(game->m_levelUpBonuses->GetBonusRefAtLevel(level));
  for (auto& reward : paid->Rewards)
    if (game->m_daubers->Get(reward.ItemName)) return reward.ItemName;
  return "";
}

}  // namespace

TEST(FirstHour, OpensSomethingOnEachLevel) {
  RoundGame game;
  for (int level = 3; level <= kLevels; ++level) {
    const auto stage = NewestStage(game, level);
    const auto bets = [&](int atLevel) { return stage->GetValidBetTiers(1, atLevel).size(); };
    EXPECT_TRUE(stage->m_stage->unlockLevel == level || bets(level) > bets(level - 1) ||
                DauberAt(game, level) != DauberAt(game, level - 1))
        << "level " << level << " has no new stage, bet or dauber";
  }
}

TEST(FirstHour, BeginsWithTheTipThatSaysWhatToDo) {
  RoundGame game;
  std::set<std::string> first, second;
  for (int draw = 0; draw < 50; ++draw) first.insert(game->m_gameTips->GetRandomGameTip()->Tip());
  game.Own("xp", 50);
  for (int draw = 0; draw < 50; ++draw) second.insert(game->m_gameTips->GetRandomGameTip()->Tip());
  EXPECT_EQ(first, std::set<std::string>{"Tap the called numbers on your cards!"});
  EXPECT_GT(second.size(), 1u);
  EXPECT_FALSE(second.contains(*first.begin()));
}

// With a look around after each, he plays a round in two minutes.
TEST(FirstHour, BringsALevelWithinAFewRounds) {
  engine::SeededRandom random(1);
  engine::SetTheRandom(&random);
  constexpr int kPlayers = 4, kQuickLevels = 12;
  for (int week = 0; week <= 4; ++week) {  // each of the first four has other events; in the last he is offline
    std::vector<double> rounds(kQuickLevels + 1);
    for (int player = 0; player < kPlayers; ++player) {
      RoundGame game;
      game->m_currentBonusLogicConfig = std::make_shared<BonusRoundLogicConfig>();
      game->m_time->Configure(0, 0, int(kFirstDay + (1 + 7 * week) * kDay));
      engine::HoldNetworkReachable(week < 4);
      game.Step(0.01f);
      game.Own("coins", game.Data().InventoryDefaults_2_1->Get("coins")->quantity);
      for (int level; (level = game->m_inventory->GetUserLevel()) < kQuickLevels;) {
        const auto stage = NewestStage(game, level);
        PlayRound(game, stage->reference(), 2, ChooseBet(game, *stage));
        rounds[level] += 1. / kPlayers;
        ASSERT_GT(game.Owned("coins"), 0) << "level " << level;
      }
    }
    for (int level = 1; level < kQuickLevels; ++level)
      EXPECT_LE(rounds[level], 7) << "to get to level " << level + 1 << " in week " << week;
  }
  engine::SetTheRandom(nullptr);
}
