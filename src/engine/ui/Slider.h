// A value from 0 to 1 that the player moves. Its handle and its filling stand in the track by their anchors.
#pragma once
#include "engine/ui/Selectable.h"

namespace engine {

class Slider : public Selectable, public DragListener {
  COMPONENT(Slider, Selectable)
 public:
  float GetValue() const { return m_value; }
  void SetValue(float value);
  Event<float>& GetChanged() { return m_changed; }  // also when code has changed it
  Event<>& GetReleased() { return m_released; }

  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;
  bool DragsAtOnce() const override { return true; }
  void OnDrag(const PointerEvent& event) override { Follow(event); }

 protected:
  void OnEnable() override;

 private:
  void Follow(const PointerEvent& event);
  void Show();
  float m_value = 0;
  Handle<Object> m_handle, m_fill;
  Event<float> m_changed;
  Event<> m_released;
};

}  // namespace engine
