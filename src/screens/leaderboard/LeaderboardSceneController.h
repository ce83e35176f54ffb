#pragma once
#include "screens/base/LMCasualSceneController.h"

class LeaderboardSceneController : public LMCasualSceneController {
  COMPONENT(LeaderboardSceneController, LMCasualSceneController)
 public:
  void Initialize() override;

 protected:
  void OnBackKey() override;
};
