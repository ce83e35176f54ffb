// What holds for every generated round, whatever the seed.
#include <gtest/gtest.h>
#include <set>

#include "bingo/rules/GeneratedRounds.h"
#include "kit/CapturedLog.h"

namespace {

// What a power-up puts on a card can still be won.
class ExpectBlankCells : public IGameLogicViewBinding {
  void OnCellRewardAdded(CardCellData& cell) override { EXPECT_FALSE(cell.IsDaubed()); }
};

// Jackpots are put where bingos are planned, so each such cell must come to lie on one.
int CountEmptyPromises(const CardData& card) {
  // Collects the cells that lie on a bingo of this card, as one bit each.
  CellBits bingos = 0;
  for (auto& bingo : card.m_validBingos) bingos |= bingo->m_bits;
  int empty = 0;
  for (auto& column : card.m_cells)
    for (auto& cell : column)
      empty += cell.m_rngBingoCount > 0 && !(CardGrid().Bit(cell.m_column, cell.m_row) & bingos);
  return empty;
}

struct Played {
  int cards = 0, offPlan = 0, emptyPromises = 0;
  // Indexed by the number of bingos on a card, 0 to 4, so no config here may allow more.
  int bingos[5] = {};
};

// Plays whole rounds and adds up how the cards ended against their plan. One generator with a
// fixed seed serves all rounds, so they differ from each other but a new run repeats them. The
// change is applied last and can override what MakeConfig set.
Played PlayRounds(int rounds, int powerups, const std::function<void(GameLogicConfig&, int round)>& change = {}) {
  Played played;
  engine::SeededRandom random(powerups + 1);
  for (int i = 0; i < rounds; ++i) {
    auto config = MakeConfig(1 + i % 15, powerups, random);
    if (change) change(*config, i);
    ExpectBlankCells view;
    GameLogic logic(view);
    logic.Configure(config, std::make_shared<GameSummaryData>(), random);
    ExpectSoundNumbers(*logic.m_gameData);
    logic.OnGameStarted();
    // Auto daub plays the cards, so calling balls until none is left is the whole round.
    while (logic.m_gameData->CallBall()) {
    }
    for (auto& card : logic.m_gameData->m_bingoCards) {
      ++played.cards;
      ++played.bingos[card->GetBingoCount()];
      const bool isOnPlan = card->GetBingoCount() == card->m_rngBingoCount;
      played.offPlan += !isOnPlan;
      // A card that missed its plan is counted already, so its cells aren't counted as well.
      if (isOnPlan && !card->IsCardLocked()) played.emptyPromises += CountEmptyPromises(*card);
    }
  }
  return played;
}

TEST(GeneratedRound, KeepsItsPlanAndTheConfiguredRates) {
  CapturedLog log;
  auto played = PlayRounds(900, 0);
  EXPECT_EQ(played.offPlan, 0);
  // The rates add up to 0.65, which leaves 0.35 for cards without a bingo; 900 rounds of 1 to 15
  // cards give 60 * 120 = 7200 cards to measure.
  const double expected[] = {0.35, 0.3, 0.2, 0.1, 0.05};
  for (int i = 0; i < 5; ++i) EXPECT_NEAR(double(played.bingos[i]) / played.cards, expected[i], 0.02) << i;
  EXPECT_EQ(log.Take(), std::vector<std::string>());
}

TEST(GeneratedRound, KeepsItsPlanWithPowerups) {
  CapturedLog log;
  for (int powerups = 1; powerups <= 4; ++powerups) {
    auto played = PlayRounds(300, powerups);
    // 300 rounds give 2400 cards, so the integer division allows one card off its plan.
    EXPECT_LE(played.offPlan, played.cards / 2000) << powerups;
    EXPECT_EQ(played.emptyPromises, 0) << powerups;
  }
  EXPECT_EQ(log.Take(), std::vector<std::string>());
}

// Odd data must neither stop a round nor cost balls, and without power-ups the plan still holds.
TEST(GeneratedRound, TakesWhatStagesMayAskFor) {
  struct Case {
    const char* name;
    std::function<void(GameLogicConfig&)> change;
  };
  const Case cases[] = {
      {"shifted balls", [](auto& c) { c.m_RNGBingoShiftWeight = 0.8, c.m_RNGDaubShiftWeight = -0.5; }},
      {"late bingos", [](auto& c) { c.m_RNGBingoShiftWeight = -1; }},
      {"few balls", [](auto& c) { c.m_totalBalls = 18; }},
      {"all balls", [](auto& c) { c.m_totalBalls = 75; }},
      {"too many balls", [](auto& c) { c.m_totalBalls = 90; }},
      {"no free centre", [](auto& c) { c.m_bFreeCenterDaub = false; }},
      {"two balls a call", [](auto& c) { c.m_numBallsPerCall = 2; }},
      {"no balls a call", [](auto& c) { c.m_numBallsPerCall = 0; }},
      {"power-ups after every 0 balls", [](auto& c) { c.m_powerupConfig.m_powerupCallInterval = 0; }},
      {"no daub rates", [](auto& c) { c.m_powerupConfig.m_powerupDaubRate.clear(); }},
      {"more bingos than rates",
       [](auto& c) {
         // Only the fourth rate is set, so each card is to get four bingos, the most that Played
         // can count.
         c.m_maxBingosPerCard = 4, c.bingoRates = {0, 0, 0, 1};
       }},
      {"broken patterns", [](auto& c) { c.m_sbingoPatterns += ";XXXQX;XXXXXX;OOOOO,,;XOOOO,OOOOO,XOOOO"; }},
  };
  for (auto& [name, change] : cases) {
    SCOPED_TRACE(name);
    CapturedLog log;
    EXPECT_EQ(PlayRounds(60, 0, [&](auto& config, int) { change(config); }).offPlan, 0);
    // With power-ups the plan may be missed, so only the checks inside PlayRounds apply.
    PlayRounds(60, 3, [&](auto& config, int) { change(config); });
  }
}

TEST(GeneratedRound, GivesOneCardTheBingosThatAreForced) {
  // Without rates no card gets bingos by chance, so the 2 forced ones show up on exactly one card
  // in each of the 60 rounds.
  auto played = PlayRounds(60, 0, [](auto& config, int) {
    config.bingoRates = {};
    config.m_riggedBingos = 2;
  });
  EXPECT_EQ(played.bingos[2], 60);
  EXPECT_EQ(played.bingos[0], played.cards - 60);
}

}  // namespace
