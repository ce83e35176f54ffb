/*
 * Answers questions about club levels from the level table, and carries earned experience from the
 * player's inventory to his club. The lookups scan all the records, so these may come in any
 * order. SubmitPendingClubXp takes the item out of the inventory and puts a parcel into the
 * outbox. Send passes a parcel on to its club and reports the outcome through tell, and OnGone
 * gives the experience back or logs its arrival.
 */
#include "competition/clubs/ClubLevels.h"

#include "competition/clubs/ClubsController.h"
#include "core/CasualGame.h"
#include "core/VexoMath.h"
#include "refdata/CasualDataStoreModel.h"

// Both callbacks hold this, so the object must stay in place as long as the outbox may call them.
ClubLevels::ClubLevels(CasualGame& game, CasualDataStoreController* dataStoreController)
    : DepotController(dataStoreController, kRecordName<RDClubLevel>),
      m_game(game),
      m_parcels(
          {*game.m_inventory, "sent_club_xp", "parcels"}, [this](auto& parcel, auto tell) { Send(parcel, tell); },
          [this](auto& parcel, bool hasArrived) { OnGone(parcel, hasArrived); }) {}

void ClubLevels::Update(float deltaTime) {
  DepotController::Update(deltaTime);
  m_parcels.Update(deltaTime);
}

std::vector<std::shared_ptr<const RDClubLevel>> ClubLevels::GetRecords() const {
  return Data().CasualClubLevels()->GetDocuments();
}

std::shared_ptr<const RDClubLevel> ClubLevels::GetDataForLevel(int level) const {
  for (auto& record : GetRecords())
    if (record->level == level) return record;
  return nullptr;
}

// With level 1 at 0, level 2 at 100 and level 3 at 300, an xp of 150 gives 2.
int ClubLevels::GetLevelForXP(int xp) const {
  int level = 0;
  for (auto& record : GetRecords())
    if (record->xpRequired <= xp) level = std::max(level, record->level);
  return level;
}

int ClubLevels::GetMaxLevel() const {
  int level = 0;
  for (auto& record : GetRecords()) level = std::max(level, record->level);
  return level;
}

int ClubLevels::GetCummulativeXPRequiredForLevel(int level) const {
  const auto record = GetDataForLevel(level);
  return record ? record->xpRequired : 0;
}

int ClubLevels::GetClubDailyBonusAmountForLevel(int level) const {
  const auto record = GetDataForLevel(level);
  return record ? record->clubDailyBonusAmount : 0;
}

// ---------- what members earn

bool ClubLevels::Parcel::Join(const Parcel& more) {
  // Parcels merge only for the same club. The sum keeps the id of this parcel, and that of the
  // other is dropped: 20 and 30 become one parcel of 50.
  if (more.club != club) return false;
  xp = VexoMath::Sum(xp, more.xp);
  return true;
}

void ClubLevels::SubmitPendingClubXp(std::function<void(bool)> onComplete) {
  const auto club = m_game.m_clubs->GetClub();
  // Without the table every club would seem to be at the top.
  const bool canSubmit = ClubLevelsEnabled() && club && !GetRecords().empty();
  const std::string item = GetClubXPItemReference();
  if (const int xp = canSubmit ? m_game.m_inventory->QuantityOfItem(item) : 0; xp > 0) {
    const bool isAtTop = club->IsMaxLevel();
    // The item goes before the parcel is added, so a second call can't hand over the same
    // experience again.
    m_game.m_inventory->Transaction(item, -xp, "clubs", isAtTop ? "club_max_level" : "club_xp_submit");
    if (!isAtTop) m_parcels.Add({.club = club->ClubID(), .xp = xp});
  }
  // Tells whether handing over was possible, not whether anything was sent or has arrived: with
  // nothing earned it is still true.
  if (onComplete) onComplete(canSubmit);
}

void ClubLevels::Send(const Parcel& parcel, const Inventory::Outbox<Parcel>::Tell& tell) {
  const auto club = std::make_shared<Club>(*m_game.m_clubs, ClubData{.id = parcel.club});  // he may have left it since
  const auto read = [tell](ClubResponseCode code) {
    tell(code == ClubResponseCode::OK        ? Delivery::Arrived
         : code == ClubResponseCode::Unknown ? Delivery::Unknown
                                             : Delivery::Refused);
  };
  // The parcel's id serves as the key, so a parcel that is sent again after an unknown outcome
  // counts once.
  club->IncreaseClubXp(parcel.xp, read, parcel.id);
}

// A refused parcel is refunded in full, whatever club the player is in by now. An arrived one is
// logged only while its club is still his.
void ClubLevels::OnGone(const Parcel& parcel, bool hasArrived) {
  if (!hasArrived)
    m_game.m_inventory->Transaction(GetClubXPItemReference(), parcel.xp, "clubs", "club_xp_refused");
  else if (const auto club = m_game.m_clubs->GetClub(); club && club->ClubID() == parcel.club)
    LogXPSubmitComplete(*club, parcel.xp);
}
