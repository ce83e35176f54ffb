// The player's VIP tier, the next one, and how far it is.
#pragma once
#include "engine/scene/SceneFile.h"
#include "engine/ui/Slider.h"
#include "ui/texts/LMText.h"

class VIPProgressBar : public engine::Component {
  COMPONENT(VIPProgressBar, engine::Component)
 public:
  void UpdateProgress();

 protected:
  void OnStart() override { UpdateProgress(); }
  void OnFrame(float seconds) override;

 private:
  engine::Linked<engine::Slider> progressBar;
  engine::Linked<LMText> currentTier, nextTier, currentProgress, gift;
  float m_fTimeSinceUpdate = 1;  // seconds until the next look
};
