/*
 * Dresses a lobby tile with its stage's name, colours, unlock level and icon, and keeps its lock
 * up to date. Initialize must run before a tap can be handled, as it supplies both the stage and
 * the controller.
 */
#include "lobby/screen/StageView.h"

#include "core/StringExtensions.h"
#include "lobby/stages/StageData.h"
#include "ui/resources/VexoResourceManager.h"

void StageView::Initialize(std::shared_ptr<StageData> stageData, LobbyViewController& lobbyViewController) {
  m_stageData = std::move(stageData);
  m_lobbyViewController = &lobbyViewController;
  const auto& look = *m_stageData->m_assets;
  m_title->SetText(m_stageData->m_stage->name, true);
  m_title->SetColor(StringExtensions::ColorFromHexString(look.stageTitleColorHex));
  m_banner->SetColor(StringExtensions::ColorFromHexString(look.stageBannerColorHex));
  m_lockText->SetText("LEVEL " + std::to_string(m_stageData->GetUnlockLevel()), false);
  ShowLock();
  // Without a path the tile keeps the template's icon. The lock is set before this return, so it
  // does not depend on the icon.
  if (look.stageIconPath.empty()) return;
  CasualGame::Get()->Resources()->LoadSprite(look.stageIconPath,
                                             engine::Bind(this, [this](bool success, engine::Sprite sprite) {
                                               if (success) m_icon->SetSprite(std::move(sprite));
                                             }));
}

// An event may open or close a stage while the player looks at it, and so may a new level.
void StageView::OnFrame(float /*seconds*/) { ShowLock(); }

void StageView::ShowLock() {
  // Frames may come before Initialize has supplied a stage.
  if (!m_stageData) return;
  const bool isLocked = !m_stageData->IsUnlocked();
  // Lock and tint change together, and only when the state differs from what is shown.
  if (m_lock->IsActive() == isLocked) return;
  m_lock->SetActive(isLocked);
  m_icon->SetColor(isLocked ? engine::Color::Rgb(0x8C8CB0) : engine::Color());
}

void StageView::OnStageSelect() {
  // Asks the stage at the tap itself, not the lock on display.
  if (m_stageData->IsUnlocked()) m_lobbyViewController->OnStageSelect(m_stageData);
}
