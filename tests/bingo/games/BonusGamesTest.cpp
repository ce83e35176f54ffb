#include <gtest/gtest.h>

#include "bingo/games/BonusGames.h"
#include "kit/CapturedLog.h"
#include "kit/EconomyGame.h"
#include "refdata/records/StageRecords.h"

namespace {

using Type = RDBonusGame::BonusGameType;

TEST(BonusGames, KeepTheirFirstAnswer) {
  EconomyGame game;
  CapturedLog log;
  BonusGames games(&game.store);
  RDPrizeWheel wheel;
  wheel.reference = "both";
  RDFiftyFifty fifty;
  fifty.reference = "both";
  game.store.Data().PrizeWheels_2_1->SetDocuments({wheel});
  game.store.Data().FiftyFifty_2_1->SetDocuments({fifty});
  EXPECT_EQ(games.Get("both"), nullptr);  // too early, and not held against it

  games.OnDataUpdated();
  EXPECT_EQ(games.Get("both")->BonusType(), Type::PrizeWheel);
  EXPECT_EQ(games.GetBonusRoundData(Type::FiftyFifty, "both")->BonusType(), Type::FiftyFifty);
  EXPECT_EQ(games.GetBonusRoundData(Type::None, "both"), nullptr);

  RDStage stage;
  stage.bonusGameType = Type::FiftyFifty;
  EXPECT_EQ(BonusGames::GetBonusGameSceneName(stage), "");
  stage.bonusGameRef = "both";
  EXPECT_EQ(BonusGames::GetBonusGameSceneName(stage), "FiftyFifty");

  EXPECT_EQ(games.Get("late"), nullptr);
  wheel.reference = "late";
  game.store.Data().PrizeWheels_2_1->SetDocuments({wheel});
  games.OnDataUpdated();
  EXPECT_EQ(games.Get("late"), nullptr);
  EXPECT_NE(games.GetBonusRoundData(Type::PrizeWheel, "late"), nullptr);
  EXPECT_EQ(log.Take(), std::vector<std::string>{"error: Error missing bonus game: late"});
}

}  // namespace
