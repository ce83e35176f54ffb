// The base of this game's scenes. The back key closes what lies on top, one thing after the other, before it reaches
// the screen itself.
#pragma once
#include "core/scenes/CasualSceneController.h"

class LMCasualSceneController : public CasualSceneController {
  COMPONENT(LMCasualSceneController, CasualSceneController)
 public:
  void HandleBackButtonPress() final;

 protected:
  virtual void OnBackKey() {}  // nothing lies over the screen
};
