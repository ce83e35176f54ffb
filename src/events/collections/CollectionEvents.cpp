/*
 * Turns redeemed points into posts on the leaderboards, and final ranks into prizes.
 * SignalBroadcasted answers the signal that AddItems sends and posts the added amount for the
 * player and, if he has one, his club. When a board reports a rank, the listener from the
 * constructor chooses by the board's source which of the two paying methods runs. Both directions
 * share a note in the inventory: posting records the club that the player collected for, and
 * paying a club's prize compares the reporting board with it.
 */
#include "events/collections/CollectionEvents.h"

#include <algorithm>

#include "competition/clubs/ClubsController.h"
#include "core/CasualGame.h"
#include "economy/inventory/KeptNotes.h"
#include "economy/items/RewardTables.h"
#include "engine/base/Log.h"
#include "events/boards/LeaderboardController.h"
#include "events/boards/LeaderboardPrizes.h"
#include "events/schedules/EventSchedules.h"

namespace {

// The club for which the player has redeemed last in an event. Only that one's prize is his: clubs are quickly entered,
// and as quickly left for the next one.
struct PlayedFor {
  std::string event, club;  // the event is known by its board of clubs
  JSON_RECORD(PlayedFor, event, club)
};
Inventory::KeptNotes<std::vector<PlayedFor>> GetPlayed(const CasualGame& game) {
  return {*game.m_inventory, "collection_clubs", "played_for"};
}

// The list stays in the order in which clubs were noted, oldest first. An event that gets another
// club loses its old entry before the size is checked, so that it pushes out no other event. With
// 8 events kept, a ninth drops the front one, which PayClubPrize then treats as an event without a
// note.
void NotePlayed(const CasualGame& game, const std::string& event, const std::string& club) {
  constexpr std::size_t kRemembered = 8;
  auto played = GetPlayed(game).Read();
  const auto known = std::ranges::find(played, event, &PlayedFor::event);
  // The same club again needs no write to the inventory.
  if (known != played.end() && known->club == club) return;
  if (known != played.end()) played.erase(known);
  if (played.size() >= kRemembered) played.erase(played.begin());
  played.push_back({event, club});
  GetPlayed(game).Write(played);
}

}  // namespace

CollectionEvents::CollectionEvents(CasualGame& game, CasualDataStoreController* dataStoreController)
    : EventDepotController(game, dataStoreController) {
  game.m_signalsAndStorageController->RegisterListener(this);
  game.m_leaderboardController->RegisterListener(
      engine::Bind(this, [this](const LeaderboardDefinition& leaderboard, int rank, const std::string&) {
        if (leaderboard.Source() == CollectionEvent::COLLECTION_EVENT_USER_LEADERBOARD_SOURCE)
          PayUserPrize(leaderboard, rank);
        if (leaderboard.Source() == CollectionEvent::COLLECTION_EVENT_CLUB_USER_LEADERBOARD_SOURCE)
          PayClubPrize(leaderboard, rank);
      }));
}

std::shared_ptr<CollectionEvent> CollectionEvents::Get(const std::string& reference) {
  auto event = EventDepotController::Get(reference);
  if (event) event->ReopenWindow();
  return event;
}

std::shared_ptr<CollectionEvent> CollectionEvents::Create(const std::string& reference) {
  const auto record = GetDepot()->Get(reference);
  const auto dataSet = record ? Data().CollectionEventDataSets()->Get(record->eventDataSet) : nullptr;
  if (!dataSet) return nullptr;
  // The constructor of CollectionEvent relies on these records, so a missing art set or
  // distributor ends here with a warning. A missing record or data set has already ended in
  // nullptr without one.
  if (Data().CollectionEventArtSets()->Get(record->eventArtSet) &&
      m_game.m_rewardDistributors->Get(dataSet->rewardDistributor))
    return EventDepotController::Create(reference);
  engine::LogWarning("Trying to create event {} with null parameters!", reference);
  return nullptr;
}

std::shared_ptr<CollectionEvent> CollectionEvents::GetUnclaimedCollectionEvent() {
  for (auto& event : GetActiveEvents())
    if (event->HasUnclaimedPrizes()) return event;
  return nullptr;
}

