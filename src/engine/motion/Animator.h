// Plays a motion file on its object and what lies below it. Code sets parameters and hears from hooks; the motion
// decides what they mean (see Motion.h).
//
//   + Animator motion=item/slide reach=0,-400
//   animator->SetBool("Visible", true);
//
// Switching the object off puts the animator back to its first state and its parameters to what they were at the start.
// What is set while it is off waits for the next switching-on.
#pragma once
#include <set>

#include "engine/motion/Motion.h"
#include "engine/motion/MovedProperty.h"

namespace engine {

class Animator : public Component {
  COMPONENT(Animator, Component)
 public:
  // Taken in its next step. A name that the motion doesn't know is logged and does nothing.
  void SetBool(std::string_view name, bool value) { Set(name, Motion::Kind::Bool, value); }
  void SetInt(std::string_view name, int value) { Set(name, Motion::Kind::Int, float(value)); }
  void SetFloat(std::string_view name, float value) { Set(name, Motion::Kind::Float, value); }
  void SetTrigger(std::string_view name) { Set(name, Motion::Kind::Trigger, 1); }  // until a transition has used it
  bool GetBool(std::string_view name) const;

  bool IsInitialized() const { return IsRunning(); }
  // It has gone through the course of its state, and no parameter leads on from there.
  bool IsAtRest() const { return m_entered && m_done && !FindTransition(); }
  const std::string& GetStateName() const;

  // The first hook of that class; none while the object is off.
  template <class T>
  T* GetHook() const {
    if (!IsRunning()) return nullptr;
    for (auto& hooks : m_hooks)
      for (auto& hook : hooks)
        if (T* found = dynamic_cast<T*>(hook.get())) return found;
    return nullptr;
  }

 protected:
  void OnWake() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnAnimate(float seconds) override;

 private:
  struct Moved {
    MovedProperty property;
    MotionValue now, atEntry;  // at the entry of the present state
  };
  int FindParameter(std::string_view name, Motion::Kind kind) const;
  void Set(std::string_view name, Motion::Kind kind, float value);
  void FillParameters();
  float GetValue(const Motion::Condition& condition) const { return m_parameters[std::size_t(condition.parameter)]; }
  bool IsTrigger(const Motion::Condition& condition) const;
  const Motion::State& GetState() const { return m_motion->states[std::size_t(m_state)]; }

  void Start();
  void Advance(float seconds);
  void Call(float until);
  const Motion::Transition* FindTransition() const;
  bool Holds(const Motion::Transition& transition) const;
  void Take(const Motion::Transition& transition);
  void Enter(int state, float time, float blend);
  void Tell(void (StateHook::*what)());
  void Pose();
  MotionValue Find(const std::vector<Motion::Key>& track, Moved& moved) const;

  std::shared_ptr<const Motion> m_motion;
  Vec2 m_reach{1, 1};  // multiplies how far the motion moves things, so that one motion serves all sides of the screen

  std::vector<float> m_parameters;  // in the motion's order; none are set yet when it is empty
  std::vector<std::vector<std::unique_ptr<StateHook>>> m_hooks;  // of each state
  std::vector<Moved> m_moved;

  int m_state = 0;
  float m_time = 0;        // in the state's course
  float m_age = 0;         // since its entry
  float m_called = -1;     // up to where its calls have been made
  float m_blend = 0;       // how long it takes to get to what the state says
  bool m_entered = false;  // whether its hooks know
  bool m_done = false, m_settled = false;
  mutable std::set<std::string, std::less<>> m_unknown;  // names that were complained about
};

}  // namespace engine
