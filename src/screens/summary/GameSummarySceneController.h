#pragma once
#include "core/scenes/CasualSceneController.h"

class GameSummarySceneController : public CasualSceneController {
  COMPONENT(GameSummarySceneController, CasualSceneController)
 public:
  void OnSceneLoaded() override;
  void HandleBackButtonPress() override;  // closes what lies on top, else goes back to the setup screen
};
