/*
 * Lets the summary scene report a name chosen by its own override.
 */
#pragma once
#include "screens/base/LMCasualSceneController.h"

class GameSummarySceneController : public LMCasualSceneController {
  COMPONENT(GameSummarySceneController, LMCasualSceneController)
 protected:
  std::string GetReportedName() const override;
};
