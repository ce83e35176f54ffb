/*
 * A scene controller with its own steps for loading and the back key.
 */
#pragma once
#include "screens/base/LMCasualSceneController.h"

class InboxSceneController : public LMCasualSceneController {
  COMPONENT(InboxSceneController, LMCasualSceneController)
 public:
  void OnSceneLoaded() override;

 protected:
  void OnBackKey() override;
};
