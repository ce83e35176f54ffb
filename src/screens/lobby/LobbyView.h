// The lobby between the top bar and the lower edge: the stages, and the ways to all else.
#pragma once
#include "screens/lobby/LobbyBottomBar.h"
#include "screens/lobby/LobbyFeaturedViewController.h"
#include "screens/lobby/LobbyStageContainer.h"
#include "ui/views/CasualView.h"

class LobbyView : public CasualView {
  COMPONENT(LobbyView, CasualView)
 public:
  void Setup(LobbyViewController& lobbyViewController, const std::vector<std::shared_ptr<StageData>>& allStages,
             const std::string& newStageRef);
  void RefreshUI() { m_bottomBar->RefreshUI(); }
  void ShowTopIcons(bool visible);  // not below a panel that leaves the top bar free

 private:
  engine::Linked<LobbyStageContainer> m_stageContainer;
  engine::Linked<LobbyFeaturedViewController> m_featuredView;
  engine::Linked<LMHudIconViewController> m_topHudIcons;
  engine::Linked<LobbyBottomBar> m_bottomBar;
};
