/*
 * Fills the tables for bonus games, tips, level bonuses and products, and asks the classes that
 * read them. BonusGames, LevelUpBonuses and Products have nothing to give until OnDataUpdated was
 * called, whereas GameTips answers straight from the table. The captured log shows which misses
 * are reported, and how often.
 */
#include <gtest/gtest.h>

#include "economy/tables/BonusGames.h"
#include "economy/tables/GameTips.h"
#include "economy/tables/LevelUpBonuses.h"
#include "economy/tables/Products.h"
#include "kit/CapturedLog.h"
#include "kit/EconomyGame.h"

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
  // Both tables have this reference, and the wheel goes first. Whoever needs the other one has to
  // ask by type.
  EXPECT_EQ(games.Get("both")->BonusType(), Type::PrizeWheel);
  EXPECT_EQ(games.GetBonusRoundData(Type::FiftyFifty, "both")->BonusType(), Type::FiftyFifty);
  EXPECT_EQ(games.GetBonusRoundData(Type::None, "both"), nullptr);

  EXPECT_EQ(games.Get("late"), nullptr);
  wheel.reference = "late";
  game.store.Data().PrizeWheels_2_1->SetDocuments({wheel});
  games.OnDataUpdated();
  // Once the data is there, a miss is remembered: the row that came later stays hidden from Get,
  // even after another update. The lookup by type does not use that memory and finds it.
  EXPECT_EQ(games.Get("late"), nullptr);
  EXPECT_NE(games.GetBonusRoundData(Type::PrizeWheel, "late"), nullptr);
  // One line for two questions, as the remembered miss is not reported again. The question asked
  // too early left no line either.
  EXPECT_EQ(log.Take(), std::vector<std::string>{"error: Error missing bonus game: late"});
}

TEST(GameTips, ShowsThoseForThisPlayer) {
  EconomyGame game;
  RDGameTip tip;
  tip.reference = tip.tips = "for the rich";
  tip.userSegement = "rich";
  game.store.Data().GameTips_2_1->SetDocuments({tip});
  RDUserSegment rich;
  rich.reference = "rich";
  // Makes the list and its single condition in one go. The value to compare with is left unset,
  // and one coin is enough to be above it.
  rich.bingoQualifiers.emplace().emplace_back().comparisonData = UserQualifier::QualifierData::SoftCurrency;
  rich.bingoQualifiers->at(0).comparisonFunction = QualifierComparison::Above;
  game.store.Data().UserSegments_2_1->SetDocuments({rich});

  GameTips tips(&game.store, &game.segments, &game.profiler);
  EXPECT_EQ(tips.GetRandomGameTip(), nullptr);
  game.Give("coins", 1);
  ASSERT_NE(tips.GetRandomGameTip(), nullptr);
  EXPECT_EQ(tips.GetRandomGameTip()->Tip(), "for the rich");
}

TEST(LevelUpBonuses, TheNearestRowPays) {
  EconomyGame game;
  std::vector<RDLevelUpBonus> rows;
  for (int level : {5, 15, 12, 12}) {
    rows.emplace_back().maxLevel = level;
    rows.back().reference = rows.back().rewardSetReference = std::to_string(rows.size());
  }
  game.store.Data().LevelUpBonuses_2_1->SetDocuments(rows);
  LevelUpBonuses bonuses(&game.store);
  EXPECT_EQ(bonuses.GetBonusRefAtLevel(10), "");
  bonuses.OnDataUpdated();
  // The rows are not sorted by level: 13 skips the maximum of 12 and gets row 2, which lasts to
  // 15, and above 15 there is no bonus.
  for (auto [level, row] : {std::pair{1, "1"}, {5, "1"}, {10, "3"}, {13, "2"}, {16, ""}})
    EXPECT_EQ(bonuses.GetBonusRefAtLevel(level), row) << level;
}

TEST(Products, SellMoreToVIPs) {
  EconomyGame game;
  CapturedLog log;
  RDRewardGroup pearls;
  pearls.reference = "pearls";
  pearls.Rewards = {{.ItemName = "pearl", .QuantityMin = 10, .QuantityMax = 10, .IsScalable = true}};
  game.store.Data().RewardGroups_2_1->SetDocuments({pearls});
  RDVIPTier tier;
  tier.PurchaseScaleMultiplier = 1.25f;
  tier.Tier = 1;
  game.store.Data().VIPTiers_2_1->SetDocuments({tier});
  RDProduct box;
  box.reference = "box";
  box.rewardGroup = "pearls";
  // Place {0} is the item's name, {1} the scaled quantity and {3} the bonus in percent; the s
  // after {0} is plain text.
  box.badgeTextTopFormatString = "{1} {0}s, {3}% more";
  // There is no value for {9}, so the whole text has to come out unchanged, and %s means nothing
  // here.
  box.badgeTextBottomFormatString = "100 %s {9}";
  box.percentBonus = 12.5f;
  box.backgroundImageSourceType = RDProduct::ImageSourceType::URL;
  box.backgroundImageSourcePath = "https://pictures/sea.png";
  game.store.Data().Products_2_1->SetDocuments({box});

  Products products(*game.game, &game.store);
  EXPECT_FALSE(products.Get("box"));
  products.OnDataUpdated();
  // An unknown reference is logged and left out, and the products that were found still come back.
  auto found = products.Get(std::vector<std::string>{"box", "barrel"});
  EXPECT_EQ(log.Take(), std::vector<std::string>{"error: Error product not found: barrel"});
  ASSERT_EQ(found.size(), 1u);
  // 10 pearls times 1.25 would be 12.5, and a whole 12 are sold.
  EXPECT_EQ(found[0].GetPurchaseScaledQuantity(), 12);
  EXPECT_EQ(found[0].GetDisplayText(Product::DisplayText::BadgeTop), "12 pearls, 12.5% more");
  EXPECT_EQ(found[0].GetDisplayText(Product::DisplayText::BadgeBottom), "100 %s {9}");
  EXPECT_EQ(found[0].GetImageURLs(), std::vector<std::string>{"https://pictures/sea.png"});
  // The address is listed among the image URLs, but the path is still the picture of the pearl,
  // the first item in the box.
  EXPECT_EQ(found[0].GetImagePath(), game.items.Get("pearl")->GetProductImage());
  EXPECT_FALSE(found[0].IsURLImage());
}

}  // namespace
