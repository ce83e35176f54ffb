#pragma once
#include "core/scenes/CasualSceneController.h"

class SplashSceneController : public CasualSceneController {
  COMPONENT(SplashSceneController, CasualSceneController)
 public:
  void OnSceneLoaded() override;
  void HandleBackButtonPress() override;

 private:
  bool m_bQuit = false;
};
