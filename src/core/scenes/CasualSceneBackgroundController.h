// A scene's background: one image, and one over it that is only seen while the background changes.
#pragma once
#include "engine/draw/Image.h"
#include "engine/scene/SceneFile.h"

class CasualSceneBackgroundController : public engine::Component {
  COMPONENT(CasualSceneBackgroundController, engine::Component)
 public:
  void Init();
  void SetActiveBackground(engine::Sprite BG);
  void AnimateToNewBackground(engine::Sprite newBG, float duration);  // fades from the old one to the new one
  engine::Sprite GetActiveBackground() const;
  void DimActiveBG(engine::Color target);

 protected:
  void OnFrame(float seconds) override;

 private:
  void clearOldBG();
  engine::Handle<engine::Image> m_ActiveBackground;
  engine::Handle<engine::Image> m_TopBackground;
  float m_fadeDuration = 0;
  float m_fadeLeft = 0;
};
