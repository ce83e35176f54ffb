// The tiles of all stages. It begins with the one that the player is most likely to want, and goes on to one that a new
// level has opened.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "screens/lobby/StageList.h"
#include "ui/views/CasualViewItems.h"

class LobbyViewController;
class StageData;

class LobbyStageContainer : public CasualViewFadeItem {
  COMPONENT(LobbyStageContainer, CasualViewFadeItem)
 public:
  void Setup(const std::vector<std::shared_ptr<StageData>>& stages, LobbyViewController& lobbyViewController,
             const std::string& newStageRef);

  void SelectFirstStage();  // as a tap on the first tile would
  engine::RectTransform* GetFirstStageRectTransform() const;

 protected:
  void OnShow(Done onShowComplete) override;
  void OnShowFinished(Done onShowComplete) override;

 private:
  StageView* GetFirstStage() const;

  engine::Template m_stageTemplate;
  engine::Linked<StageList> m_stages;
  engine::Handle<engine::Object> m_comingSoon;        // after the last tile
  engine::Handle<StageView> m_firstSeen, m_newStage;  // until the player has been led there
  engine::Handle<LobbyViewController> m_lobbyViewController;
};
