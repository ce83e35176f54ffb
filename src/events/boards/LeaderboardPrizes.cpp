/*
 * Turns what a rank has won into letters for the player's inbox. Both payers settle a reward
 * group, skip rewards without a quantity and hand each other one to SendPrize as a letter of its
 * own. PayLeaderboardPrize takes its words from the caller, while PayEventPrize has PrizeText
 * build them for each reward.
 */
#include "events/boards/LeaderboardPrizes.h"

#include "analytics/CasualTallix.h"
#include "analytics/records/EventRecords.h"
#include "core/CasualGame.h"
#include "economy/inventory/InventoryController.h"
#include "economy/items/ItemController.h"
#include "engine/base/Text.h"
#include "events/boards/LeaderboardController.h"
#include "refdata/rewards/RewardScaleSet.h"

LeaderboardPrize::Words PrizeText(CasualGame& game, const std::string& sentence, const InboxRewardMessageData& prize) {
  return {sentence, {engine::GroupThousands(prize.qty), game.m_items->Get(prize.item)->GetName(prize.qty)}};
}

void PayLeaderboardPrize(CasualGame& game, const LeaderboardDefinition& leaderboard, int rank,
                         const RewardScaleSet& prizes, const LeaderboardPrize::Words& message) {
  const auto group = prizes.GetForBoundsValue(rank);
  // A rank outside the bounds gets no letter and no log entry.
  if (!group) return;
  for (auto& reward : group->Settle().Rewards)
    if (const int quantity = reward.GetQuantity(); quantity > 0)
      game.m_leaderboardController->SendPrize(
          {{"Vexo"}, {"Leaderboard Prize"}, message, {quantity, reward.ItemName, leaderboard.Name()}, false, rank});
  // Logged once for the rank, however many letters went out, even if none did.
  game.m_tallixController->LogGenericEvent("leaderboard", "prize", LMLogLeaderboardPrize(rank, leaderboard.Name()));
}

void PayEventPrize(CasualGame& game, const LeaderboardDefinition& leaderboard, const RewardGroup& prize,
                   const std::string& eventName, const std::string& subject) {
  for (auto& reward : prize.Settle().Rewards) {
    // Read once, so that the sentence and the prize agree on the quantity.
    const InboxRewardMessageData won{.qty = reward.GetQuantity(), .item = reward.ItemName, .src = leaderboard.Name()};
    if (won.qty > 0)
      game.m_leaderboardController->SendPrize({{eventName}, {subject}, PrizeText(game, "{0} {1}!", won), won, true});
  }
}
