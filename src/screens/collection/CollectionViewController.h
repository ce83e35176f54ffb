// Shows one collection event: its background, its name, and the layout that its art names.
#pragma once
#include "screens/base/LMCasualViewController.h"
#include "screens/topbar/HUDMenuView.h"

class CollectionEvent;

class CollectionViewController : public LMCasualViewController {
  COMPONENT(CollectionViewController, LMCasualViewController)
  HANDLERS(CollectionViewController, OpenHelpScreen)
 public:
  void Initialize(CasualSceneController& parentController) override;
  void OnMenuBack() override;  // to the lobby
  void OpenHelpScreen();
  void OpenLeaderboard();
  void RefreshTopBar();     // after something was won
  void TellThatItIsOver();  // to who still looks at it

 private:
  void Setup();
  void ShowView(const engine::Template& layout);
  void Leave(Scenes scene, std::optional<SceneParameters> parameters = {});

  engine::Linked<HUDMenuView> m_HUDMenuView;
  engine::Linked<engine::Image> m_backgroundImage;
  engine::Linked<LMText> m_headerText;
  engine::Linked<engine::Object> m_helpButton, m_ViewContainer;
  std::shared_ptr<CollectionEvent> m_collectionEvent;
};
