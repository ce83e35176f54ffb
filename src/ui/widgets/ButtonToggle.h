// A button that is on or off and has a colour for each.
#pragma once
#include "ui/widgets/LMButton.h"

class ButtonToggle : public engine::Component {
  COMPONENT(ButtonToggle, engine::Component)
  HANDLERS(ButtonToggle, Toggle)
 public:
  void SetCallback(std::function<void(bool)> callback) { m_callback = std::move(callback); }
  void SetEnabled(bool enabled);  // tells the callback, also when nothing changed
  bool IsOn() const { return m_enabled; }
  void Refresh();
  void Toggle() { SetEnabled(!m_enabled); }

 private:
  engine::Handle<LMButton> m_button;
  LMColorPallettes m_enabledColor = LMColorPallettes::LMButton_Green;
  LMColorPallettes m_disabledColor = LMColorPallettes::LMButton_Gray;
  bool m_enabled = true;
  std::function<void(bool)> m_callback;
};
