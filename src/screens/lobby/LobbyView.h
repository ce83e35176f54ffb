// The lobby: a tile for each stage, with the one that the player is most likely to want in the middle.
#pragma once
#include <memory>
#include <vector>

#include "screens/lobby/StageList.h"
#include "ui/views/CasualView.h"

class LobbyViewController;
class StageData;

class LobbyView : public CasualView {
  COMPONENT(LobbyView, CasualView, m_stageTemplate, m_stages)
 public:
  void Setup(LobbyViewController& controller, const std::vector<std::shared_ptr<StageData>>& stages);

 protected:
  void HandleSceneState() override;

 private:
  engine::Template m_stageTemplate;
  engine::Linked<StageList> m_stages;
  engine::Handle<StageView> m_firstSeen;  // until it has been brought to the middle
};
