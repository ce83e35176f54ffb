#pragma once
#include <memory>

#include "screens/base/LMCasualSceneController.h"

class CollectionEvent;

class CollectionSceneController : public LMCasualSceneController {
  COMPONENT(CollectionSceneController, LMCasualSceneController)
 public:
  static constexpr const char* PARAM_EVENT_REF = "eventReference";     // a string
  std::shared_ptr<CollectionEvent> GetCurrentCollectionEvent() const;  // none when the scene was opened without one
  void GoToPrevScene();
};
