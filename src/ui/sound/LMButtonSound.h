// Gives the button or switch on the same object a sound. The game's own buttons have one already.
#pragma once
#include "engine/ui/Selectable.h"
#include "ui/sound/LMSoundEvents.h"

class LMButtonSound : public engine::Component {
  COMPONENT(LMButtonSound, engine::Component)
 public:
  void OnClick();

 protected:
  void OnStart() override;
  void OnDestroy() override;

 private:
  LMSoundEvents::EventKey soundEvent = LMSoundEvents::EventKey::OnButtonClick;
  engine::Handle<engine::Button> m_oButton;
  engine::Handle<engine::Toggle> m_toggle;
  int m_listener = 0;
};
