/*
 * Checks how owned pieces turn into levels, boosts, duplicate rewards and set prizes. The fixture
 * replaces the game's documents with a few small ones, and the tests then give pieces to the
 * inventory and ask the same dauber or set again, so its answers have to follow the inventory.
 * Most expectations build on the pieces given earlier in the same test, so their order matters.
 * The last test leaves the documents alone and compares the boosts of the daubers that come with
 * the game.
 */
#include <gtest/gtest.h>

#include "kit/CapturedLog.h"
#include "kit/EconomyGame.h"

namespace {

// "star" has four levels, "dot" none, "lost" levels that nobody has defined.
class DauberTest : public testing::Test {
 protected:
  DauberTest() {
    RDScaleSet levels, boosts;
    levels.reference = "levels";
    // An entry holds the first and last number it covers and the value for them: 2, 3 or 4 pieces
    // make level 2, and the tenth piece brings level 4.
    levels.scaleSetEntries = {{1, 1, 1}, {2, 4, 2}, {5, 9, 3}, {10, 10, 4}};
    boosts.reference = "boosts";
    // Here the covered numbers are levels: 1 and 2 multiply by 1.1, 3 and 4 by 13.5.
    boosts.scaleSetEntries = {{1, 2, 1.1f}, {3, 4, 13.5f}};
    game.store.Data().ScaleSets_2_1->SetDocuments({levels, boosts});

    RDDauberBooster booster;
    booster.reference = "booster";
    booster.scaleSet = "boosts";
    game.store.Data().DauberBoosters_2_1->SetDocuments({booster});

    RDRewardGroup duplicate;
    duplicate.reference = "duplicate";
    // Being scalable, the 10 coins are paid for each spare piece, so 3 spare pieces bring 30.
    duplicate.Rewards = {{.ItemName = "coins", .QuantityMin = 10, .QuantityMax = 10, .IsScalable = true}};
    game.store.Data().RewardGroups_2_1->SetDocuments({duplicate, Prize("first"), Prize("second")});

    RDDauber star, dot, lost;
    star.reference = "star";
    star.rarity = RDDauber::ItemRarity::Epic;
    star.levelDefinition = "levels";
    star.dauberBooster = "booster";
    star.duplicateReward = "duplicate";
    dot.reference = "dot";
    dot.rarity = RDDauber::ItemRarity::Mastery;
    dot.duplicateReward = "duplicate";
    lost.reference = "lost";
    lost.levelDefinition = "missing";
    game.store.Data().Daubers_2_1->SetDocuments({star, dot, lost});
  }
  // The item is named like its group, so a test can tell from the item which group was paid.
  static RDRewardGroup Prize(const std::string& reference) {
    RDRewardGroup group;
    group.reference = reference;
    group.Rewards = {{.ItemName = reference}};
    return group;
  }

  // "2 kept, 3 more": what granting so many pieces comes to.
  std::string Granted(const std::string& dauber, int pieces) {
    auto rewards = game.daubers.Get(dauber)->GetFinalRewards(pieces);
    std::string text;
    // The space stays when no coins follow, hence "10 kept " in the expectations.
    if (auto* kept = rewards.Find(RewardSource::Generic)) text += fmt::format("{} kept ", kept->Rewards[0].QuantityMin);
    if (auto* more = rewards.Find(RewardSource::Duplicate))
      text += fmt::format("{} coins", more->Rewards[0].QuantityMin);
    return text;
  }

