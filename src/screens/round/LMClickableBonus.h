#pragma once
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/motion/Animator.h"
#include "engine/scene/SceneFile.h"
#include "engine/ui/Selectable.h"

class LMClickableBonusController;

// A balloon that brings something to who taps it before it is gone.
class LMClickableBonus : public engine::Component {
  COMPONENT(LMClickableBonus, engine::Component)
  HANDLERS(LMClickableBonus, OnBonusClicked)
 public:
  void SetupClickable(LMClickableBonusController& controller, int bingoLevel, int value);
  void OnBonusClicked();

 protected:
  void OnFrame(float seconds) override;

 private:
  static constexpr float CANVASHEIGHT = 1024;  // above its start
  static constexpr float kDrift = 120;         // units in a second, to either side
  static constexpr float m_speedHalfChange = 25;
  void SetTouchable(bool touchable);
  void KillBalloon();

  engine::Linked<engine::Button> m_Button;
  engine::Linked<engine::Animator> m_Animator;
  engine::Linked<engine::Image> m_SkinnableImage;
  engine::Linked<engine::Text> m_XPValue;
  std::vector<engine::Color> m_Colors;  // for 1, 2, 3 ... bingos

  engine::Handle<LMClickableBonusController> m_parent;
  int m_bingoLevel = 0;
  bool m_active = false;
  float m_driftOffset = 0, m_horizontalMultiplier = 1;
  float m_speed = 150;   // upwards, units in a second
  float m_lifeTime = 2;  // seconds that it flies at least; they count once, however often it is used
};
