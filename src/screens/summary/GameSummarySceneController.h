#pragma once
#include "screens/base/LMCasualSceneController.h"

class GameSummarySceneController : public LMCasualSceneController {
  COMPONENT(GameSummarySceneController, LMCasualSceneController)
 public:
  void OnSceneLoaded() override;

 protected:
  void OnBackKey() override;  // to the setup screen
};
