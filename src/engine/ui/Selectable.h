// What can be pressed: knows whether it is, and looks like it.
#pragma once
#include "engine/scene/Event.h"
#include "engine/ui/Listeners.h"

namespace engine {

class Selectable : public Component, public HoverListener, public PressListener {
  COMPONENT(Selectable, Component)
 public:
  enum class State { Normal, Highlighted, Pressed, Disabled };

  bool IsInteractable() const { return m_interactable; }
  void SetInteractable(bool interactable);
  State GetState() const { return m_state; }

  void OnPointerEnter(const PointerEvent&) override;
  void OnPointerLeave(const PointerEvent&) override;
  void OnPointerDown(const PointerEvent&) override;
  void OnPointerUp(const PointerEvent&) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

  // When it is switched on and at every change, within the call that causes it. The base darkens the whole subtree
  // through its canvas group.
  virtual void OnStateChanged(State state);
  // Back to the normal look at once: when it is switched off.
  virtual void ClearState();

 private:
  void UpdateState();
  bool m_interactable = true;
  bool m_over = false, m_down = false;
  State m_state = State::Normal;
};

class Button : public Selectable {
  COMPONENT(Button, Selectable)
 public:
  // Raise() does what a tap does, for every listener.
  Event<>& GetClick() { return m_click; }
  void OnPointerClick(const PointerEvent&) override;

 private:
  Event<> m_click;
};

// On or off. Shows one of two objects.
class Toggle : public Selectable {
  COMPONENT(Toggle, Selectable)
 public:
  bool IsOn() const { return m_on; }
  void SetOn(bool on);
  Event<bool>& GetChanged() { return m_changed; }  // also when code has changed it
  void OnPointerClick(const PointerEvent&) override;

 protected:
  void OnEnable() override;

 private:
  void Show();
  bool m_on = false;
  Handle<Object> m_whenOn, m_whenOff;
  Event<bool> m_changed;
};

// Lets a scene file name handlers for what a button doesn't tell: + PressEvents down=Charge up=Fire
class PressEvents : public Component, public HoverListener, public PressListener {
  COMPONENT(PressEvents, Component)
 public:
  void OnPointerEnter(const PointerEvent&) override { m_enter.Raise(); }
  void OnPointerLeave(const PointerEvent&) override { m_leave.Raise(); }
  void OnPointerDown(const PointerEvent&) override { m_down.Raise(); }
  void OnPointerUp(const PointerEvent&) override { m_up.Raise(); }

 private:
  Event<> m_enter, m_leave, m_down, m_up;
};

}  // namespace engine
