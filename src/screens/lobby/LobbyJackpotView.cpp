#include "screens/lobby/LobbyJackpotView.h"

#include <algorithm>

#include "core/CasualGame.h"
#include "economy/inventory/InventoryController.h"
#include "stages/StageData.h"

COMPONENT_FIELDS(LobbyJackpotView, m_amount, m_plate)

void LobbyJackpotView::Setup(std::shared_ptr<StageData> stageData) {
  m_stageData = std::move(stageData);
  const auto jackpots = m_stageData->GetJackpots();
  if (!jackpots.empty()) m_jackpot = jackpots.back();
  GetObject().SetActive(bool(m_jackpot));
}

void LobbyJackpotView::OnFrame(float seconds) {
  if (!m_jackpot || (m_wait -= seconds) > 0) return;
  const bool isKnown = CasualGame::Get()->IsOnlineAndTimeValid();
  m_plate->SetAlpha(isKnown ? 1 : 0);
  if (!isKnown) {
    m_amount->ShowWords("");
    return void(m_wait = 1);
  }
  // A locked stage shows what will be there for whoever opens it.
  const int level = std::max(CasualGame::Get()->m_inventory->GetUserLevel(), m_stageData->GetUnlockLevel());
  const int value = m_jackpot->GetCurrentJackpotValue(m_stageData->GetMaxBetPerRound(level));
  m_amount->ShowNumber(value);
  m_wait = m_jackpot->GetUpdateInterval();
}
