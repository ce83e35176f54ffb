#pragma once
#include "screens/base/LMCasualSceneController.h"

class SplashSceneController : public LMCasualSceneController {
  COMPONENT(SplashSceneController, LMCasualSceneController)
 public:
  void OnSceneLoaded() override;

 protected:
  void OnBackKey() override;

 private:
  bool m_bQuit = false;
};
