/*
 * Shows a bonus game and its top bar, and links the game's presentation to the logic. The scene's
 * controller hands over the logic in OnGameCreated, which has to come before PresentationFinished
 * or Logic() is used.
 */
#include "screens/bonus/LMBonusRoundViewController.h"

#include "bingo/round/LMGameSummaryData.h"
#include "core/LumoraGame.h"
#include "ui/tweens/VexoAnim.h"

COMPONENT_FIELDS(LMBonusRoundViewController, m_gameView, m_HUDMenuView)

// The bar shows what the player had before the round was paid; the summary tells the rest.
void LMBonusRoundViewController::Initialize(CasualSceneController& parentController) {
  SetActiveGame(parentController.m_ActiveGame.Get());
  if (m_HUDMenuView) {
    m_HUDMenuView->Configure();
    m_HUDMenuView->SetBackMenuCallback(engine::Bind(this, [this] { m_HUDMenuView->CloseMenuView(); }), "Resume");
    m_HUDMenuView->Initialize(this, nullptr, false);
    if (const auto round = m_Lumora->m_lastGameSummary) {
      // A negative number from before the round is not shown. Coins and gems go together: with 500
      // coins and -1 gems, the wallet is left as it is.
      if (round->m_prevXp >= 0) m_HUDMenuView->SetUserLevel(round->m_prevXp, false);
      if (round->m_prevCoins >= 0 && round->m_prevGems >= 0)
        m_HUDMenuView->SetUserWallet(round->m_prevCoins, round->m_prevGems, false);
    }
    m_HUDMenuView->Show();
  }
  LMCasualViewController::Initialize(parentController);
}

void LMBonusRoundViewController::OnGameCreated(BonusRoundLogic& logic) {
  // Only the address is kept, so the logic has to outlive its use here.
  m_logic = &logic;
  ActivateView(m_gameView.Get(), false);
}

void LMBonusRoundViewController::PresentationFinished() { m_logic->PresentationFinished(); }

void LMBonusRoundViewController::SetPreviousViewBackground(engine::Sprite sprite) {
  if (!previousSceneBackground || !sprite) return;
  LMCasualViewController::SetPreviousViewBackground(std::move(sprite));
  const engine::Color shown, hidden{1, 1, 1, 0};
  // The same call serves both ways: on arrival the background fades out within half a second, and
  // once IsLeaving() is true it fades in.
  VexoAnim::Get()->ChangeColor(previousSceneBackground, IsLeaving() ? hidden : shown, IsLeaving() ? shown : hidden,
                               0.5f);
}

engine::Sprite LMBonusRoundViewController::GetPreviousBackground() const {
  return previousSceneBackground ? previousSceneBackground->GetSprite() : engine::Sprite();
}
