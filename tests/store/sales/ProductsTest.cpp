/*
 * Fills the store's tables with one VIP tier, one reward group and one product, then reads the
 * product back and checks its quantity, badge texts and images. The tables are set first and
 * OnDataUpdated comes after them, because Get answers from what that call has taken in.
 */
#include <gtest/gtest.h>

#include "kit/CapturedLog.h"
#include "kit/EconomyGame.h"
#include "store/sales/Products.h"

namespace {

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
  box.badgeTextTopFormatString = "{1} {0}s, {3}% more";
  box.badgeTextBottomFormatString = "100 %s {9}";
  box.percentBonus = 12.5f;
  box.backgroundImageSourceType = RDProduct::ImageSourceType::URL;
  box.backgroundImageSourcePath = "https://pictures/sea.png";
  game.store.Data().Products_2_1->SetDocuments({box});

  Products products(*game.game, &game.store);
  EXPECT_FALSE(products.Get("box"));
  products.OnDataUpdated();
  auto found = products.Get(std::vector<std::string>{"box", "barrel"});
  EXPECT_EQ(log.Take(), std::vector<std::string>{"error: Error product not found: barrel"});
  ASSERT_EQ(found.size(), 1u);
  // 10 pearls times the tier's 1.25 are 12.5, shown as 12 and not as 13.
  EXPECT_EQ(found[0].GetPurchaseScaledQuantity(), 12);
  EXPECT_EQ(found[0].GetDisplayText(Product::DisplayText::BadgeTop), "12 pearls, 12.5% more");
  // No argument belongs to {9} and %s is no placeholder here, so the text stays as written.
  EXPECT_EQ(found[0].GetDisplayText(Product::DisplayText::BadgeBottom), "100 %s {9}");
  EXPECT_EQ(found[0].GetImageURLs(), std::vector<std::string>{"https://pictures/sea.png"});
  // The URL belongs to the background; the image itself is the pearl's.
  EXPECT_EQ(found[0].GetImagePath(), game.items.Get("pearl")->GetProductImage());
  EXPECT_FALSE(found[0].IsURLImage());
}

}  // namespace
