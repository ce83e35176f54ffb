/*
 * Reads item records, rewards and scales through the economy's controllers and compares the
 * answers with small tables made on the spot. A test builds its own EconomyGame, replaces table
 * contents with SetDocuments and then asks a controller by reference. No update call stands
 * between the two, so these controllers have to answer from the table as it is at that moment.
 */
#include <gtest/gtest.h>

#include "kit/EconomyGame.h"

namespace {

TEST(ItemController, WhatHasNoRecordLooksLikeTheFallback) {
  EconomyGame game;
  auto unknown = game.items.Get("nobody_knows");
  EXPECT_EQ(unknown, game.items.Get("nobody_knows"));
  EXPECT_EQ(unknown->GetReference(), "nobody_knows");
  EXPECT_EQ(unknown->Reference(), "fallback");
  EXPECT_EQ(unknown->Name(), "Surprise");
  EXPECT_EQ(unknown->GetFinalRewards(3).finalRewards.at(RewardSource::Generic).Rewards.at(0).ItemName, "nobody_knows");

  // With an empty table there is not even a fallback record: the view keeps the reference it was
  // asked for, and its name is empty.
  game.store.Data().Items_2_4->SetDocuments({});
  auto early = game.items.Get("coins");
  EXPECT_EQ(early->GetReference(), "coins");
  EXPECT_EQ(early->Name(), "");
}

TEST(ItemController, NamesAndPictures) {
  RDItem plain, shown;
  plain.reference = "shell";
  plain.name = "Shell";
  plain.namePlural = "Shells";
  plain.smallImage = "small";
  shown.reference = "parrot";
  shown.productImage = "product";
  shown.depot = "RDDauber";
  EconomyGame game;
  game.store.Data().Items_2_4->SetDocuments({plain, shown});
  auto shell = game.items.Get("shell"), parrot = game.items.Get("parrot");
  // Counts 0, 1 and 2 in one string: the singular comes back each time, although a plural is
  // recorded.
  EXPECT_EQ(shell->GetName(0) + shell->GetName(1) + shell->GetName(2), "ShellShellShells");
  EXPECT_EQ(shell->GetProductImage(), "small");
  EXPECT_EQ(parrot->GetProductImage(), "product");
  EXPECT_EQ(shell->GetRuntimeItem()->reference, "shell");
  // The depot decides where the runtime item comes from: shell names none and gets its own record,
  // parrot is looked up among the daubers.
  EXPECT_EQ(parrot->GetRuntimeItem(), game.daubers.Get("parrot"));
  EXPECT_EQ(game.items.GetAll().size(), 2u);
  EXPECT_EQ(game.items.GetAll("RDDauber").size(), 1u);

  // The record stays with the view, also when newer data comes.
  game.store.Data().Items_2_4->SetDocuments({});
  EXPECT_EQ(shell->Name(), "Shell");
}

TEST(ItemProfiler, KnowsTheWallet) {
  EconomyGame game;
  ItemProfiler profiler(*game.game);
  auto item = game.items.Get("xp");
  ItemQualifier rich;
  rich.comparisonData = ItemQualifier::SoftCurrency;
  rich.comparisonFunction = QualifierComparison::Above;
  rich.intValue = 1000;
  game.Give("coins", 1000);
  // The limit itself does not count: 1000 coins are not above 1000, but 1001 are.
  EXPECT_FALSE(profiler.Evaluates(rich, *item));
  game.Give("coins", 1);
  EXPECT_TRUE(profiler.Evaluates(rich, *item));
  rich.comparisonData = 1;
  EXPECT_FALSE(profiler.Evaluates(rich, *item));
}

TEST(RewardTables, HandOutCopies) {
  EconomyGame game;
  RDRewardGroup group;
  group.reference = "prize";
  group.grantMethod = GrantMethod::Random;
  group.Rewards = {{.ItemName = "coins", .IsScalable = true}, {.ItemName = "tokens"}};
  RDScaleSet ranks;
  ranks.reference = "ranks";
  ranks.scaleSetEntries = {{2, 3, 10}, {1, 1, 50}};
  RDRewardScaleSet prizes;
  prizes.reference = "prizes";
  prizes.rewardGroup = "prize";
  prizes.scaleSet = "ranks";
  auto& data = game.store.Data();
  data.RewardGroups_2_1->SetDocuments({group});
  data.ScaleSets_2_1->SetDocuments({ranks});
  data.RewardScaleSets_2_1->SetDocuments({prizes});

  auto first = game.rewardGroups.Get("prize");
  // Emptying the group that was handed out must not reach the table, or one caller's changes would
  // show up in the next one's rewards.
  first->Rewards.clear();
  EXPECT_EQ(game.rewardGroups.Get("prize")->Rewards.size(), 2u);
  EXPECT_EQ(game.rewardGroups.GetScaled("prize", 4)->Rewards[0].QuantityMin, 4);
  EXPECT_FALSE(game.rewardGroups.Get(""));
  EXPECT_EQ(game.scaleSets.Get("ranks").GetScalarForBoundsValue(1, 0), 50);
  EXPECT_TRUE(game.scaleSets.Get("other").GetOrderedEntries().empty());

  RewardScaleSets sets(&game.store, &game.rewardGroups, &game.scaleSets);
  // Value 3 lies in the entry from 2 to 3, whose scalar is 10; the extra scale of 2 makes it 20.
  EXPECT_EQ(sets.Get("prizes", 2)->GetForBoundsValue(3)->Rewards[0].QuantityMax, 20);
  EXPECT_FALSE(sets.Get("other"));
}

}  // namespace
