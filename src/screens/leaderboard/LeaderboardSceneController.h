#pragma once
#include "screens/base/LMCasualSceneController.h"

class CollectionEvent;

class LeaderboardSceneController : public LMCasualSceneController {
  COMPONENT(LeaderboardSceneController, LMCasualSceneController)
 public:
  void Initialize() override;

  // That the board belongs to, when the scene was opened with one, as CollectionSceneController is.
  std::shared_ptr<CollectionEvent> FindCollectionEvent() const;

 protected:
  void OnBackKey() override;
};
