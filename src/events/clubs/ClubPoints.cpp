#include "events/clubs/ClubPoints.h"

#include "competition/clubs/ClubLevels.h"
#include "core/CasualGame.h"
#include "core/VexoMath.h"
#include "events/leagues/LeaguesController.h"

static constexpr const char *kItem = LeaguesController::LEAGUE_POINTS_ITEM, *kSource = "round";

namespace {

// What the version before had on its way; it kept one at a time.
struct OldParcel {
  std::string key, club;  // empty: there is none
  int points = 0;
  bool isCounted = false;  // for the club
  JSON_RECORD(OldParcel, key, club, points, isCounted)
};

}  // namespace

ClubPoints::ClubPoints(CasualGame& game)
    : m_game(game),
      m_points(
          {*game.m_inventory, kItem, "parcels"}, [this](auto& parcel, auto tell) { SendToClub(parcel, tell); },
          [this](auto& parcel, bool hasArrived) { OnGone(parcel, hasArrived); }),
      m_parts({*game.m_inventory, kItem, "parts"}, [this](auto& parcel, auto tell) { SendPart(parcel, tell); }) {}

bool ClubPoints::Parcel::Join(const Parcel& more) {
  if (more.club != club) return false;
  points = VexoMath::Sum(points, more.points);
  return true;
}

void ClubPoints::OnDataUpdated() {
  VexoController::OnDataUpdated();
  SendSoon();
}

void ClubPoints::Add(int points) {
  if (points <= 0 || !(m_game.GetClubID() || (WasInClub && WasInClub()))) return;
  if (m_game.m_leagues->GetCurrentLeague(EntityType::Club))
    m_game.m_inventory->Transaction(kItem, points, "clubs", kSource);
  m_game.m_inventory->Transaction(ClubXPItem, points, "clubs", kSource);
  SendSoon();
}

void ClubPoints::Update(float deltaTime) {
  VexoController::Update(deltaTime);
  if (m_isDue && m_game.m_inventory->IsReadyForUse()) Pack();
  m_points.Update(deltaTime);
  m_parts.Update(deltaTime);
}

// Under its key, since it may have arrived already.
void ClubPoints::TakeUpOldParcel() {
  const Inventory::KeptNotes<OldParcel> old{*m_game.m_inventory, kItem, "parcel"};
  const OldParcel parcel = old.Read();
  if (parcel.key.empty()) return;
  const Inventory::Outbox<Parcel>::Notes notes{*m_game.m_inventory, kItem, parcel.isCounted ? "parts" : "parcels"};
  auto parcels = notes.Read();
  parcels.push_back({parcel.key, parcel.club, parcel.points});
  notes.Write(parcels);
  old.Write({});
}

void ClubPoints::Pack() {
  m_isDue = false;
  TakeUpOldParcel();
  m_game.m_clubLevels->SubmitPendingClubXp({});
  const int points = m_game.m_inventory->QuantityOfItem(kItem);
  const auto club = m_game.m_leagues->GetEntityId(EntityType::Club);
  if (points <= 0 || !club) return;
  m_game.m_inventory->Transaction(kItem, -points, "clubs", "league_post");
  m_points.Add({.club = *club, .points = points});
}

void ClubPoints::SendToClub(const Parcel& parcel, const Tell& tell) {
  m_game.m_leagues->PostScoreFor(parcel.club, EntityType::Club, parcel.points, kSource, tell, parcel.id);
}

void ClubPoints::OnGone(const Parcel& parcel, bool hasArrived) {
  if (hasArrived) return m_parts.Add({.club = parcel.club, .points = parcel.points});
  // The player is no member there any more. His next club gets them.
  m_game.m_inventory->Transaction(kItem, parcel.points, "clubs", "league_post_refused");
  if (m_game.GetClubID() != parcel.club) SendSoon();  // where he still seems to be in, the next look tells
}

void ClubPoints::SendPart(const Parcel& parcel, const Tell& tell) {
  // Whoever has left the club stands on no board there.
  const auto club = m_game.GetClubID();
  if (club != parcel.club) return tell(club ? Delivery::Refused : Delivery::Unknown);
  m_game.m_leagues->PostScoreToInternalLeaderboard(
      EntityType::Club, parcel.points, kSource,
      [tell](bool success) { tell(success ? Delivery::Arrived : Delivery::Unknown); }, parcel.id);
}