void CollectionEvents::DownloadAssetBundles() {
  for (auto& event : GetEvents())
    if (event->GetIteration() >= 0) event->DownloadAssetBundles();
}

std::vector<BatchableOperation> CollectionEvents::SignalBroadcasted(const Signal& signal) {
  const auto* added = dynamic_cast<const AddedToCollectionSignal*>(&signal);
  const auto event = added ? Get(added->m_collectionAddedTo) : nullptr;
  if (!event || event->GetIteration() < 0) return {};  // without a network they count, too, and are sent later
  if (!m_game.m_leaderboardController->CanPostToLeaderboards()) return {};
  std::vector<BatchableOperation> posts;
  // Answers whether the post was made, which decides below whether the club is noted.
  auto post = [&](const std::string& who, const std::string& data, const LeaderboardDefinition& leaderboard) {
    if (leaderboard.GetScoreboard().endTime <= m_game.GetTime()) return false;  // a ticket lets him go on alone
    // The operation gets its own copy, since the definition passed in may belong to a temporary
    // that is gone when the statement ends.
    posts.push_back(LeaderboardBatchableOperation{who, data, added->m_amountAdded,
                                                  std::make_shared<LeaderboardDefinition>(leaderboard)});
    return true;
  };
  const std::string player = m_game.GetUserID(), data = m_game.GetScoreboardUserData();
  if (event->HasUserLeaderboard()) post(player, data, event->GetUserLeaderboard().m_leaderboard);
  if (const auto club = m_game.GetClubID(); club && event->HasClubLeaderboards()) {
    post(player, data, event->GetMemberLeaderboard(*club));
    const LeaderboardDefinition clubs = event->GetClubLeaderboard().m_leaderboard;
    // Points redeemed after the board of clubs has closed leave the note alone, so its club stays
    // the one collected for before the end.
    if (post(*club, m_game.m_clubs->GetScoreboardClubData(), clubs)) NotePlayed(m_game, clubs.Name(), *club);
  }
  return posts;
}

// ---------- prizes of boards that are over

void CollectionEvents::PayUserPrize(const LeaderboardDefinition& leaderboard, int rank) {
  const auto event = Get(leaderboard.ParentReference());
  const auto prizes = event && event->HasUserLeaderboard() ? event->GetUserLeaderboard().m_rewards : std::nullopt;
  if (const auto prize = prizes ? prizes->GetForBoundsValue(rank) : std::nullopt)
    PayEventPrize(m_game, leaderboard, *prize, event->m_art->displayName,
                  "You Won a Prize From a Collection Event Leaderboard!");
}

// The club's rank says what it has won, and the player's rank in it what he gets of that. The club is the one that he
// played for last, wherever he may be now.
void CollectionEvents::PayClubPrize(const LeaderboardDefinition& leaderboard, int rank) {
  const auto event = Get(leaderboard.ParentReference());
  if (!event || !event->HasClubLeaderboards()) return;
  const float share = event->GetClubShare(rank);
  const auto prizes = event->GetClubLeaderboard().m_rewards;
  if (share <= 0 || !prizes) return;
  // The member board's key is its club's ID. The name of the board of clubs must be the one that
  // NotePlayed got, or the note isn't found.
  const auto clubs = leaderboard.Beside("club", CollectionEvent::COLLECTION_EVENT_CLUB_LEADERBOARD_SOURCE);
  const auto played = GetPlayed(m_game).Read();
  const auto last = std::ranges::find(played, clubs.Name(), &PlayedFor::event);
  // Without a note the prize is paid; a note of another club stops it.
  if (last != played.end() && last->club != leaderboard.Key()) return;
  // The prize depends on the club's rank, which has to be asked for first. The callback holds
  // copies of the event, prizes and share, so it doesn't need this method's locals. With a share
  // of 0.5 the club's prize is cloned at half scale.
  m_game.m_leaderboardController->FindRank(
      leaderboard, rank, clubs, leaderboard.Key(), engine::Bind(this, [=, this](int clubRank) {
        if (const auto prize = prizes->GetForBoundsValue(clubRank))
          PayEventPrize(m_game, leaderboard, prize->CreateScaledClone(share), event->m_art->displayName,
                        "You Won a Prize From a Club Collection Event Leaderboard!");
      }));
}
