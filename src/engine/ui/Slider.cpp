/*
 * Maps the pointer's place on a track to a value from 0 to 1 and shows it through the anchors of
 * handle and filling. Press and drag both go through Follow, then SetValue, which clamps, shows
 * and raises.
 */
#include "engine/ui/Slider.h"

namespace engine {

COMPONENT_FIELDS(Slider, m_value, m_handle, m_fill, m_changed, m_released)

void Slider::SetValue(float value) {
  value = std::clamp(value, 0.f, 1.f);
  if (value == m_value) return;
  m_value = value;
  Show();
  m_changed.Raise(value);
}

void Slider::Show() {
  if (m_handle) {
    auto& rect = m_handle->MakeRect();
    // Only x changes; the vertical anchors stay as they were set.
    rect.SetAnchors({m_value, rect.GetAnchorMin().y}, {m_value, rect.GetAnchorMax().y});
  }
  if (m_fill) {
    auto& rect = m_fill->MakeRect();
    rect.SetAnchorMax({m_value, rect.GetAnchorMax().y});
  }
}

void Slider::OnEnable() {
  Selectable::OnEnable();
  Show();
}

void Slider::Follow(const PointerEvent& event) {
  const Object* track = m_handle ? m_handle->GetParent() : &GetObject();
  if (!IsInteractable() || !track->GetRect()) return;
  Rect rect = track->GetRect()->GetRect();
  // On a track with x at -100 and width 200, a pointer at 50 gives 0.75; beyond the ends SetValue
  // clamps.
  if (rect.width > 0) SetValue((event.PointOn(*track).x - rect.x) / rect.width);
}

void Slider::OnPointerDown(const PointerEvent& event) {
  Selectable::OnPointerDown(event);
  Follow(event);
}

void Slider::OnPointerUp(const PointerEvent& event) {
  Selectable::OnPointerUp(event);
  if (IsInteractable()) m_released.Raise();
}

}  // namespace engine
