/*
 * Checks how cards are planned for rounds with extra calls and how shadow cards are placed. The
 * first test feeds fixed draws to the generator, and the second plays 300 seeded rounds to compare
 * the plan with the bingos that really occur. The last one looks only at positions, using bingo
 * counts set by hand.
 */
#include <gmock/gmock.h>

#include "bingo/rules/GeneratedRounds.h"
#include "kit/CapturedLog.h"
#include "spare/RNGCardGeneratorExtraCalls.h"
#include "spare/ShadowCards.h"

namespace {

using testing::Each;

TEST(RNGCardGeneratorExtraCalls, DrawsBothCountsAtOnce) {
  struct Case {
    float modifier, draw;
    int before, final;
  };
  // The expected counts fit rates added up from the highest count down: 0.05 is below 0.1 and
  // gives 3, 0.25 is below 0.1 + 0.2 and gives 2, 0.7 is above the full 0.6 and gives 0. A
  // modifier of 2 doubles the rates for the final count, so 0.15 falls below 0.2 and ends at 3. In
  // these rows the final count is at least 1 and not below the earlier one.
  for (auto [modifier, draw, before, final] : {Case{1, 0.05f, 3, 3},
                                               {1, 0.25f, 2, 2},
                                               {1, 0.7f, 0, 1},
                                               {2, 0.15f, 2, 3},
                                               {2, 0.25f, 2, 2},
                                               {0, 0.9f, 0, 1},
                                               {0, 0.05f, 3, 3}}) {
    GameLogicConfig config;
    config.m_maxBingosPerCard = 3;
    config.bingoRates = {0.3f, 0.2f, 0.1f};
    config.extraCallsBingoRateModifiers.fill(modifier);
    auto count = CountFor<RNGCardGeneratorExtraCalls>(config, draw);
    EXPECT_EQ(count.m_preExtraCallsBingoCount, before) << draw;
    EXPECT_EQ(count.m_finalBingoCount, final) << draw;
  }
}

class ExtraCallsRound : public GameLogic {
 public:
  using GameLogic::GameLogic;

 private:
  // Makes the round deal its cards with the generator under test.
  std::unique_ptr<StandardCardGenerator> CreateCardGenerator() override {
    return std::make_unique<RNGCardGeneratorExtraCalls>(*m_gameData);
  }
};

TEST(RNGCardGeneratorExtraCalls, CompletesOwedBingosWithTheExtraCalls) {
  engine::SeededRandom random(5);
  int cards = 0, before = 0, after = 0, offPlan = 0;
  for (int i = 0; i < 300; ++i) {
    auto config = MakeConfig(4, 0, random);
    config->m_availableExtraCalls = 6;
    config->extraCallsBingoRateModifiers = {1, 1.5f, 2, 2};
    IGameLogicViewBinding nobody;
    ExtraCallsRound logic(nobody);
    logic.Configure(config, std::make_shared<GameSummaryData>(), random);
    ExpectSoundNumbers(*logic.m_gameData);
    logic.OnGameStarted();
    while (logic.m_gameData->CallBall()) {
    }
    before += logic.m_gameData->GetTotalPlayerBingos();
    // CallBall has just returned false at the old limit. Raising it by the 6 extra calls lets the
    // next loop go on with the same round.
    logic.m_gameData->m_totalRoundCallLimit += config->m_availableExtraCalls;
    while (logic.m_gameData->CallBall()) {
    }
    after += logic.m_gameData->GetTotalPlayerBingos();
    for (auto& card : logic.m_gameData->m_bingoCards) {
      ++cards;
      // Adds 1 for a card with too many or too few bingos, so opposite errors cannot cancel out.
      offPlan += card->GetBingoCount() != card->m_rngBingoCount;
    }
  }
  EXPECT_NEAR(double(before) / cards, 0.3 + 0.4 + 0.3 + 0.2, 0.1);
  EXPECT_GT(after, before);
  EXPECT_EQ(offPlan, 0);
}

TEST(ShadowCards, PicksCardsWithoutBingosFirstAndSpreadsThem) {
  engine::SeededRandom random(2);
  for (int i = 0; i < 50; ++i) {
    std::vector<CardInfo> cards(15);
    // Cards 0 and 1 are left without bingos, and each other card gets its own index as its count.
    for (int card = 2; card < 15; ++card) cards[card].bingos.m_finalBingoCount = card;
    auto places = ConfigureShadowCards(cards, 3, 5, INT32_MAX, random);
    ASSERT_EQ(places.size(), 3u);
    int without = 0;
    for (int shadow = 0; shadow < 3; ++shadow) {
      // Each shadow must fall in its own block of five: 0 to 4, 5 to 9, 10 to 14. Both cards
      // without bingos began in the first block, so finding them in two blocks means that the list
      // was reordered.
      EXPECT_EQ(places[shadow] / 5, shadow);
      without += cards[places[shadow]].bingos.m_finalBingoCount == 0;
    }
    EXPECT_EQ(without, 2);
    EXPECT_EQ(cards.size(), 15u);
  }
  CapturedLog log;
  // Three shadows with five cards each need 15 cards. With 3 the call logs an error but still
  // returns indexes inside the list.
  std::vector<CardInfo> few(3);
  EXPECT_THAT(ConfigureShadowCards(few, 3, 5, INT32_MAX, random), Each(testing::Lt(3)));
  EXPECT_EQ(few.size(), 3u);
  EXPECT_THAT(log.Take(), Each("error: Too many shadowCards for the combination of total cards and cardsPerShadow"));
}

}  // namespace
