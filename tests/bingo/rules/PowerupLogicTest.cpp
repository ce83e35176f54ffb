#include <gmock/gmock.h>

#include "bingo/rules/FixedRound.h"
#include "kit/CapturedLog.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

GameLogicConfig Config(std::vector<PowerupType> powerups, int interval = 3) {
  GameLogicConfig config;
  config.m_totalCards = 1;
  config.m_powerupConfig.m_powerupCallInterval = interval;
  config.m_pointsPerBonusTile = 2.5f;
  for (auto type : powerups) {
    config.m_purchasedPowerups.push_back(
        {.m_powerupType = type, .m_powerupItemName = fmt::format("{}", int(type)), .m_imagePath = "icon"});
  }
  return config;
}

std::vector<std::string> WithoutBalls(std::vector<std::string> events) {
  std::erase_if(events, [](auto& event) { return event.starts_with("ball"); });
  return events;
}

TEST(PowerupLogic, FiresThePowerupsInTheirOrder) {
  FixedRound round(Config({PowerupType::XpTile, PowerupType::CoinTile}));
  auto& meter = *round.m_powerupLogic;
  std::vector<float> delays;
  EXPECT_EQ(meter.GetNumCallsUntilNextPowerup(), 3);
  for (int ball = 0; ball < 9; ++ball) {
    round.Call(1);
    delays.push_back(meter.GetCallDelay());
  }
  EXPECT_THAT(delays, ElementsAre(0, 0, 4, 0, 0, 4, 0, 0, 0));
  auto events = WithoutBalls(round.heard.Take());
  std::erase_if(events, [](auto& event) { return event.starts_with("tile"); });
  EXPECT_THAT(events, ElementsAre("level 3 1", "level 3 2", "fires 3", "next 4", "level 4 0", "level 4 1", "level 4 2",
                                  "fires 4", "next none"));
}

TEST(PowerupLogic, IsWaitedForHoweverManyBallsACallBrings) {
  auto config = Config({PowerupType::XpTile, PowerupType::CoinTile}, 7);
  config.m_numBallsPerCall = 3;
  FixedRound round(config);
  std::vector<float> delays;
  for (int call = 0; call < 6; ++call) {
    round.Call(1);
    delays.push_back(round.m_powerupLogic->GetCallDelay());
  }
  EXPECT_THAT(delays, ElementsAre(0, 0, 4, 0, 4, 0));
}

TEST(PowerupLogic, HasTheUsualIntervalInPlaceOfNone) {
  CapturedLog log;
  FixedRound round(Config({PowerupType::XpTile}, 0));
  EXPECT_EQ(round.m_powerupLogic->GetPowerupInterval(), 7);
  EXPECT_THAT(log.Take(), ElementsAre("error: Invalid power-up call interval: 0"));
  FixedRound without(Config({}));
  without.Call(3);
  EXPECT_EQ(without.m_powerupLogic->GetCallDelay(), 0);
  EXPECT_THAT(WithoutBalls(without.heard.Take()), IsEmpty());
}

struct Spots {
  std::vector<PowerupType> planned;
  std::size_t left;  // plans that stay
  bool actsOnPlannedCell;
};

// The planned cells lie in the top row, from the left.
void ExpectUse(PowerupType type, std::initializer_list<Spots> cases) {
  for (auto& [planned, left, actsOnPlannedCell] : cases) {
    FixedRound round(Config({type}));
    for (auto spot : planned) {
      round.Card().m_rewardSpots.push_back({spot, 3, 0, {int(round.Card().m_rewardSpots.size()), 0}});
    }
    for (int row = 1; row < 5; ++row)  // of a choice of its own the card has only the last column
      for (int column = 0; column < 5; ++column) round.Cell(column, row).DaubCell(true, false);
    for (int column = 1; column < 4; ++column) round.Cell(column, 0).m_numberCalled = true;
    round.Call(3);
    EXPECT_EQ(round.Card().m_rewardSpots.size(), left);
    auto isHit = [&](int column) {
      return round.Cell(column, 0).IsDaubed() || !round.Cell(column, 0).GetCellRewards().empty();
    };
    if (actsOnPlannedCell) EXPECT_TRUE(isHit(0));
    if (type == PowerupType::DoubleDaub) EXPECT_EQ(isHit(1), actsOnPlannedCell);
  }
}

TEST(LMPowerupLogic, UsesThePlannedCellsOfItsType) {
  using enum PowerupType;
  ExpectUse(ExtraDaub, {{{ExtraDaub, XpTile}, 1, true}, {{XpTile, ExtraDaub}, 2, false}, {{}, 0, false}});
  ExpectUse(DoubleDaub,
            {{{DoubleDaub, DoubleDaub}, 0, true}, {{DoubleDaub, XpTile}, 2, false}, {{DoubleDaub}, 1, false}});
  ExpectUse(GemTile, {{{GemTile}, 0, true}, {{CoinTile}, 1, false}});
}

TEST(LMPowerupLogic, PutsTheRightTileOnEachCardThatIsNotFull) {
  using enum PowerupType;
  for (auto [powerup, tile] : {std::pair{InstantBingo, CardCellReward::BingoTile},
                               {XpTile, CardCellReward::PowerupTile},
                               {MasteryTile, CardCellReward::MasteryTile},
                               {BonusRoundTile, CardCellReward::BonusRoundTile}}) {
    auto config = Config({powerup});
    config.m_totalCards = 2;
    auto& rewards = config.m_purchasedPowerups[0].m_rewards;
    for (auto item : {"coins", "cheese"}) rewards.AddReward({.ItemName = item, .QuantityMin = 10, .QuantityMax = 50});
    FixedRound round(config);
    auto& patterns = round.m_gameData->m_validator.GetPatterns();
    BingoList all(patterns.begin(), patterns.begin() + 4);
    round.Card(1).UpdateBingoCount(all);
    round.Card().m_rewardSpots.push_back({powerup, 3, 0, {2, 3}});
    round.Call(3);

    auto& cell = round.Cell(2, 3);
    ASSERT_EQ(cell.GetCellRewards().size(), 1u);
    EXPECT_EQ(cell.GetPowerupCellRewards(), cell.GetCellRewards());
    auto& placed = *cell.GetCellRewards()[0];
    EXPECT_EQ(placed.m_type, tile);
    EXPECT_EQ(placed.m_IconPath, "icon");
    EXPECT_EQ(cell.m_instantBingo, powerup == InstantBingo);
    EXPECT_EQ(cell.m_fBonusRoundPoints, powerup == BonusRoundTile ? 2.5f : 0);
    EXPECT_EQ(round.Card().GetBonusRoundPoints(), 0);
    cell.FreeDaub(false);
    EXPECT_EQ(round.m_gameData->GetTotalBonusRoundPoints(), cell.m_fBonusRoundPoints);
    if (powerup == XpTile) {  // coins are fixed at their minimum
      EXPECT_EQ(placed.m_rewards.Rewards[0].QuantityMax, 10);
      EXPECT_EQ(placed.m_rewards.Rewards[1].QuantityMax, 50);
    }
    for (auto& column : round.Card(1).m_cells)
      for (auto& other : column) EXPECT_THAT(other.GetCellRewards(), IsEmpty());
  }
}

}  // namespace
