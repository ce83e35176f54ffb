/*
 * Declares a scene controller with its own handling of loading and the back button.
 */
#pragma once
#include "ui/screens/LMCasualSceneController.h"

class StageMasterySceneController : public LMCasualSceneController {
  COMPONENT(StageMasterySceneController, LMCasualSceneController)
 public:
  void OnSceneLoaded() override;
  void HandleBackButtonPress() override;
};
