#pragma once
#include "engine/draw/Image.h"
#include "engine/motion/Animator.h"
#include "engine/scene/SceneFile.h"
#include "ui/sound/IHudMenuViewAudio.h"
#include "ui/texts/LMText.h"
#include "ui/views/CasualViewBase.h"

// Counts the seconds before the first ball, and passes the time with a tip.
class CountdownAnimationView : public CasualViewItem {
  COMPONENT(CountdownAnimationView, CasualViewItem)
 public:
  void Setup(IHudMenuViewAudio* audio) { m_audio = audio; }
  virtual void OnRoundStarting(float secondsUntilStart);
  void SetGameTips(const std::string& text, const engine::Sprite& sprite);

 private:
  void ShowNumber(int number);

  engine::Linked<engine::Animator> m_animation;
  engine::Linked<engine::Text> m_countdownText;
  engine::Handle<engine::Animator> m_numberAnimation;  // jumps with every number
  engine::Handle<engine::Object> m_gameTipsContainer;
  engine::Handle<LMText> m_gameTipsText;
  engine::Handle<engine::Image> m_gameTipsImage;
  IHudMenuViewAudio* m_audio = nullptr;
  bool m_visible = false;
  int m_currentNum = -1;  // below 0 before the first one, which is silent
};