  EconomyGame game;
};

// Progress and share both count the pieces since the level began, but divide them differently.
// With 3 pieces, level 2 began at 2 and level 3 begins at 5: the share is 1 of the 3 pieces
// between them, the progress 1 of 5. With 9 pieces they are 4 of 5 and 4 of 10.
TEST_F(DauberTest, LevelsFollowFromPieces) {
  auto star = game.daubers.Get("star");
  struct Case {
    int owned, level, next, toNext;
    float progress, share;
  };
  for (auto [owned, level, next, toNext, progress, share] :
       {Case{0, 0, 1, 1, 0, 0}, Case{1, 1, 2, 1, 0, 0}, Case{3, 2, 3, 3, 0.2f, 1 / 3.f}, Case{9, 3, 4, 5, 0.4f, 0.8f},
        Case{10, 4, 4, 0, 0, 1}, Case{12, 4, 4, 0, 1, 1}}) {
    // Give adds to what is there, so only the difference is given: 2 pieces to get from 1 to 3.
    game.Give("star", owned - game.Owned("star"));
    EXPECT_EQ(star->GetLevel(), level) << owned;
    EXPECT_EQ(star->GetNextLevel(), next) << owned;
    EXPECT_EQ(star->PiecesRequiredForNextLevel(), toNext) << owned;
    EXPECT_FLOAT_EQ(star->CurrentLevelProgress(), progress) << owned;
    EXPECT_FLOAT_EQ(star->GetStepsWith(owned).Share(), share) << owned;
  }
  EXPECT_EQ(star->GetMaxLevel(), 4);
  EXPECT_EQ(star->PiecesRequiredForMaxLevel(), 10);

  auto dot = game.daubers.Get("dot");
  // The 3 is the sum of 1 for each: without levels, a single piece is all there is to reach.
  EXPECT_EQ(dot->GetLevel() + dot->GetMaxLevel() + dot->PiecesRequiredForMaxLevel(), 3);
}

TEST_F(DauberTest, WhatIsBeyondTheLastLevelTurnsIntoSomethingElse) {
  EXPECT_EQ(Granted("star", 10), "10 kept ");
  game.Give("star", 8);
  // Of 8 + 5 pieces, 2 fill up the 10 that the last level needs, and the other 3 bring 10 coins
  // each.
  EXPECT_EQ(Granted("star", 5), "2 kept 30 coins");
  game.Give("star", 2);
  EXPECT_EQ(Granted("star", 5), "50 coins");
  // Ten coins for each piece would overflow an int, so the amount stops at the largest one.
  EXPECT_EQ(Granted("star", 2'147'483'647), "2147483647 coins");
  game.Give("star", 2);
  // Pieces held beyond the limit are paid along with the new one: 12 + 1 - 10 = 3 times 10 coins.
  EXPECT_EQ(Granted("star", 1), "30 coins");

  EXPECT_EQ(Granted("dot", 3), "1 kept 20 coins");
  // Its level definition can't be found, so neither pieces nor coins come of it.
  EXPECT_EQ(Granted("lost", 1), "");
}

TEST_F(DauberTest, BoostsByItsLevelAndSaysSo) {
  auto star = game.daubers.Get("star");
  constexpr auto kXp = Dauber::ModifierEffect::Daubing_XP_Boost;
  // Without a piece the level is 0, which no boost covers, and the value stays as it was.
  EXPECT_EQ(star->GetModifiedValue(100, kXp), 100);
  game.Give("star", 3);
  EXPECT_FLOAT_EQ(star->GetModifiedValue(100, kXp), 110);
  EXPECT_EQ(star->GetModifierDescriptionKey(), "Modifier.Daubing_XP_Boost.Description");
  EXPECT_EQ(star->GetModifierDescriptionForLevel(2, "{0} XP"), "+10% XP");
  // Doubled braces come out as single ones, and 13.5 times is shown as what it adds: 12.5, or
  // 1,250%.
  EXPECT_EQ(star->GetModifierDescriptionForLevel(3, "{{{0}}} XP"), "{+1,250%} XP");
  // No entry covers level 9, so the factor is 1 and adds nothing.
  EXPECT_EQ(star->GetModifierDescriptionForLevel(9, "{0}"), "+0%");
  // Texts that can't be formatted with the one argument come back unchanged instead of throwing.
  for (auto text : {"%s %n XP", "{1} XP", "{0 XP", "XP }", "{-1}"})
    EXPECT_EQ(star->GetModifierDescriptionForLevel(2, text), text);
  EXPECT_EQ(star->GetModifierDescriptionForLevel(2, ""), "No Effect");
  EXPECT_EQ(game.daubers.Get("dot")->GetModifierDescriptionForLevel(2, "{0}"), "No Effect");
}

TEST_F(DauberTest, KeepsWhatItWasMadeOf) {
  game.store.Data().Features_2_1->SetDocuments({RDFeature()});
  game.features.OnDataUpdated();
  auto star = game.daubers.Get("star");
  // Its record still names "levels"; the features alone have changed.
  EXPECT_FALSE(star->HasLevels());
  // A dauber that was handed out before keeps its record and stays the same object. "dot" was not
  // asked for in this test until its record was gone, so there is none.
  game.store.Data().Daubers_2_1->SetDocuments({});
  EXPECT_EQ(game.daubers.Get("star"), star);
  EXPECT_EQ(star->rarity(), RDDauber::ItemRarity::Epic);
  EXPECT_EQ(game.daubers.Get("dot"), nullptr);
}

TEST_F(DauberTest, UnlocksByOnePiece) {
  CapturedLog log;
  game.daubers.UnlockDauber("star");
  EXPECT_EQ(game.Take(), "star +1 dauber_awarded star\n");
  EXPECT_TRUE(Daubers::OwnsDauber(&game.inventory, "star"));
  game.daubers.UnlockDauber("nobody");
  EXPECT_FALSE(Daubers::OwnsDauber(nullptr, "star"));
  EXPECT_EQ(log.Take(),
            (std::vector<std::string>{"error: Dauber doesn't exist",
                                      "warning: Not able to find dauber ownership; game instance not found"}));
}

TEST_F(DauberTest, ASetPaysEachLevelOnce) {
  RDDauberSet record, empty;
  record.reference = "set";
  record.priority = 2;
  record.daubers = {"star", "nobody", "dot"};
  record.LevelRewards = {"first", "missing", "second"};
  empty.reference = "empty";
  empty.priority = 1;
  empty.LevelRewards = {"first"};
  game.store.Data().DauberSets_2_1->SetDocuments({record, empty});

  auto set = *game.dauberSets.Get("set");
  // "nobody" has no record and is left out.
  EXPECT_EQ(set.GetDaubers().size(), 2u);
  EXPECT_EQ(set.RarestDauberInSet()->reference, "dot");
  EXPECT_EQ(set.GetLevel(), 0);
  EXPECT_FALSE(set.IsSetPrizeAvailable());
  // At level 0 this is already the reward of level 1, the one to be reached next.
  EXPECT_EQ(set.GetCurrentLevelRewards()->Rewards[0].ItemName, "first");

  game.Give("star", 1);
  EXPECT_TRUE(set.IsSetPrizeAvailable());
  EXPECT_TRUE(set.ClaimSetLevelPrize(1));
  EXPECT_FALSE(set.ClaimSetLevelPrize(1));
  EXPECT_EQ(set.GetLastClaimedLevel(), 1);
  EXPECT_FALSE(set.IsSetPrizeAvailable());
  // Levels count from 1, so this is "missing", a reward group that doesn't exist. It leaves a gap
  // and doesn't move "second" down from level 3; level 4 is past the end of the list.
  EXPECT_FALSE(set.GetLevelPrize(2));
  EXPECT_EQ(set.GetLevelPrize(3)->Rewards[0].ItemName, "second");
  EXPECT_FALSE(set.GetLevelPrize(4));

  auto nothing = *game.dauberSets.Get("empty");
  // No dauber holds the level down, yet the high number opens no prize, although "first" exists.
  EXPECT_EQ(nothing.GetLevel(), 9999);
  EXPECT_EQ(nothing.GetProgress(), 0);
  EXPECT_FALSE(nothing.GetLevelPrize(1));
  EXPECT_FALSE(nothing.IsSetPrizeAvailable());
  EXPECT_FALSE(nothing.RarestDauberInSet());
  auto sets = game.dauberSets.GetAllDauberSets();
  std::ranges::sort(sets, std::less());
  EXPECT_EQ(sets[0].GetReference(), "empty");
}

}  // namespace

// As they ship: no level promises what it doesn't bring, and a rarer dauber is the stronger one.
TEST(ShippedDaubers, BringMoreOnEachLevelAndWhenTheyAreRarer) {
  using Rarity = RDDauber::ItemRarity;
  EconomyGame game;
  std::map<int, std::map<Rarity, float>> boosts;  // by level
  for (auto& set : game.dauberSets.GetAllDauberSets())
    for (auto& dauber : set.GetDaubers()) {
      if (!dauber->HasLevels()) continue;
      // A level without a prize, or a prize without a level, would show here.
      EXPECT_EQ(set.GetPrizeCount(), dauber->GetMaxLevel()) << set.GetReference();
      // Starts at no boost, so that level 1 has to bring something too.
      float before = 1;
      for (int level = 1; level <= dauber->GetMaxLevel(); ++level) {
        const float boost = dauber->GetModifiedValue(1, level, Dauber::ModifierEffect::Daubing_XP_Boost);
        // Compares with the level below and keeps this boost for the next turn.
        EXPECT_GT(boost, std::exchange(before, boost)) << dauber->reference << " on level " << level;
        boosts[level][dauber->rarity()] = boost;
      }
    }
  // Without any dauber that has levels, the loops would pass without comparing anything.
  EXPECT_FALSE(boosts.empty());
  for (auto& [level, boost] : boosts) {
    // A rarity that is absent on this level reads as 0, so a missing Rare or Epic fails.
    EXPECT_GT(boost[Rarity::Rare], boost[Rarity::Common]) << level;
    EXPECT_GT(boost[Rarity::Epic], boost[Rarity::Rare]) << level;
  }
}
