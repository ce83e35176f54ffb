#pragma once
#include "screens/base/LMCasualSceneController.h"

class GoalsSceneController : public LMCasualSceneController {
  COMPONENT(GoalsSceneController, LMCasualSceneController)
 public:
  void OnSceneLoaded() override;

 protected:
  void OnBackKey() override;
};
