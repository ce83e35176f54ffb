// The base of this game's scenes that need nothing special.
#pragma once
#include "core/scenes/CasualSceneController.h"

class LMCasualSceneController : public CasualSceneController {
  COMPONENT(LMCasualSceneController, CasualSceneController)
};
