// What a scene asks of whoever shows its views.
#pragma once
#include "engine/draw/Sprite.h"
#include "engine/scene/Component.h"

class CasualSceneController;

class SceneViewController : public engine::Component {
  COMPONENT(SceneViewController, engine::Component)
 public:
  virtual void Initialize(CasualSceneController& parentController) = 0;
  virtual void SetPreviousViewBackground(engine::Sprite sprite) = 0;  // none leaves all as it is
};
