#pragma once
#include "screens/base/LMCasualSceneController.h"

class LobbySceneController : public LMCasualSceneController {
  COMPONENT(LobbySceneController, LMCasualSceneController)
 protected:
  void OnBackKey() override;  // asks whether to quit
};
