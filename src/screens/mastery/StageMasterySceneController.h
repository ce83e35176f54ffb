#pragma once
#include "screens/base/LMCasualSceneController.h"

class StageMasterySceneController : public LMCasualSceneController {
  COMPONENT(StageMasterySceneController, LMCasualSceneController)
 public:
  void OnSceneLoaded() override;

 protected:
  void OnBackKey() override;
};
