#pragma once
#include "screens/base/LMCasualSceneController.h"

class GameSetupSceneController : public LMCasualSceneController {
  COMPONENT(GameSetupSceneController, LMCasualSceneController)
 public:
  void OnSceneLoaded() override;
  void HandleBackButtonPress() override;  // closes what lies on top; with nothing there, goes to the lobby
};
