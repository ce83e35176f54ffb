// A wheel of prizes. It turns several times, slower and slower, a little too far and back, and stops with the middle of
// the chosen element at its top.
#pragma once
#include <functional>
#include <vector>

#include "engine/draw/Image.h"
#include "engine/motion/Animator.h"
#include "engine/scene/SceneFile.h"
#include "ui/sound/LMSoundEvents.h"

class LMSoundController;

// One wedge; what stands on it turns with it.
class WheelElement : public engine::Component {
  COMPONENT(WheelElement, engine::Component)
 public:
  void InitElement(float positionInDegrees, engine::Color color, float widthInDegrees);

 private:
  engine::Linked<engine::Image> m_Wedge;  // covers 90 degrees when it is full
  engine::Linked<engine::Object> m_UIElement;
};

class WheelController : public engine::Component {
  COMPONENT(WheelController, engine::Component)
 public:
  using Callback = std::function<void()>;
  using EventKey = LMSoundEvents::EventKey;

  void SetAudioController(LMSoundController* audio);
  void ResetWheelSpin();
  void SpinWheel(float targetAngle, EventKey spinning, EventKey stopping, Callback onComplete);
  void StopSound();  // when the screen goes

 protected:
  // Clockwise from the top, in degrees; a colour of the bank, which begins anew when it is used up.
  WheelElement* AddElement(float position, float width, std::size_t color);
  void EndElements();

 private:
  void BeginSettle();
  void FinishSpinning();

  engine::Handle<engine::Animator> m_WheelAnimator;
  engine::Linked<WheelElement> m_wheelTemplate;
  engine::Linked<engine::Object> m_wheel;  // what turns
  std::vector<engine::Color> m_ColorBank;
  float SettleLength = 450, initialspins = 2160;  // degrees
  engine::Handle<LMSoundController> m_audio;
  EventKey m_spinning{}, m_stopping{};
  Callback OnWheelSpinComplete;
};
