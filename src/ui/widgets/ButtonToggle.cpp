#include "ui/widgets/ButtonToggle.h"

COMPONENT_FIELDS(ButtonToggle, m_button, m_enabledColor, m_disabledColor, m_enabled)

void ButtonToggle::SetEnabled(bool enabled) {
  m_enabled = enabled;
  Refresh();
  if (auto callback = m_callback) callback(enabled);
}

void ButtonToggle::Refresh() {
  if (m_button) m_button->SetBackgroundColor(m_enabled ? m_enabledColor : m_disabledColor);
}
