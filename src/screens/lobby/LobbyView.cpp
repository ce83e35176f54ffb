#include "screens/lobby/LobbyView.h"

void LobbyView::Setup(LobbyViewController& lobbyViewController,
                      const std::vector<std::shared_ptr<StageData>>& allStages, const std::string& newStageRef) {
  m_stageContainer->Setup(allStages, lobbyViewController, newStageRef);
  m_bottomBar->Setup();
}
