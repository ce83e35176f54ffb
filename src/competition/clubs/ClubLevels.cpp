#include "competition/clubs/ClubLevels.h"

#include "competition/clubs/ClubsController.h"
#include "core/CasualGame.h"
#include "economy/inventory/InventoryController.h"
#include "refdata/CasualDataStoreModel.h"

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
  m_isSubmitting = true;
  club->IncreaseClubXp(xp, engine::Bind(this, [=, this](ClubResponseCode code) {
                         m_isSubmitting = false;
                         if (code == ClubResponseCode::OK) {
                           m_game.m_inventory->Transaction(item, -xp, "clubs", "club_xp_submit");
                           LogXPSubmitComplete(*club, xp);
                         }
                         tell(code == ClubResponseCode::OK);
                       }));
}
