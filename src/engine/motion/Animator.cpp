/*
 * Runs a motion as a machine of states: each step moves the time on, follows at most one
 * transition and then writes the pose to the properties. Hooks, tracks and parameters are found by
 * index, in the motion's order. Hooks and handlers may switch the animator off in the midst of a
 * step; m_entered, cleared by OnDisable and Enter, is how the code behind such a call notices.
 */
#include "engine/motion/Animator.h"

#include <cmath>

#include "engine/base/Log.h"

namespace engine {

COMPONENT_FIELDS(Animator, m_motion, m_reach)

// ---------- parameters

int Animator::FindParameter(std::string_view name, Motion::Kind kind) const {
  for (std::size_t i = 0; m_motion && i < m_motion->parameters.size(); ++i)
    if (m_motion->parameters[i].kind == kind && m_motion->parameters[i].IsCalled(name)) return int(i);
  // Some are set in every frame.
  if (m_unknown.emplace(name).second) {
    constexpr const char* kKinds[] = {"switch", "whole number", "number", "trigger"};
    LogWarning("{}: the animator has no {} \"{}\"", GetObject().GetName(), kKinds[int(kind)], name);
  }
  return -1;
}

// Leaves values alone once there are some, so what was set while the object was off outlives
// OnEnable.
void Animator::FillParameters() {
  if (!m_parameters.empty()) return;
  for (auto& parameter : m_motion->parameters) m_parameters.push_back(parameter.initial);
}

void Animator::Set(std::string_view name, Motion::Kind kind, float value) {
  int index = FindParameter(name, kind);
  if (index < 0) return;
  FillParameters();
  m_parameters[std::size_t(index)] = value;
}

bool Animator::GetBool(std::string_view name) const {
  int index = FindParameter(name, Motion::Kind::Bool);
  if (index < 0) return false;
  return m_parameters.empty() ? m_motion->parameters[std::size_t(index)].initial : m_parameters[std::size_t(index)];
}

const std::string& Animator::GetStateName() const {
  static const std::string kNone;
  return m_motion ? GetState().name : kNone;
}

// ---------- on and off

void Animator::OnWake() {
  if (!m_motion) return;
  for (auto& state : m_motion->states) {
    auto& hooks = m_hooks.emplace_back();
    for (auto make : state.hooks) hooks.push_back(make());
  }
  for (auto& name : m_motion->properties) m_moved.push_back({MovedProperty(GetObject(), name), {}, {}});
}

void Animator::OnEnable() {
  if (!m_motion) return;
  FillParameters();
  for (auto& moved : m_moved) moved.now = moved.property.GetRest();
  Enter(0, 0, 0);
  Pose();  // or everything would flash up before the first step
}

void Animator::OnDisable() {
  for (auto& moved : m_moved) moved.property.Release();
  m_parameters.clear();
  m_state = 0;
  m_entered = false;
}

// ---------- the step

// Hooks and calls may switch the animator off, or off and on again; then it isn't in the state that it was.
void Animator::OnAnimate(float seconds) {
  if (!m_motion) return;
  // The flag is raised before the hooks run, so that one that switches the animator off can lower
  // it again.
  if (!std::exchange(m_entered, true)) Tell(&StateHook::OnEnter);
  if (m_entered) Advance(seconds);
  if (m_entered)
    if (auto* transition = FindTransition()) Take(*transition);
  if (IsRunning()) Pose();
}

void Animator::Advance(float seconds) {
  const Motion::State& state = GetState();
  m_age += seconds;
  m_done = m_age >= state.length;
  // A parameter from 0 to 1 stands in for the clock: 0.25 in a state of 2 seconds shows 0.5. The
  // state's calls aren't made then.
  if (state.timeParameter >= 0) {
    m_time = std::clamp(m_parameters[std::size_t(state.timeParameter)], 0.f, 1.f) * state.length;
    return;
  }
  m_time += seconds;
  if (state.loops) {
    // In a loop this holds only for the step in which a round ends. With a length of 1, a step of
    // 0.25 from 0.9 makes the calls up to 1, then those of the new round up to 0.15.
    m_done = m_time >= state.length;
    if (m_done) {
      Call(state.length);
      m_time = std::fmod(m_time, state.length);
      m_called = -1;
    }
  }
  if (m_entered) Call(m_time);
}

void Animator::Call(float until) {
  // Takes the calls after `from` and up to `until`; a start at -1 includes one at 0. The new bound
  // is stored first, since a handler may lead to Enter, which resets it.
  float from = std::exchange(m_called, until);
  for (auto& call : GetState().calls) {
    if (call.at <= from || call.at > until) continue;
    auto [component, handler] = FindHandler(GetObject(), call.handler);
    if (handler) Guard(call.handler, [&] { handler->call(*component); });
    if (!m_entered) return;
  }
}

const Motion::Transition* Animator::FindTransition() const {
  // A transition from any state into the present one needs a trigger; a switch that stays on would
  // restart the state in each step.
  for (auto& transition : m_motion->fromAny) {
    bool restarts = std::ranges::any_of(transition.conditions, [&](auto& condition) { return IsTrigger(condition); });
    if (Holds(transition) && (restarts || transition.to != m_state)) return &transition;
  }
  for (auto& transition : GetState().transitions)
    if (Holds(transition)) return &transition;
  return nullptr;
}

bool Animator::IsTrigger(const Motion::Condition& condition) const {
  return m_motion->parameters[std::size_t(condition.parameter)].kind == Motion::Kind::Trigger;
}

bool Animator::Holds(const Motion::Transition& transition) const {
  return (m_done || !transition.whenDone) && std::ranges::all_of(transition.conditions, [&](auto& condition) {
           return condition.holds(GetValue(condition), condition.limit);
         });
}

void Animator::Take(const Motion::Transition& transition) {
  // Used up before the hooks run, so that a trigger which they set anew is kept.
  for (auto& condition : transition.conditions)
    if (IsTrigger(condition)) m_parameters[std::size_t(condition.parameter)] = 0;
  // What the state overran goes to the next: left at 1.1 with a length of 1, it begins at 0.1.
  float left = transition.whenDone ? std::max(m_age - GetState().length, 0.f) : 0;
  Tell(&StateHook::OnLeave);
  if (!m_entered) return;
  Enter(transition.to, left, transition.blend);
  m_entered = true;
  Tell(&StateHook::OnEnter);
}

void Animator::Enter(int state, float time, float blend) {
  // This must look at the old state's tracks, so m_state changes only afterwards.
  for (std::size_t i = 0; i < m_moved.size(); ++i)  // what was at rest, others may have changed
    m_moved[i].atEntry = GetState().tracks[i].empty() ? m_moved[i].property.GetRest() : m_moved[i].now;
  m_state = state;
  m_time = m_age = time;
  m_blend = blend;
  m_called = -1;
  m_entered = m_done = m_settled = false;
}

void Animator::Tell(void (StateHook::*what)()) {
  for (auto& hook : m_hooks[std::size_t(m_state)]) {
    Guard(GetObject().GetName(), [&] { (hook.get()->*what)(); });
    if (!m_entered) return;
  }
}

// ---------- what is seen

void Animator::Pose() {
  const Motion::State& state = GetState();
  if (m_settled) return;
  // Set before the values are written, so the final pose is still applied once.
  m_settled = !state.loops && state.timeParameter < 0 && m_age >= std::max(state.length, m_blend);
  for (std::size_t i = 0; i < m_moved.size(); ++i) {
    Moved& moved = m_moved[i];
    moved.now = state.tracks[i].empty() ? moved.property.GetRest() : Find(state.tracks[i], moved);
    if (m_age < m_blend) moved.now = Lerp(moved.atEntry, moved.now, m_age / m_blend);
    // A copy, since `now` may become the start of a blend and would be multiplied by the reach a
    // second time.
    MotionValue value = moved.now;
    if (m_motion->properties[i].kind == Movable::position) {
      value.numbers[0] *= m_reach.x;
      value.numbers[1] *= m_reach.y;
    }
    moved.property.Move(value);
  }
}

// Before the first key the way begins at what was seen at entry: with that key at 0.4, time 0.1 is
// a quarter of it. A key without a value means the property's rest.
MotionValue Animator::Find(const std::vector<Motion::Key>& track, Moved& moved) const {
  auto valueOf = [&](const Motion::Key& key) { return key.value ? *key.value : moved.property.GetRest(); };
  auto next = std::ranges::upper_bound(track, m_time, {}, &Motion::Key::at);
  if (next == track.end()) return valueOf(track.back());
  bool isFirst = next == track.begin();
  float from = isFirst ? 0 : std::prev(next)->at;
  return Lerp(isFirst ? moved.atEntry : valueOf(*std::prev(next)), valueOf(*next),
              next->ease((m_time - from) / (next->at - from)));
}

}  // namespace engine
