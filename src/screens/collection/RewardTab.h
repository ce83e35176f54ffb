// A prize beside a mountain or on a road.
#pragma once
#include "engine/draw/Image.h"
#include "engine/scene/SceneFile.h"
#include "refdata/rewards/Reward.h"
#include "ui/texts/LMText.h"

class RewardTab : public engine::Component {
  COMPONENT(RewardTab, engine::Component)
 public:
  void Setup(const Reward& prize, float prizeScale);
  void Complete();  // a check and "COMPLETED" take the place of the prize

 private:
  engine::Handle<engine::Object> m_tierLine;  // leads to the mountain
  engine::Linked<LMText> m_rewardText;
  engine::Linked<engine::Image> m_rewardImage;
  engine::Linked<engine::Object> m_completeImage;
};
