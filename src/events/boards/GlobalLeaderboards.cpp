/*
 * Posts the coins won in a finished round to the daily and the weekly board, and pays prizes for
 * them once they are over. The constructor signs up for both: signals of finished rounds and
 * results of boards. SignalBroadcasted hands its posts back as operations and doesn't send them
 * itself. Results come later through the listener, which finds the prizes by the reference inside
 * the board's name.
 */
#include "events/boards/GlobalLeaderboards.h"

#include "core/CasualGame.h"
#include "economy/items/RewardTables.h"
#include "economy/signals/GameFinishedSignal.h"
#include "events/boards/LeaderboardPrizes.h"
#include "events/schedules/EventSchedules.h"
#include "refdata/Features.h"

GlobalLeaderboards::GlobalLeaderboards(CasualGame& game, LMDataStoreController* dataStoreController)
    : LMDepotController(dataStoreController), m_game(game) {
  game.m_signalsAndStorageController->RegisterListener(this);
  game.m_leaderboardController->RegisterListener(
      engine::Bind(this, [this](const LeaderboardDefinition& leaderboard, int rank, const std::string&) {
        // Listeners hear of boards from other sources, too; without this check they could be paid
        // here as well.
        if (leaderboard.Source() != Source) return;
        if (const auto board = Get(leaderboard.ParentReference()); board && board->m_rewards)
          PayLeaderboardPrize(m_game, leaderboard, rank, *board->m_rewards, {"Global Leaderboard prize!"});
      }));
}

std::optional<PrizedLeaderboard> GlobalLeaderboards::Get(const std::string& reference) const {
  const auto record = Data().GlobalLeaderboards_2_2->Get(reference);
  if (!record) return {};
  const auto schedule = m_game.m_schedules->Get(record->repeatingSchedule);
  // The schedule's word becomes the middle part of the board's name, between the reference and the
  // start of the period.
  return PrizedLeaderboard{{reference, LeaderboardDefinition::RepeatingScheduleName(*schedule), Source, schedule.get()},
                           m_game.m_rewardScaleSets->Get(record->rewards)};
}

std::vector<PrizedLeaderboard> GlobalLeaderboards::GetAll() const {
  std::vector<PrizedLeaderboard> boards;
  for (const char* reference : {Daily, Weekly})
    if (auto board = Get(reference)) boards.push_back(*std::move(board));
  return boards;
}

bool GlobalLeaderboards::CanPostToGlobalLeaderboards() const {
  return m_game.m_features->GetValue("global_leaderboards") && m_game.IsFacebookConnected();
}

std::vector<BatchableOperation> GlobalLeaderboards::SignalBroadcasted(const Signal& signal) {
  const auto* round = dynamic_cast<const GameFinishedSignal*>(&signal);
  if (!round || round->m_coinsEarned <= 0 || !CanPostToGlobalLeaderboards()) return {};
  return PostCoinsTo(GetAll(), m_game, round->m_coinsEarned);
}

std::vector<BatchableOperation> PostCoinsTo(const std::vector<PrizedLeaderboard>& leaderboards, CasualGame& game,
                                            int coins) {
  std::vector<BatchableOperation> posts;
  // The full amount goes to each board: 500 coins and two boards make two posts of 500. The
  // definition is copied, since the list may be a temporary, as in SignalBroadcasted.
  for (auto& board : leaderboards)
    posts.push_back(LeaderboardBatchableOperation{game.GetUserID(), game.GetScoreboardUserData(), coins,
                                                  std::make_shared<LeaderboardDefinition>(board.m_leaderboard)});
  return posts;
}
