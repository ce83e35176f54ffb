#pragma once
#include "screens/base/LMCasualSceneController.h"

class CollectionEvent;

class LeaderboardSceneController : public LMCasualSceneController {
  COMPONENT(LeaderboardSceneController, LMCasualSceneController)
 public:
  // That the board belongs to, when the scene was opened with one, as CollectionSceneController is.
  std::shared_ptr<CollectionEvent> FindCollectionEvent() const;
};
