#pragma once
#include <memory>

#include "screens/base/LMCasualSceneController.h"

class TeamLeaderboardEvent;

class TeamEventSceneController : public LMCasualSceneController {
  COMPONENT(TeamEventSceneController, LMCasualSceneController)
 public:
  static constexpr const char* PARAM_EVENT_REF = "eventReference";  // a string
  std::shared_ptr<TeamLeaderboardEvent> GetEvent() const;           // none when the scene was opened without one
};
