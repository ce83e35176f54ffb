/*
 * Checks how VIP points, a table of tiers and a boost decide a player's tier, which event supplies
 * the boost, and how the points in a prize add up. The tests put documents into the store of an
 * EconomyGame and read the result through the controllers. TierOf builds its own VIPController
 * with a fixed boost, so the tier test doesn't depend on any event.
 */
#include <gtest/gtest.h>

#include "events/live/VIPTierBoostEvents.h"
#include "events/schedules/EventSchedules.h"
#include "kit/EconomyGame.h"

namespace {

// The number of the tier that a player with these points has; 0 for none.
int TierOf(EconomyGame& game, int points, int boost, bool next = false) {
  // Gives only the difference, so a call can also lower the balance: after 10000 points, asking
  // for 50 gives -9950.
  game.Give("vip_points", points - game.Owned("vip_points"));
  VIPController vip(&game.features, &game.inventory, &game.vipTiers, [&] { return boost; });
  auto tier = next ? vip.GetNextVIPTier(true) : vip.GetCurrentVIPTier(true);
  return tier ? tier->Tier : 0;
}

void SetTiers(EconomyGame& game, std::vector<std::pair<int, int>> numbersAndPoints) {
  std::vector<RDVIPTier> tiers;
  for (auto [number, points] : numbersAndPoints) {
    tiers.emplace_back().reference = std::to_string(number);
    tiers.back().Tier = number;
    tiers.back().RequiredVIPPoints = points;
  }
  game.store.Data().VIPTiers_2_1->SetDocuments(std::move(tiers));
}

TEST(VIPController, TheTierFollowsFromPointsAndBoost) {
  EconomyGame game;
  SetTiers(game, {{3, 500}, {1, 0}, {2, 100}});
  EXPECT_EQ(TierOf(game, 50, 0), 1);
  EXPECT_EQ(TierOf(game, 100, 0), 2);
  EXPECT_EQ(TierOf(game, 10000, 0), 3);
  EXPECT_EQ(TierOf(game, 50, 1), 2);
  // Tier 3 plus this boost would overflow an int; the result must stay at the highest tier.
  EXPECT_EQ(TierOf(game, 500, 2'147'483'647), 3);
  EXPECT_EQ(TierOf(game, 100, 0, true), 3);
  EXPECT_EQ(TierOf(game, 500, 0, true), 0);
  EXPECT_EQ(game.vipTiers.GetAllVIPTiers()[2]->Tier, 3);

  // With 50 points no tier is reached yet, so the boost counts up from 0 and gives tier 1.
  SetTiers(game, {{1, 100}, {2, 500}});
  EXPECT_EQ(TierOf(game, 50, 1), 1);

  // Tiers are found by number, not by place: after 2 comes 3, which is absent, so there is no next
  // or boosted tier although 4 exists.
  SetTiers(game, {{1, 0}, {2, 100}, {4, 200}});
  EXPECT_EQ(TierOf(game, 100, 0, true), 0);
  EXPECT_EQ(TierOf(game, 100, 1), 0);

  SetTiers(game, {});
  EXPECT_EQ(TierOf(game, 100, 1), 0);
}

TEST(VIPTierBoostEvents, TheLargestBoostCounts) {
  EconomyGame game;
  // Each event runs now, and ends so many minutes from now.
  auto active = [&](std::vector<std::pair<int, int>> boostsAndMinutes) {
    std::vector<RDEventSchedule> slots;
    std::vector<RDVIPTierBoostEvent> events;
    for (auto [boost, minutes] : boostsAndMinutes) {
      // The right side is evaluated first, so the size is still the old one and the references
      // count from 0.
      slots.emplace_back().reference = events.emplace_back().reference = std::to_string(slots.size());
      events.back().schedule = events.back().reference;
      events.back().vipTierBoost = boost;
      const auto now = game->GetCurrentTime();
      slots.back().timeSlots = {{now - engine::TimeSpan::Hours(1), now + engine::TimeSpan::Seconds(60 * minutes)}};
    }
    game.store.Data().Schedules_2_1->SetDocuments(slots);
    game.store.Data().VIPTierBoostEvents_2_4->SetDocuments(events);
    game->m_schedules->OnDataUpdated();
    auto boost = VIPTierBoostEvents(*game.game, &game.store).GetActiveVIPTierBoost();
    return boost ? boost->m_reference : "none";
  };
  EXPECT_EQ(active({{1, 10}, {3, 10}, {2, 10}}), "1");
  // Among equal boosts the one that ends last wins, here the 30 minutes at index 1.
  EXPECT_EQ(active({{2, 10}, {2, 30}, {2, 20}}), "1");
  EXPECT_EQ(active({{1, 10}, {3, -10}}), "0");
  EXPECT_EQ(active({{-1, 10}}), "none");
}

TEST(VIPController, IsSwitchedByItsFeature) {
  EconomyGame game;
  game.Give("vip_points", 10000);
  EXPECT_EQ(game.vip.GetVIPPoints(), 10000);
  game.store.Data().Features_2_1->SetDocuments({RDFeature()});
  game.features.OnDataUpdated();
  EXPECT_EQ(game.vip.GetVIPPoints(), 0);
  EXPECT_EQ(game.vip.GetCurrentVIPTier(true), nullptr);
}

TEST(VIPController, CountsThePointsOfAPrize) {
  EconomyGame game;
  RewardGroup prize;
  prize.AddReward("coins", 5);
  prize.AddReward("vip_points", 2'000'000'000);
  EXPECT_EQ(game.vip.GetVipPointsInRewards(prize), 2'000'000'000);
  // The sum would be 4,000,000,000, more than an int holds, so it stops at the largest int.
  prize.AddReward("vip_points", 2'000'000'000);
  EXPECT_EQ(game.vip.GetVipPointsInRewards(prize), 2'147'483'647);
}

}  // namespace
