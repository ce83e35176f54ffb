/*
 * Fills the lobby with a tile for each stage that may be shown, and keeps the player's amounts and
 * level on display. Setup copies the template and initializes each tile with its stage and the
 * controller that hears of a tap. ShowWallet runs at the end of Setup and again in every frame.
 */
#include "lobby/screen/LobbyView.h"

#include "core/LumoraGame.h"
#include "economy/levels/ExpUtils.h"
#include "economy/wallet/UserController.h"
#include "lobby/screen/LobbyViewController.h"
#include "lobby/screen/StageView.h"
#include "lobby/stages/StageData.h"
#include "ui/texts/TextHelper.h"

void LobbyView::Setup(LobbyViewController& controller, const std::vector<std::shared_ptr<StageData>>& stages) {
  for (auto& stage : stages) {
    // One that an event opens is there only while it runs.
    if (stage->IsStageEventRoom() && !stage->ActiveByEvent()) continue;
    engine::Object::Copy(*m_stageTemplate, m_stages.Get())->Get<StageView>()->Initialize(stage, controller);
  }
  ShowWallet();
}

void LobbyView::OnFrame(float /*seconds*/) { ShowWallet(); }

void LobbyView::ShowWallet() {
  const auto& player = *LumoraGame::Get()->m_user;
  if (std::exchange(m_shownCoins, player.Coins()) != m_shownCoins)
    m_coins->SetText(TextHelper::AddThousandsSeperators(m_shownCoins), false);
  if (std::exchange(m_shownGems, player.Gems()) != m_shownGems)
    m_gems->SetText(TextHelper::AddThousandsSeperators(m_shownGems), false);
  if (std::exchange(m_shownXp, player.Xp()) == m_shownXp) return;
  const int level = player.GetUserLevel();
  const auto begun = ExpUtils::TotalExpForLevel(level), next = ExpUtils::TotalExpForLevel(level + 1);
  m_level->SetText("LEVEL " + std::to_string(level), false);
  // Share of the current level alone: if it begins at 100 and the next at 300, 150 points give 50
  // / 200 = 0.25. When both totals are equal, the bar shows 0 instead of dividing by zero.
  m_levelProgress->SetValue(next > begun ? float(m_shownXp - begun) / float(next - begun) : 0);
}
