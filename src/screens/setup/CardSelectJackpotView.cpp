#include "screens/setup/CardSelectJackpotView.h"

#include "core/CasualGame.h"
#include "economy/inventory/InventoryController.h"
#include "stages/StageData.h"
#include "ui/texts/Translate.h"

COMPONENT_FIELDS(CardSelectJackpotItem, m_level)
COMPONENT_FIELDS(CardSelectJackpotView, jackpotItemTemplate, m_laterTemplate, jackpotItemParent)

void CardSelectJackpotItem::Setup(std::shared_ptr<Jackpot> jackpot, int maxBetPerRound, int betTier) {
  m_source = std::move(jackpot);
  m_betTier = betTier;
  JackpotItem::Setup({m_source, !m_source->IsUnlockedByBetTier(betTier), maxBetPerRound});
}

void CardSelectJackpotItem::BetTierChanged(int betTier) {
  if (std::exchange(m_betTier, betTier) != betTier) SetLocked(!m_source->IsUnlockedByBetTier(betTier));
}

void CardSelectJackpotItem::ShowLevel(int level) {
  m_level->ShowWords(Translate("narrow_level", {std::to_string(level)}));
}

// The highest comes first.
void CardSelectJackpotView::Setup(const StageData& stageData, int betTier) {
  jackpotItemTemplate->GetObject().SetActive(false);
  const auto jackpots = stageData.GetJackpots();
  const int userLevel = CasualGame::Get()->m_inventory->GetUserLevel();
  const int maxBet = stageData.GetMaxBetPerRound(userLevel);
  for (auto jackpot = jackpots.rbegin(); jackpot != jackpots.rend(); ++jackpot) {
    const int level = stageData.GetLevelForBet((*jackpot)->m_jackpot->minimumBetTier);
    auto* item = level > userLevel
                     ? engine::Object::Copy(*m_laterTemplate, jackpotItemParent.Get())->Get<CardSelectJackpotItem>()
                     : engine::Object::Copy(*jackpotItemTemplate, jackpotItemParent.Get());
    item->Setup(*jackpot, maxBet, betTier);
    if (level > userLevel) item->ShowLevel(level);
    item->GetObject().SetActive(true);
    m_jackpotItems.push_back(item);
  }
}

void CardSelectJackpotView::BetTierChanged(int betTier) {
  for (auto& item : m_jackpotItems)
    if (item) item->BetTierChanged(betTier);
}
