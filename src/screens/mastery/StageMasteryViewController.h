#pragma once
#include "screens/base/LMCasualSceneController.h"
#include "screens/base/LMCasualViewController.h"
#include "screens/mastery/StageMasteryView.h"
#include "screens/topbar/HUDMenuView.h"

class StageMasterySceneController : public LMCasualSceneController {
  COMPONENT(StageMasterySceneController, LMCasualSceneController)
};

class StageMasteryViewController : public LMCasualViewController {
  COMPONENT(StageMasteryViewController, LMCasualViewController)
 public:
  void Initialize(CasualSceneController& parentController) override;
  void OnMenuBack() override;  // to the setup screen, wherever the player came from

 private:
  engine::Handle<HUDMenuView> m_HUDMenuView;
  engine::Linked<StageMasteryView> m_masteryView;
};
