// Something that is to happen later, and may be made to happen now. Its owner steps it once a frame:
//
//   if (m_delay && m_delay->Update(seconds)) m_delay.reset();
//
// One that is made without any time left never calls back by itself: whoever has nothing to wait for acts at once. The
// callback may put another timer in this one's place.
#pragma once
#include <functional>
#include <optional>
#include <utility>

class LMManualTimer {
 public:
  using Callback = std::function<void()>;
  explicit LMManualTimer(float delay = 1, Callback onTimeComplete = {})
      : m_fTimeUntilFire(delay), m_onTimeComplete(std::move(onTimeComplete)) {}

  // True once it has fired.
  bool Update(float frameTime) {
    if (m_fTimeUntilFire <= 0) return true;
    m_fTimeUntilFire -= frameTime;
    if (m_fTimeUntilFire > 0) return false;
    Fire();
    return true;
  }

  void Fire() {
    m_fTimeUntilFire = -1;
    if (auto call = m_onTimeComplete) call();
  }

 private:
  float m_fTimeUntilFire;
  Callback m_onTimeComplete;
};

// For an owner that lets its timer's callback set the next one: the old one is taken out before it fires.
inline void StepTimer(std::optional<LMManualTimer>& timer, float frameTime, bool fireNow = false) {
  if (!timer) return;
  auto running = std::move(*timer);
  timer.reset();
  if (fireNow) return running.Fire();
  if (!running.Update(frameTime)) timer = std::move(running);
}
