#pragma once
#include "screens/base/LMCasualSceneController.h"

class UserProfileSceneController : public LMCasualSceneController {
  COMPONENT(UserProfileSceneController, LMCasualSceneController)
 public:
  void OnSceneLoaded() override;
};
