#pragma once
#include "screens/base/LMCasualSceneController.h"

class LobbySceneController : public LMCasualSceneController {
  COMPONENT(LobbySceneController, LMCasualSceneController)
 public:
  void OnSceneLoaded() override;
  void HandleBackButtonPress() override;  // closes what lies on top; with nothing there, asks whether to quit

 private:
  bool m_bPopUp = false;  // the question is on the screen
  bool m_bQuit = false;
};
