/*
 * Keeps the clock of one tween and fires its two callbacks. Update adds the frame time and returns
 * true while an heir is to write its value; past the duration it calls the virtual OnFinalize,
 * through which heirs set the end state. SkipAnimation leaves by that same door.
 */
#include "ui/tweens/VexoAnimBase.h"

#include "core/VexoController.h"
#include "engine/base/Log.h"

VexoAnimBase::VexoAnimBase(float duration, float startDelay) : m_currentTime(-startDelay), m_startDelay(startDelay) {
  SetDuration(duration);
}

void VexoAnimBase::SetDuration(float seconds) {
  // The negated comparison also catches NAN, for which `seconds < 0` would be false. The old
  // duration stays.
  if (!(seconds >= 0)) return engine::LogWarning("NAN or negative duration sent to VexoAnim!");
  m_duration = seconds;
}

bool VexoAnimBase::Update(float deltaTime) {
  if (m_complete || m_paused) return false;
  m_currentTime += deltaTime;
  if (m_currentTime > m_duration) {
    if (m_loop) {
      // The overshoot is dropped, and true lets the heir write its value for time 0 in this frame.
      m_currentTime = 0;
      return true;
    }
    OnFinalize();
    return false;
  }
  if (m_currentTime < 0) return false;
  if (!m_started) HandleOnStart();
  return !m_complete;  // the call may have skipped it
}

void VexoAnimBase::HandleOnStart() {
  // The flag is set before the callback runs, so a skip from inside it goes straight to
  // OnFinalize.
  if (std::exchange(m_started, true)) return engine::LogWarning("HandleOnStart called multiple times!");
  try {
    if (m_onStart) m_onStart();
  } catch (const std::exception& error) {
    engine::LogWarning("VexoAnim OnStart: {}", error.what());
  }
}

void VexoAnimBase::OnFinalize() {
  if (m_complete) {
    return engine::LogWarning("OnFinalize called on already completed animation! - {}", TypeName(typeid(*this)));
  }
  m_complete = true;
  try {
    if (m_onComplete) m_onComplete();
  } catch (const std::exception& error) {
    engine::LogWarning("VexoAnim OnComplete: {}: {}", TypeName(typeid(error)), error.what());
  }
}

void VexoAnimBase::SkipAnimation() {
  if (!m_started) {
    HandleOnStart();
    if (m_complete) return;
  }
  // Set before OnFinalize, so the completion callback can already see it.
  m_skipped = true;
  OnFinalize();
}

void VexoAnimBase::ResetAnimation() {
  m_complete = m_skipped = false;
  m_currentTime = -m_startDelay;
}

void VexoAnimBase::SetInterpolationMode(VexoAnimEaseType type) {
  // Relies on the order of the enum: what stands after EaseInOutSin gets the warning and Linear.
  if (type >= VexoAnimEaseType::Linear && type <= VexoAnimEaseType::EaseInOutSin) {
    m_ease = VexoAnimEase::ForType(type);
    return;
  }
  auto name = engine::EnumName(type);
  engine::LogWarning("No interpolation function provided! value=={}",
                     name.empty() ? std::to_string(int(type)) : std::string(name));
  m_ease = VexoAnimEase::Linear;
}

float VexoAnimBase::WarnOfNoCurve() {
  engine::LogWarning("VexoAnim: No interpolation function was provided!");
  return 0;
}

void VexoAnimBase::SetTraversalMethod(VexoAnimTraversalType type) {
  if (type == VexoAnimTraversalType::Linear) m_traversal = VexoAnimTraversal::LinearVector;
  if (type == VexoAnimTraversalType::Bezier) m_traversal = VexoAnimTraversal::BezierVector;
}

engine::Vec3 VexoAnimBase::TraversePoints(std::span<const engine::Vec3> points, float progress) const {
  if (m_traversal) return m_traversal(points, progress);
  engine::LogWarning("VexoAnim: No Traversal functions provided");
  return {};
}
