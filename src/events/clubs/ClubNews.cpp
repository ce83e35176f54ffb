/*
 * Compares the club that the service reports with the one in the notes, and keeps the difference
 * until the player has been told. A look first remembers the club, then asks for season results
 * and has ClubPoints send what waits, and last counts join requests or invitations. The Take
 * methods read a note and clear it in one go, whereas a season result stays until
 * ForgetSeasonResult.
 */
#include "events/clubs/ClubNews.h"

#include "competition/clubs/ClubsController.h"
#include "core/CasualGame.h"
#include "events/clubs/ClubPoints.h"
#include "events/leagues/LeaguesController.h"

ClubNews::ClubNews(CasualGame& game, ClubPoints& points, std::function<bool()> isBonusDue)
    : m_game(game),
      m_points(points),
      m_isBonusDue(std::move(isBonusDue)),
      m_notes{*game.m_inventory, "club_news", "notes"} {
  m_points.WasInClub = [this] { return !m_notes.Read().club.empty(); };
  m_game.m_leagues->OnSeasonOver = [this](const SeasonResult& result) {
    auto notes = m_notes.Read();
    // A result without prizes is kept only if no other waits; one with prizes replaces whatever is
    // there.
    if (result.prizes.empty() && !notes.results.empty()) return;
    notes.results = {result};  // of several he is told of the last one that pays
    m_notes.Write(notes);
  };
}

void ClubNews::Look(std::function<void(bool)> onClub) {
  m_game.m_clubs->CheckUserClub([this, onClub](ClubResponseCode code, const std::shared_ptr<Club>& club) {
    const bool isKnown = code == ClubResponseCode::OK;
    // Without an answer the notes stay as they are, since a failed query must not look like a lost
    // club. The season and the points are still attended to.
    if (isKnown) Remember(club);
    LookAtSeason();
    m_points.SendSoon();
    if (isKnown) LookWhoAsks(club);
    if (onClub) onClub(isKnown);
  });
}

void ClubNews::LookWhoAsks(const std::shared_ptr<Club>& club) {
  // Only the owner's look updates the join requests. Invitations are asked for without a club, the
  // one case in which HasNews reads them.
  if (club) return club->OwnerID() == m_game.GetUserID() ? club->UpdateJoinRequestCount() : void();
  m_game.m_clubs->QueryClubInvites([this](ClubResponseCode, const std::optional<ClubInvitesResponse>& reply) {
    if (reply) m_invitations = int(reply->invites.size());
  });
}

// From the first day in a club: only a season that was seen running is paid when it is over.
void ClubNews::LookAtSeason() {
  auto& leagues = *m_game.m_leagues;
  leagues.QueryResults(EntityType::Club, engine::Bind(this, [&leagues](bool) {
                         if (leagues.CheckForNewSeasonEndTime()) leagues.RefreshLeagueData(EntityType::Club);
                       }));
}

void ClubNews::OnLeft() { m_hasLeft = true; }

bool ClubNews::HasNews() const {
  const auto club = m_game.m_clubs->GetClub();
  if (!club) return m_invitations > 0;
  return club->GetPendingJoinRequestCount() > 0 || m_isBonusDue();
}

void ClubNews::Remember(const std::shared_ptr<Club>& club) {
  // Cleared by the first answered look, whatever it finds, so that leaving once doesn't excuse a
  // later loss.
  const bool hasLeft = std::exchange(m_hasLeft, false);
  auto notes = m_notes.Read();
  const std::string id = club ? club->ClubID() : "", name = club ? club->Name() : "";
  if (notes.club == id && notes.name == name) return;
  if (notes.club != id) {
    // Moving from club A to B without having left by himself notes A as lost and B as new. After
    // leaving, only B is noted. A changed name under the same id does neither.
    if (!hasLeft) notes.lost = notes.name;
    notes.isNew = club != nullptr;
  }
  notes.club = id;
  notes.name = name;
  m_notes.Write(notes);
}

std::string ClubNews::TakeLostClub() {
  auto notes = m_notes.Read();
  if (notes.lost.empty()) return "";
  const std::string name = std::exchange(notes.lost, "");
  m_notes.Write(notes);
  return name;
}

bool ClubNews::TakeNewClub() {
  auto notes = m_notes.Read();
  // Writes only if the flag was set, so asking again costs no write.
  if (!std::exchange(notes.isNew, false)) return false;
  m_notes.Write(notes);
  return true;
}

std::optional<SeasonResult> ClubNews::GetSeasonResult() const {
  if (!m_notes.IsSent()) return {};  // another of his devices may have told him
  const auto results = m_notes.Read().results;
  return results.empty() ? std::nullopt : std::optional(results.back());
}

// To be called once he has seen the result, or GetSeasonResult returns it again.
void ClubNews::ForgetSeasonResult() {
  auto notes = m_notes.Read();
  notes.results.clear();
  m_notes.Write(notes);
}
