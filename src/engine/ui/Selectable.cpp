/*
 * Turns pointer events into one of four states and shows it as a shade on the object's canvas
 * group. The handlers only record whether the pointer is over or down; UpdateState derives the
 * state from both and reports changes. Button and Toggle add what a click does.
 */
#include "engine/ui/Selectable.h"

#include "engine/draw/Canvas.h"

namespace engine {

COMPONENT_FIELDS(Selectable, m_interactable)
COMPONENT_FIELDS(Button, m_click)
COMPONENT_FIELDS(Toggle, m_on, m_whenOn, m_whenOff, m_changed)
COMPONENT_FIELDS(PressEvents, m_enter, m_leave, m_down, m_up)

void Selectable::SetInteractable(bool interactable) {
  m_interactable = interactable;
  UpdateState();
}

void Selectable::UpdateState() {
  if (!IsRunning()) return;
  // Disabled outranks the pointer. A press that is dragged off shows Normal, and Pressed again
  // when the pointer returns, because m_down lasts until the up.
  State state = !m_interactable    ? State::Disabled
                : m_down && m_over ? State::Pressed
                : m_over           ? State::Highlighted
                                   : State::Normal;
  // The new state is stored before the call, so GetState already agrees with it inside
  // OnStateChanged.
  if (std::exchange(m_state, state) != state) OnStateChanged(state);
}

void Selectable::OnEnable() {
  m_state = m_interactable ? State::Normal : State::Disabled;
  OnStateChanged(m_state);
}

void Selectable::OnDisable() {
  // Forgets the pointer, so that a press cut short doesn't show when the object is switched on
  // again.
  m_over = m_down = false;
  m_state = State::Normal;
  ClearState();
}

void Selectable::OnPointerEnter(const PointerEvent&) {
  m_over = true;
  UpdateState();
}
void Selectable::OnPointerLeave(const PointerEvent&) {
  m_over = false;
  UpdateState();
}
void Selectable::OnPointerDown(const PointerEvent&) {
  m_down = true;
  UpdateState();
}
void Selectable::OnPointerUp(const PointerEvent&) {
  m_down = false;
  UpdateState();
}

void Selectable::OnStateChanged(State state) {
  auto* group = GetObject().Get<CanvasGroup>();
  if (group) group->SetShade(state == State::Pressed ? 0.8f : state == State::Disabled ? 0.7f : 1);
}

void Selectable::ClearState() {
  if (auto* group = GetObject().Get<CanvasGroup>()) group->SetShade(1);
}

// ---------- buttons

void Button::OnPointerClick(const PointerEvent&) {
  if (IsInteractable()) m_click.Raise();
}

void Toggle::SetOn(bool on) {
  // Setting the same value raises nothing, so a listener may set it again without going round in
  // circles.
  if (on == m_on) return;
  m_on = on;
  Show();
  m_changed.Raise(on);
}

void Toggle::Show() {
  if (m_whenOn) m_whenOn->SetActive(m_on);
  if (m_whenOff) m_whenOff->SetActive(!m_on);
}

void Toggle::OnEnable() {
  Selectable::OnEnable();
  Show();
}

void Toggle::OnPointerClick(const PointerEvent&) {
  if (IsInteractable()) SetOn(!m_on);
}

}  // namespace engine
