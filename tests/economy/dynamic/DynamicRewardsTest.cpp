/*
 * Checks how a dynamic reward group fills a prize from items that each have a value and a
 * desirability. SetItems and SetGroup write the documents, and Prize draws for a key and an expiry
 * and writes the result as text. A drawn prize is recorded in the inventory, so the same offer
 * gets the same prize again, and reservable items in it are withheld from other offers until the
 * record is cleared. The tests cover amounts, preferences, reservations, the number of open offers
 * and the kinds of randomization.
 */
#include <gtest/gtest.h>

#include "economy/dynamic/DynamicRewardGroups.h"
#include "economy/levels/ExpUtils.h"
#include "kit/EconomyGame.h"
#include "kit/Named.h"

namespace {

// An hour ahead, so a Step of 3601 seconds goes past it.
constexpr int kLater = RealGame::kServerTime + 3600;

class DynamicRewardsTest : public testing::Test {
 protected:
  DynamicRewardsTest() { game->m_dynamicRewardData = &data; }

  // Each with a value of its own; the second half of the name says what it is like.
  void SetItems(std::vector<std::pair<std::string, RDDynamicRewardData>> items) {
    std::vector<RDItem> views;
    std::vector<RDDynamicRewardData> rewards;
    for (auto& [name, reward] : items) {
      auto& view = views.emplace_back();
      view.reference = reward.reference = name;
      view.dynamicRewardData = name;
      // The beginning of the name decides whether an item may come in larger amounts; the others
      // come once in a prize.
      view.isScalable = name.starts_with("many_");
      // The depot is what a group's preferred kinds are compared with.
      view.depot = name.ends_with("_ticket") ? "Tickets" : "";
      rewards.push_back(reward);
    }
    // An item and its reward data are separate documents, joined by the name that both carry.
    game.store.Data().Items_2_4->SetDocuments(std::move(views));
    game.store.Data().DynamicRewardData_2_4->SetDocuments(std::move(rewards));
  }
  static RDDynamicRewardData Worth(float value, float desirability = 1, bool isReservable = false) {
    RDDynamicRewardData reward;
    reward.value = value;
    reward.desirability = desirability;
    reward.dropWeight = 1;
    reward.isReservable = isReservable;
    return reward;
  }
  void SetGroup(float value, int items, std::vector<std::string> preferred = {}) {
    RDDynamicRewardGroup group;
    group.reference = "group";
    group.totalValue = value;
    group.numItems = items;
    group.preferredItemTypes = std::move(preferred);
    game.store.Data().DynamicRewardGroups_2_4->SetDocuments({group});
  }
  // "many_pearls 4, one_crown 1"
  std::string Prize(const std::string& key = "offer", int expiry = kLater) {
    auto prize = groups.Get("group")->GetRewardGroup(key, expiry);
    if (!prize) return "none";
    std::string text;
    for (auto& reward : prize->Rewards)
      text += fmt::format("{}{} {}", text.empty() ? "" : ", ", reward.ItemName, reward.QuantityMin);
    return text;
  }

