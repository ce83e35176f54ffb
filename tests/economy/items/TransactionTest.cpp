/*
 * Pays reward groups into a player's wallet and checks both sides of it: the list that Transaction
 * returns and the journal of grants that the game keeps. Take hands over the journal and empties
 * it, so a look at it covers just what was granted since the last one. A journal line holds the
 * item, the amount, the reason and the place.
 */
#include <gtest/gtest.h>

#include "kit/EconomyGame.h"

namespace {

Reward Of(const std::string& item, int min, int max, float weight = 1) {
  return {.ItemName = item, .QuantityMin = min, .QuantityMax = max, .Weight = weight, .IsScalable = true};
}

TEST(Transaction, GrantsAGroupByItsMethod) {
  EconomyGame game;
  const std::vector rewards = {Of("coins", 100, 100, 2), Of("tokens", 3, 3, 1), Of("coins", 20, 20, 5)};
  // Three rewards give three results, but the journal adds up what is of the same item: 100 + 20
  // coins make one line of 120.
  EXPECT_EQ(game->Transaction(RewardGroup(GrantMethod::All, rewards), "won", "cove").size(), 3u);
  EXPECT_EQ(game.Take(), "coins +120 won cove\ntokens +3 won cove\n");

  auto next = game->Transaction(RewardGroup(GrantMethod::Sequential, rewards), "next", "cove");
  EXPECT_EQ(game.Take(), "tokens +3 next cove\n");
  ASSERT_EQ(next.size(), 1u);
  EXPECT_EQ(next[0].sourceItem->GetReference(), "tokens");
  EXPECT_EQ(next[0].originalQuantity, 3);

  // With a single candidate the random choice has a certain outcome.
  EXPECT_EQ(game->Transaction(RewardGroup(GrantMethod::Random, {rewards[0]}), "lucky", "cove").size(), 1u);
  EXPECT_EQ(game.Take(), "coins +100 lucky cove\n");
  EXPECT_TRUE(game->Transaction(RewardGroup(), "none", "cove").empty());
  EXPECT_EQ(game.Take(), "");
}

// The amount is rolled between 1 and 1000. The answer has to carry the very roll that was paid,
// and twenty rounds make it unlikely that two separate rolls agree by chance.
TEST(Transaction, AnswersWhatItPaid) {
  EconomyGame game;
  for (int i = 0; i < 20; ++i) {
    const int before = game.Owned("coins");
    auto paid = game->Transaction(RewardGroup(GrantMethod::All, {Of("coins", 1, 1000)}), "won", "cove");
    EXPECT_EQ(paid.at(0).originalQuantity, game.Owned("coins") - before);
  }
}

// Stamps need both the loyalty_card feature and a real purchase. If either is missing, they are
// left out and the rest of the bundle is still paid.
TEST(Transaction, PaysStampsForMoneyOnly) {
  EconomyGame game;
  RewardGroup bundle(GrantMethod::All, {Of("coins", 5, 5), Of("loyalty_stamps", 1, 1)});
  auto granted = [&](bool hasFeature, bool isPurchase) {
    RDFeature feature;
    feature.reference = hasFeature ? "loyalty_card" : "other";
    game.store.Data().Features_2_1->SetDocuments({feature});
    game.features.OnDataUpdated();
    game->Transaction(bundle, "bought", "store", isPurchase);
    return game.Take();
  };
  const std::string coins = "coins +5 bought store\n";
  EXPECT_EQ(granted(true, true), coins + "loyalty_stamps +1 bought store\n");
  EXPECT_EQ(granted(true, false), coins);
  EXPECT_EQ(granted(false, true), coins);
}

TEST(Transaction, TurnsSurplusPiecesIntoTheirDuplicateReward) {
  EconomyGame game;
  const auto& parrot = *game.daubers.Get("parrot");
  // Two pieces short of the maximum: of the five that come, two fit and three are surplus. The
  // surplus is paid as another item, and its journal line comes before that of the parrot.
  game.Give("parrot", parrot.PiecesRequiredForMaxLevel() - 2);

  auto paid = game->Transaction(RewardGroup(GrantMethod::All, {Of("parrot", 5, 5)}), "gacha", "box");
  ASSERT_EQ(paid.size(), 1u);
  const auto& duplicates = paid[0].finalRewards.at(RewardSource::Duplicate).Rewards;
  EXPECT_EQ(paid[0].GetDuplicateSourceItemQty(), 3);
  EXPECT_EQ(game.Take(), fmt::format("{} +{} item_Duplicate parrot\nparrot +2 gacha box\n", duplicates.at(0).ItemName,
                                     duplicates.at(0).QuantityMin));
  EXPECT_EQ(game.Owned("parrot"), parrot.PiecesRequiredForMaxLevel());
}

TEST(Transaction, SumsStayInReach) {
  EconomyGame game;
  RewardGroup huge(GrantMethod::All,
                   {Of("coins", 2'000'000'000, 2'000'000'000), Of("coins", 2'000'000'000, 2'000'000'000)});
  // Together 4,000,000,000, more than an int holds: the balance stops at the top and does not wrap
  // to a negative number.
  game->Transaction(huge, "won", "cove");
  EXPECT_EQ(game.Owned("coins"), 2'147'483'647);
}

}  // namespace
