// One tween: a clock that runs from minus its delay to its duration, a curve, and calls at both ends. Its heirs write a
// value into something on the screen at every step.
#pragma once
#include <functional>
#include <memory>

#include "ui/tweens/VexoAnimEase.h"
#include "ui/tweens/VexoAnimTraversal.h"

class VexoAnimBase {
 public:
  using Callback = std::function<void()>;

  explicit VexoAnimBase(float duration, float startDelay = 0);
  virtual ~VexoAnimBase() = default;
  VexoAnimBase(const VexoAnimBase&) = delete;
  VexoAnimBase& operator=(const VexoAnimBase&) = delete;

  virtual void SkipAnimation();          // to its end state, at once, with both calls
  virtual bool Update(float deltaTime);  // whether it is running, so that its value is to be written
  virtual void OnFinalize();             // writes the end state; heirs call this one last

  float GetDuration() const { return m_duration; }
  void SetDuration(float seconds);  // a negative one is refused
  float GetCurrentTime() const { return m_currentTime; }
  void SetOnStart(Callback callback) { m_onStart = std::move(callback); }
  void SetOnComplete(Callback callback) { m_onComplete = std::move(callback); }

  bool IsComplete() const { return m_complete; }
  bool HasBeenSkipped() const { return m_skipped; }
  bool IsPaused() const { return m_paused; }
  void Pause() { m_paused = true; }
  void Continue() { m_paused = false; }
  void Loop(bool loop) { m_loop = loop; }  // then it ends only when it is skipped
  bool IsLooping() const { return m_loop; }
  void ResetAnimation();  // back to the start of its delay; the start call doesn't come again
  void HandleOnStart();

  void SetInterpolationMode(VexoAnimEaseType type);
  float EaseTime(float time, float start, float change, float duration) const {
    if (duration == 0) return time;
    return m_ease ? m_ease(time, start, change, duration) : WarnOfNoCurve();
  }
  void SetTraversalMethod(VexoAnimTraversalType type);
  engine::Vec3 TraversePoints(std::span<const engine::Vec3> points, float progress) const;

 protected:
  float GetEndProgress() const { return m_ease == VexoAnimEase::Punch ? 0 : 1; }

 private:
  static float WarnOfNoCurve();

  // What every step reads lies together.
  float m_duration = 0;
  float m_currentTime;
  bool m_complete = false, m_paused = false, m_started = false, m_loop = false, m_skipped = false;
  VexoAnimEase::Function m_ease = nullptr;
  VexoAnimTraversal::Function m_traversal = nullptr;
  float m_startDelay;
  Callback m_onStart, m_onComplete;
};

using VexoAnimPtr = std::shared_ptr<VexoAnimBase>;
