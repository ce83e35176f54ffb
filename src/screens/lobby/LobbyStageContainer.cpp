#include "screens/lobby/LobbyStageContainer.h"

#include "bingo/round/LMGameLogicConfig.h"
#include "core/LumoraGame.h"
#include "events/collections/CollectionEvents.h"
#include "screens/lobby/LobbyViewController.h"
#include "screens/lobby/StageView.h"
#include "stages/StageData.h"

COMPONENT_FIELDS(LobbyStageContainer, m_stageTemplate, m_stages, m_comingSoon)

void LobbyStageContainer::Setup(const std::vector<std::shared_ptr<StageData>>& stages,
                                LobbyViewController& lobbyViewController, const std::string& newStageRef) {
  m_lobbyViewController = &lobbyViewController;
  const auto& lastRound = LumoraGame::Get()->m_gameLogicConfig;
  const auto select = engine::Bind(&lobbyViewController, [&lobbyViewController](auto& stage, bool byItself) {
    if (!byItself || !lobbyViewController.IsPlayerBusy()) lobbyViewController.OnStageSelect(stage);
  });
  const auto events = LumoraGame::Get()->m_collectionEvents->GetActiveEvents();  // once, as there may be hundreds
  bool hasPlayed = false;
  for (auto& stage : stages) {
    // One of another lobby is here only while an event opens it.
    if (stage->m_stage->lobbyID != StageData::MainLobby && !stage->ActiveByEvent()) continue;
    auto* tile = engine::Object::Copy(*m_stageTemplate, m_stages->GetContent())->Get<StageView>();
    const bool isNew = stage->reference() == newStageRef;
    tile->Initialize(stage, select, isNew, events);
    if (isNew) m_newStage = tile;
    // Back to where the player comes from, or else to the last of the lasting stages that he has opened.
    const bool isLast = lastRound && lastRound->m_stage->reference() == stage->reference();
    if (isLast || (!hasPlayed && stage->IsUnlocked() && !stage->IsStageEventRoom())) m_firstSeen = tile;
    hasPlayed |= isLast;
  }
  if (m_comingSoon) m_comingSoon->MoveToFront();
}

StageView* LobbyStageContainer::GetFirstStage() const { return m_stages->GetObject().GetInChildren<StageView>(); }
void LobbyStageContainer::SelectFirstStage() {
  if (auto* first = GetFirstStage()) first->OnStageSelect();
}
engine::RectTransform* LobbyStageContainer::GetFirstStageRectTransform() const {
  auto* first = GetFirstStage();
  return first ? first->GetObject().GetRect() : nullptr;
}

void LobbyStageContainer::OnShow(Done onShowComplete) {
  CasualViewFadeItem::OnShow(std::move(onShowComplete));
  if (auto tile = std::exchange(m_firstSeen, {})) m_stages->BringToMiddle(*tile, true);
}

void LobbyStageContainer::OnShowFinished(Done onShowComplete) {
  CasualViewFadeItem::OnShowFinished(std::move(onShowComplete));
  const auto opened = std::exchange(m_newStage, {});
  if (opened) {
    m_stages->BringToMiddle(*opened, false);
    opened->PlayUnlockAnimation();
  }
  if (m_lobbyViewController) m_lobbyViewController->OnStagesShown(bool(opened));
}
