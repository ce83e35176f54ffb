#include <gmock/gmock.h>
#include <map>

#include "bingo/bonus/BonusRoundLogic.h"
#include "kit/CapturedLog.h"
#include "kit/RoundGame.h"
#include "kit/ScriptedDraws.h"

using testing::ElementsAre;
using State = BonusRoundLogic::BonusRoundState;

namespace {

class BonusRoundTest : public testing::Test {
 protected:
  BonusRoundTest() {
    config->m_values = {{"coins", 0.5f, 40}, {"tokens", 7, 0}, {"coins", 2, 10}};
    config->m_winOddsPerRound = {0.7f, 0.6f, 0.5f};
    config->m_rewardMultiplier = 1;
    config->m_wagerAmount = 5;
  }
  template <class Game>
  std::unique_ptr<Game> Make() {
    wins.clear();
    summary = std::make_shared<BonusRoundSummaryData>(*game.game, config);
    return std::make_unique<Game>(config, summary, [this](int, const BonusWin& win) { wins.push_back(win.m_win); });
  }
  int Coins() const { return summary->GetCoinPayout(); }

  RoundGame game;
  std::shared_ptr<BonusRoundLogicConfig> config = std::make_shared<BonusRoundLogicConfig>();
  std::shared_ptr<BonusRoundSummaryData> summary;
  std::vector<bool> wins;
};

}  // namespace

TEST_F(BonusRoundTest, GoesOnWhileThePlayerWinsAndPaysALostRoundToo) {
  ScriptedDraws draws{0.1, 45, 0.9, 1};  // won with x2, lost with x0.5
  auto fifty = Make<LMFiftyFiftyLogic>();
  for (int round : {0, 1}) {
    EXPECT_EQ(fifty->GetCurrentRoundNumber(), round);
    EXPECT_TRUE(fifty->StartRound());
    EXPECT_FALSE(fifty->StartRound()) << "it runs already";
    fifty->Update();
  }
  EXPECT_THAT(wins, ElementsAre(true, false));
  EXPECT_EQ(Coins(), 10 + 2) << "2.5 goes to the even number";
  EXPECT_EQ(fifty->GetState(), State::BonusEndWaiting);
  EXPECT_FALSE(fifty->StartRound());
  fifty->PresentationFinished();
  EXPECT_EQ(fifty->GetState(), State::BonusOver);
}

TEST_F(BonusRoundTest, EndsAfterItsLastRound) {
  config->m_winOddsPerRound = {1, 1};
  ScriptedDraws draws{0, 1, 0, 1};
  auto fifty = Make<LMFiftyFiftyLogic>();
  for (int i = 0; i < 2; ++i) fifty->StartRound(), fifty->Update();
  EXPECT_THAT(wins, ElementsAre(true, true));
  EXPECT_EQ(fifty->GetState(), State::BonusEndWaiting);
}

TEST_F(BonusRoundTest, WheelsPayByTheirWeights) {
  config->m_winOddsPerRound = {1};
  config->m_rewardMultiplier = 3;
  std::map<int, int> paid;
  for (int i = 0; i < 10'000; ++i) {
    auto wheel = Make<LMPrizeWheelLogic>();
    wheel->StartRound();
    wheel->Update();
    ++paid[Coins()];
  }
  EXPECT_EQ(paid.size(), 2u) << "what weighs nothing isn't won";
  EXPECT_NEAR(paid[8], 8000, 200);   // 3 x 5 x 0.5, to the even number
  EXPECT_NEAR(paid[30], 2000, 200);  // 3 x 5 x 2
}
