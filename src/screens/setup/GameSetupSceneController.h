#pragma once
#include "screens/base/LMCasualSceneController.h"

class GameSetupSceneController : public LMCasualSceneController {
  COMPONENT(GameSetupSceneController, LMCasualSceneController)
 public:
  void OnSceneLoaded() override;

 protected:
  void OnBackKey() override;  // to the lobby
};
