#include "economy/wallet/UserController.h"

#include "core/CasualGame.h"
#include "economy/daubers/Daubers.h"
#include "economy/inventory/InventoryController.h"
#include "economy/levels/ExpUtils.h"
#include "economy/wallet/PlayerItems.h"
#include "engine/base/Log.h"
#include "refdata/rewards/Currencies.h"

std::string UserController::UserID() const { return m_game->GetUserID(); }
int UserController::Coins() const { return QuantityOf(m_game->SoftCurrencyName()); }
int UserController::Gems() const { return QuantityOf(m_game->HardCurrencyName()); }
int UserController::Xp() const { return QuantityOf(kExperience); }

int UserController::QuantityOf(const std::string& item) const {
  return m_game->m_inventory ? m_game->m_inventory->QuantityOfItem(item) : 0;
}

int UserController::GetUserLevel() const {
  return m_game->m_inventory && m_game->m_inventory->IsReadyForUse() ? ExpUtils::CurrentLevel(Xp()) : 0;
}

std::shared_ptr<PlayerDataItem> UserController::GetPlayerData() const {
  return m_game->m_inventory ? m_game->m_inventory->GetItem<PlayerDataItem>(PlayerDataItem::mc_sReference) : nullptr;
}

std::shared_ptr<const Dauber> UserController::GetCurrentDauber() const {
  if (!m_daubers) return nullptr;
  if (auto data = GetPlayerData()) {
    if (auto dauber = m_daubers->Get(data->ActiveDauberRef())) return dauber;
    engine::LogError("Dauber not found");
  } else {
    engine::LogError("Player data is corrupt");
  }
  return m_daubers->Get("default_dauber");
}

void UserController::ActivateDauber(const std::string& dauberRef) {
  if (dauberRef.empty()) return engine::LogError("Invalid dauber reference");
  if (auto data = GetPlayerData()) return data->ActivateDauber(dauberRef);
  engine::LogError("Player data is corrupt");
}
