// How a granted reward is shown: what it is, how many, and its picture.
#pragma once
#include "engine/draw/Image.h"
#include "engine/motion/Animator.h"
#include "engine/scene/SceneFile.h"
#include "refdata/rewards/Reward.h"
#include "ui/texts/LMText.h"

class CasualGame;

class BaseRewardVis : public engine::Component {
  COMPONENT(BaseRewardVis, engine::Component)
 public:
  virtual void SetupRewardVis(const Reward& reward, CasualGame& game);

 protected:
  virtual void RewardLoaded(bool success);

  engine::Handle<engine::Image> m_RewardImage;
  engine::Handle<LMText> m_ItemName;
};

// Appears with a movement of its own, a little later.
class StandardRewardVis : public BaseRewardVis {
  COMPONENT(StandardRewardVis, BaseRewardVis)
 protected:
  void RewardLoaded(bool success) override;

 private:
  engine::Handle<engine::Animator> m_Animation;
};
