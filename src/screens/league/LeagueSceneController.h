/*
 * Declares the scene of the league, with its own back key.
 */
#pragma once
#include "screens/base/LMCasualSceneController.h"

class LeagueSceneController : public LMCasualSceneController {
  COMPONENT(LeagueSceneController, LMCasualSceneController)
 protected:
  void OnBackKey() override;
};
