// The stage's jackpots with their growing values. Each has a lock until the bet is high enough.
#pragma once
#include <memory>
#include <vector>

#include "engine/draw/Image.h"
#include "engine/motion/Animator.h"
#include "engine/scene/SceneFile.h"
#include "ui/texts/LMText.h"

class Jackpot;
class StageData;

class CardSelectJackpotItem : public engine::Component {
  COMPONENT(CardSelectJackpotItem, engine::Component, LockAnimation, JackpotName, JackpotValue, JackpotIcon,
            backgroundColor, m_shades, m_icons)
 public:
  void Setup(std::shared_ptr<Jackpot> jackpot, const StageData& stage, int betTier);
  void RefreshJackpot();
  void BetTierChanged(int betTier);

 protected:
  void OnFrame(float seconds) override;

 private:
  void UpdateLockAnimationState();

  engine::Linked<engine::Animator> LockAnimation;
  engine::Linked<LMText> JackpotName, JackpotValue;
  engine::Linked<engine::Image> JackpotIcon, backgroundColor;
  std::vector<engine::Handle<engine::Image>> m_shades;  // what is darker than the ground
  std::vector<engine::Sprite> m_icons;                  // from the lowest jackpot to the highest
  std::shared_ptr<Jackpot> m_jackpot;
  const StageData* m_stage = nullptr;  // of the registry, which keeps it
  int jackpotIntValue = -1;
  float timeSinceUpdate = 0;
  int m_betTier = -1;
  bool m_bIsLocked = false;
};

class CardSelectJackpotView : public engine::Component {
  COMPONENT(CardSelectJackpotView, engine::Component, jackpotItemTemplate, jackpotItemParent)
 public:
  void Setup(const StageData& stageData, int betTier);
  void BetTierChanged(int betTier);

 private:
  engine::Linked<CardSelectJackpotItem> jackpotItemTemplate;
  engine::Linked<engine::Object> jackpotItemParent;
  std::vector<engine::Handle<CardSelectJackpotItem>> m_jackpotItems;
};
