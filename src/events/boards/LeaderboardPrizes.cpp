#include "events/boards/LeaderboardPrizes.h"

#include "accounts/inbox/MessageData.h"
#include "accounts/inbox/PlatformInbox.h"
#include "analytics/CasualTallix.h"
#include "analytics/records/EventRecords.h"
#include "core/CasualGame.h"
#include "core/VexoTimer.h"
#include "events/boards/LeaderboardDefinition.h"
#include "refdata/rewards/RewardScaleSet.h"

static constexpr float kRetry = 10;  // seconds

// The service tells of a finished board once. So a prize that never left, because the game is offline, is sent again.
// After any other failure it isn't: it may have arrived, and nobody shall win twice.
static void Send(CasualGame& game, const InboxRewardMessageData& prize, const std::string& message) {
  game.m_platformInbox->PostMessage(
      {game.GetUserID()}, "Vexo", "Leaderboard Prize", message, engine::ToJson(prize), InboxRewardMessageData::dataType,
      engine::Bind(&game, [=, &game](PlatformInboxResponseCode, bool wasRefused) {
        if (wasRefused && !game.IsOnline())
          VexoTimer::SetTimeout(&game, kRetry, [=, &game] { Send(game, prize, message); });
      }));
}

void PayLeaderboardPrize(CasualGame& game, const LeaderboardDefinition& leaderboard, int rank,
                         const RewardScaleSet& prizes, const std::string& message) {
  const auto group = prizes.GetForBoundsValue(rank);
  if (!group) return;
  for (auto& reward : group->Settle().Rewards)
    if (const int quantity = reward.GetQuantity(); quantity > 0)
      Send(game, {.qty = quantity, .item = reward.ItemName, .src = leaderboard.Name()}, message);
  game.m_tallixController->LogGenericEvent("leaderboard", "prize", LMLogLeaderboardPrize(rank, leaderboard.Name()));
}
