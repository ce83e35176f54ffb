#include "competition/clubs/ClubLevels.h"

#include "competition/clubs/ClubsController.h"
#include "core/CasualGame.h"
#include "economy/inventory/KeptNotes.h"
#include "engine/base/Guid.h"
#include "refdata/CasualDataStoreModel.h"

namespace {

// What was sent and not answered yet. It goes again as it was: the club may have it already.
struct Parcel {
  std::string key, club;  // empty: there is none
  int xp = 0;
  JSON_RECORD(Parcel, key, club, xp)
};

}  // namespace

std::vector<std::shared_ptr<const RDClubLevel>> ClubLevels::GetRecords() const {
  return Data().CasualClubLevels()->GetDocuments();
}

std::shared_ptr<const RDClubLevel> ClubLevels::GetDataForLevel(int level) const {
  for (auto& record : GetRecords())
    if (record->level == level) return record;
  return nullptr;
}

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

void ClubLevels::SubmitPendingClubXp(std::function<void(bool)> onComplete) {
  auto tell = [onComplete = std::move(onComplete)](bool success) {
    if (onComplete) onComplete(success);
  };
  const auto club = m_game.m_clubs->GetClub();
  // Without the table every club would seem to be at the top. And what is on its way must not go twice.
  if (!ClubLevelsEnabled() || !club || GetRecords().empty() || m_isSubmitting) return tell(false);
  const std::string item = GetClubXPItemReference();
  const int xp = m_game.m_inventory->QuantityOfItem(item);
  if (club->IsMaxLevel()) {
    m_game.m_inventory->Transaction(item, -xp, "clubs", "club_max_level");
    return tell(true);
  }
  if (xp <= 0) return tell(true);
  const auto notes = [this, item] { return Inventory::KeptNotes<Parcel>{*m_game.m_inventory, item.c_str(), "parcel"}; };
  Parcel parcel = notes().Read();
  if (parcel.key.empty() || parcel.club != club->ClubID()) {
    parcel = {engine::NewGuid(), club->ClubID(), xp};
    notes().Write(parcel);
  }
  m_isSubmitting = true;
  const auto onReply = [=, this](ClubResponseCode code) {
    m_isSubmitting = false;
    if (code != ClubResponseCode::Unknown) notes().Write({});
    if (code == ClubResponseCode::OK) {
      m_game.m_inventory->Transaction(item, -parcel.xp, "clubs", "club_xp_submit");
      LogXPSubmitComplete(*club, parcel.xp);
    }
    tell(code == ClubResponseCode::OK);
  };
  club->IncreaseClubXp(parcel.xp, engine::Bind(this, onReply), parcel.key);
}