  // Stands first because the members below are built from it, in this order.
  EconomyGame game;
  ItemProfiler itemProfiler{*game.game};
  DynamicRewardData data{&game.store, &itemProfiler};
  DynamicRewardGroups groups{*game.game, &game.store};
};

TEST_F(DynamicRewardsTest, SpendsItsValueOnWhatIsWantedMost) {
  SetItems(
      {{"many_pearls", Worth(150, 1)}, {"one_crown", Worth(300, 2)}, {"free", Worth(0, 9)}, {"huge", Worth(2000, 5)}});
  SetGroup(1000, 3);
  // The crown is wanted more and takes 300 of the 1000. The 700 left pay for 4 pearls at 150, not
  // for a fifth. "free" and "huge" are wanted more than either, but one has no value and the other
  // costs more than the whole prize.
  EXPECT_EQ(Prize(), "one_crown 1, many_pearls 4");
  ASSERT_EQ(game->events.size(), 1u);
  EXPECT_TRUE(
      game->events[0].starts_with("dynamic_reward_group new_reward_group "
                                  R"({"dynamic_reward_group_reference":"group","target_total_value":1000.0,)"))
      << game->events[0];
  // The event has five places whatever the group's size; those not used hold an empty name and 0.
  EXPECT_TRUE(
      game->events[0].ends_with(R"("item_1":"one_crown","item_2":"many_pearls","item_3":"","item_4":"","item_5":"",)"
                                R"("amount_1":1,"amount_2":4,"amount_3":0,"amount_4":0,"amount_5":0})"))
      << game->events[0];
}

TEST_F(DynamicRewardsTest, DrawsAmountsThatLookLikeAPrize) {
  auto coins = Worth(0.000025f);
  coins.leastQuantity = 20'000;
  coins.quantityStep = 1000;
  SetItems({{"many_coins", coins}});
  // At 0.000025 a coin, 2.5 buys 100,000. 0.52 buys 20,800, rounded down to a step of 1000; 0.49
  // buys 19,600, less than the least quantity, so there is no prize.
  for (auto& [value, prize] : {std::pair(2.5f, "many_coins 100000"), {0.52f, "many_coins 20000"}, {0.49f, "none"}}) {
    SetGroup(value, 1);
    // Made after SetGroup, so that no group with the previous value is in use.
    DynamicRewardGroups fresh(*game.game, &game.store);
    const auto drawn = fresh.Get("group")->GetRewardGroup(prize, kLater);
    EXPECT_EQ(drawn ? "many_coins " + std::to_string(drawn->Rewards.at(0).QuantityMin) : "none", prize);
  }

  coins.scaleSetReference = "by_level";
  SetItems({{"many_more_coins", coins}});
  game.store.Data().ScaleSets_2_1->SetDocuments({Named<RDScaleSet>("by_level", [](auto& scales) {
    scales.scaleSetEntries = {{1, 20, 1}, {21, 126, 3}};
  })});
  // Level 21 is the first with a scale of 3, which turns the 100,000 coins from above into
  // 300,000.
  game.Give("xp", int(ExpUtils::TotalExpForLevel(21)));
  SetGroup(2.5f, 1);
  const auto later = DynamicRewardGroups(*game.game, &game.store).Get("group")->GetRewardGroup("later", kLater);
  EXPECT_EQ(later->Rewards.at(0).QuantityMin, 300'000);
}

TEST_F(DynamicRewardsTest, TakesPreferredKindsFirst) {
  SetItems({{"one_crown", Worth(300, 2)}, {"a_ticket", Worth(100, 1)}});
  SetGroup(1000, 5, {"Tickets"});
  // The ticket comes first although the crown is wanted more. Neither can be repeated, so the
  // prize ends with two items of five and 400 of 1000 spent.
  EXPECT_EQ(Prize(), "a_ticket 1, one_crown 1");
}

TEST_F(DynamicRewardsTest, KeepsWhatItPromisedUntilTheOfferEnds) {
  std::vector<std::pair<std::string, RDDynamicRewardData>> items;
  for (int i = 0; i < 30; ++i) items.emplace_back("item" + std::to_string(i), Worth(10, 1, true));
  SetItems(items);
  SetGroup(1000, 10);
  const auto first = Prize("first"), second = Prize("second");
  // Asking again for an open offer draws nothing new, so the events stay at two.
  EXPECT_EQ(Prize("first"), first);
  EXPECT_EQ(game->events.size(), 2u);
  const auto promised = game.inventory.GetItem<DynamicRewardRecordHolder>("dynamic_reward_records");
  EXPECT_EQ(promised->GetReservedItems(RealGame::kServerTime).size(), 20u);  // nothing is promised twice
  // Takes the last 10 of the 30 items, which leaves none for a fourth offer until one is cleared.
  Prize("third");
  EXPECT_EQ(Prize("fourth"), "none");
  groups.ClearRecord("second", kLater);
  EXPECT_NE(Prize("fourth"), "none");

  // An offer needs a key, and an end that hasn't passed; the open record of "first" doesn't help
  // with an earlier end.
  EXPECT_EQ(Prize("", kLater), "none");
  EXPECT_EQ(Prize("first", RealGame::kServerTime - 1), "none");
}

TEST_F(DynamicRewardsTest, PromisesAHundredOffersAtATime) {
  SetItems({{"one_crown", Worth(300)}});
  SetGroup(1000, 1);
  // The crown isn't reservable, so it can be in every prize, and only the number of records sets a
  // limit. Each offer ends a second after the one before.
  for (int i = 0; i < 100; ++i) EXPECT_EQ(Prize(std::to_string(i), kLater + i), "one_crown 1");
  EXPECT_EQ(Prize("one more"), "none");
  // A full list still answers for the offers that are in it.
  EXPECT_EQ(Prize("99", kLater + 99), "one_crown 1");
  // The first offer has ended by now, which makes room for a new one.
  game.Step(3601);
  EXPECT_EQ(Prize("one more", kLater + 100), "one_crown 1");
}

TEST_F(DynamicRewardsTest, GenerousDrawsKeepToWhatThePlayerQualifiesFor) {
  auto wanted = Worth(100, 1), other = Worth(100, 5);
  wanted.itemQualifiers.emplace_back().comparisonData = ItemQualifier::SoftCurrency;
  wanted.itemQualifiers[0].comparisonFunction = QualifierComparison::Equal;  // to 0 coins
  SetItems({{"wanted", wanted}, {"other", other}});
  RDGameSetting generous, greedy;
  generous.reference = "generous_dynamic_reward_probability";
  greedy.reference = "greedy_dynamic_reward_probability";
  // A chance above 1 leaves nothing to luck, so the generous and the greedy type each show their
  // own way of choosing.
  generous.value = greedy.value = "1.1";
  game.store.Data().GameSettings_2_1->SetDocuments({generous, greedy});

  using Type = RDDynamicRewardGroup::RandomizationType;
  // Only one item fits. "other" is wanted more, and "wanted" can win only by its qualifier, which
  // a player without coins meets.
  for (auto [type, item] : {std::pair{Type::Any, "other 1"}, {Type::Generous, "wanted 1"}, {Type::Greedy, "other 1"}}) {
    RDDynamicRewardGroup record;
    record.reference = "group";
    record.totalValue = 100;
    record.numItems = 1;
    record.randomizationType = type;
    // The first and the last case share the key "other 1"; adding the type gives their offers
    // different ends.
    const auto prize = DynamicRewardGroup(*game.game, std::make_shared<RDDynamicRewardGroup>(record))
                           .GetRewardGroup(item, kLater + int(type));
    EXPECT_EQ(prize->Rewards.at(0).ItemName + " 1", item);
  }
}

}  // namespace
