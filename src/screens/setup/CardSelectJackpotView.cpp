#include "screens/setup/CardSelectJackpotView.h"

#include "core/CasualGame.h"
#include "economy/inventory/InventoryController.h"
#include "stages/StageData.h"

COMPONENT_FIELDS(CardSelectJackpotItem)
COMPONENT_FIELDS(CardSelectJackpotView, jackpotItemTemplate, jackpotItemParent)

void CardSelectJackpotItem::Setup(std::shared_ptr<Jackpot> jackpot, int maxBetPerRound, int betTier) {
  m_source = std::move(jackpot);
  m_betTier = betTier;
  JackpotItem::Setup({m_source, !m_source->IsUnlockedByBetTier(betTier), maxBetPerRound});
}

void CardSelectJackpotItem::BetTierChanged(int betTier) {
  if (std::exchange(m_betTier, betTier) != betTier) SetLocked(!m_source->IsUnlockedByBetTier(betTier));
}

// The highest comes first.
void CardSelectJackpotView::Setup(const StageData& stageData, int betTier) {
  jackpotItemTemplate->GetObject().SetActive(false);
  const auto jackpots = stageData.GetJackpots();
  const int maxBet = stageData.GetMaxBetPerRound(CasualGame::Get()->m_inventory->GetUserLevel());
  for (auto jackpot = jackpots.rbegin(); jackpot != jackpots.rend(); ++jackpot) {
    auto* item = engine::Object::Copy(*jackpotItemTemplate, jackpotItemParent.Get());
    item->Setup(*jackpot, maxBet, betTier);
    item->GetObject().SetActive(true);
    m_jackpotItems.push_back(item);
  }
}

void CardSelectJackpotView::BetTierChanged(int betTier) {
  for (auto& item : m_jackpotItems)
    if (item) item->BetTierChanged(betTier);
}
