#include "screens/lobby/LobbyView.h"

#include "bingo/round/LMGameLogicConfig.h"
#include "core/LumoraGame.h"
#include "screens/lobby/StageView.h"
#include "stages/StageData.h"

void LobbyView::Setup(LobbyViewController& controller, const std::vector<std::shared_ptr<StageData>>& stages) {
  const auto& lastRound = LumoraGame::Get()->m_gameLogicConfig;
  bool hasPlayed = false;
  for (auto& stage : stages) {
    // One that an event opens is there only while it runs.
    if (stage->IsStageEventRoom() && !stage->ActiveByEvent()) continue;
    auto* tile = engine::Object::Copy(*m_stageTemplate, m_stages->GetContent())->Get<StageView>();
    tile->Initialize(stage, controller);
    // Back to where the player comes from, or else to the last of the lasting stages that he has opened.
    const bool isLast = lastRound && lastRound->m_stage->reference() == stage->reference();
    if (isLast || (!hasPlayed && stage->IsUnlocked() && !stage->IsStageEventRoom())) m_firstSeen = tile;
    hasPlayed |= isLast;
  }
}

void LobbyView::HandleSceneState() {
  if (auto tile = std::exchange(m_firstSeen, {})) m_stages->BringToMiddle(*tile, true);
}
