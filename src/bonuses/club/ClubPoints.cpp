/*
 * Books the club points of a round and passes the league points on in parcels, one at a time. A
 * parcel is kept in the inventory until the league and then the internal leaderboard have taken
 * it, and its key stays the same through all attempts. Update drives this: m_isDue asks for a
 * look, m_isSending blocks a second one while an answer is awaited, and m_retryIn delays the next
 * after a failure.
 */
#include "bonuses/club/ClubPoints.h"

#include "competition/clubs/ClubLevels.h"
#include "core/CasualGame.h"
#include "engine/base/Guid.h"
#include "events/leagues/LeaguesController.h"

namespace {

constexpr const char *kItem = LeaguesController::LEAGUE_POINTS_ITEM, *kSource = "round";
constexpr float kRetry = 60;  // seconds

}  // namespace

ClubPoints::ClubPoints(CasualGame& game) : m_game(game), m_parcel{*game.m_inventory, kItem, "parcel"} {}

void ClubPoints::OnDataUpdated() {
  VexoController::OnDataUpdated();
  SendSoon();
}

void ClubPoints::Add(int points) {
  if (points <= 0 || !m_game.GetClubID()) return;
  // League points need a current club league; club XP is booked without one too.
  if (m_game.m_leagues->GetCurrentLeague(EntityType::Club))
    m_game.m_inventory->Transaction(kItem, points, "clubs", kSource);
  m_game.m_inventory->Transaction(ClubXPItem, points, "clubs", kSource);
  SendSoon();
}

void ClubPoints::Update(float deltaTime) {
  VexoController::Update(deltaTime);
  // Acts once, on the frame that crosses zero, since a countdown at or below zero is skipped
  // afterwards.
  if (m_retryIn > 0 && (m_retryIn -= deltaTime) <= 0) SendSoon();
  if (!m_isDue || m_isSending) return;
  auto& inventory = *m_game.m_inventory;
  if (!inventory.IsReadyForUse() || !inventory.HasServiceAnswered()) return;
  // A parcel left from before goes first; new points are packed only when there is none. With
  // nothing to pack, the pending club XP gets its turn.
  if (m_parcel.Read().key.empty() && !Pack()) {
    m_isDue = false;
    return m_game.m_clubLevels->SubmitPendingClubXp({});
  }
  // Until the parcel counts as sent, m_isDue stays set and the next frame looks again.
  if (m_parcel.IsSent()) Send(m_parcel.Read());
}

bool ClubPoints::Pack() {
  const int points = m_game.m_inventory->QuantityOfItem(kItem);
  const auto club = m_game.m_leagues->GetEntityId(EntityType::Club);
  if (points <= 0 || !club) return false;
  // With 30 points held, the parcel takes 30 and the item drops to 0. Points earned later wait for
  // the next parcel.
  m_parcel.Write({.key = engine::NewGuid(), .club = *club, .points = points});
  m_game.m_inventory->Transaction(kItem, -points, "clubs", "league_post");
  return true;
}

void ClubPoints::Send(const Parcel& parcel) {
  m_isSending = true;
  // The league already has this one, so only the internal leaderboard is left to do.
  if (parcel.isCounted) return OnCounted(parcel);
  m_game.m_leagues->PostScoreFor(parcel.club, EntityType::Club, parcel.points, kSource,
                                 engine::Bind(this,
                                              [this, parcel](LeagueServiceController::Posted posted) {
                                                if (m_parcel.Read().key != parcel.key)
                                                  return Finish(false);  // another player has signed in
                                                if (posted == LeagueServiceController::Posted::Yes)
                                                  return OnCounted(parcel);
                                                if (posted == LeagueServiceController::Posted::Refused)
                                                  return TakeBack(parcel);
                                                // Any other answer leaves the parcel as it is, to be
                                                // posted again under the same key.
                                                Finish(false);
                                              }),
                                 parcel.key);
}

void ClubPoints::OnCounted(Parcel parcel) {
  parcel.isCounted = true;
  // Stored before the second post: if that fails, the next attempt skips the league instead of
  // posting there twice.
  m_parcel.Write(parcel);
  const auto close = [this, parcel](bool success) {
    // The answer may come late, so only the parcel it belongs to is emptied.
    if (success && m_parcel.Read().key == parcel.key) m_parcel.Write({});
    Finish(success);
  };
  // Whoever has left the club stands on no board there.
  if (m_game.GetClubID() != parcel.club) return close(true);
  m_game.m_leagues->PostScoreToInternalLeaderboard(EntityType::Club, parcel.points, kSource, engine::Bind(this, close),
                                                   parcel.key);
}

// The player is no member there any more. His next club gets them.
void ClubPoints::TakeBack(const Parcel& parcel) {
  // With the parcel empty and the points back in the item, the next Pack gives them a new key and
  // the club of that time.
  m_parcel.Write({});
  m_game.m_inventory->Transaction(kItem, parcel.points, "clubs", "league_post_refused");
  Finish(m_game.GetClubID() != parcel.club);  // where he still seems to be in, the next look tells
}

void ClubPoints::Finish(bool success) {
  m_isSending = false;
  // After a success Update looks again at once and stops when Pack finds nothing; after a failure
  // it rests for kRetry seconds.
  m_isDue = success;  // there may be more
  m_retryIn = success ? 0 : kRetry;
}
