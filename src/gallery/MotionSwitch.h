// Lets a button show and hide, or start, what an animator moves: + Button click=Slide.Flip
#pragma once
#include "engine/motion/Animator.h"

class MotionSwitch : public engine::Component {
  COMPONENT(MotionSwitch, engine::Component)
  HANDLERS(MotionSwitch, Flip, Jump)
 public:
  void Flip();
  void Jump();

 protected:
  void OnEnable() override;

 private:
  bool m_visible = true;
};
