// Waiting, in game time or in real time.
#pragma once
#include <functional>

#include "core/VexoSubroutineController.h"

// A countdown that its owner steps once a frame for as long as it answers true. It counts from the first step.
class VexoDelay {
 public:
  VexoDelay(float seconds, bool bRealTime) : action(bRealTime ? WaitForRealTime(seconds) : WaitForTime(seconds)) {}
  bool Run() { return action.Run(); }

  static Routine WaitForTime(float secondsLeft);
  static Routine WaitForRealTime(float seconds);

 private:
  VexoSubroutine action;
};

// Runs a callback once, later, unless its owner is gone by then:
//
//   VexoTimer::SetTimeout(this, 0.5f, [this] { Hide(); });
class VexoTimer {
 public:
  using Callback = std::function<void()>;
  template <class Owner>
  static void SetTimeout(Owner* owner, float waitTime, Callback callback) {  // game time
    SetTimeout(waitTime, engine::Bind(owner, std::move(callback)));
  }
  static void SetTimeout(float waitTime, Callback callback);
  static void SetRealTimeTimeout(float waitTime, Callback callback);
  static void InvokeRepeating(float waitTime, Callback callback);  // once, despite its name
  static Routine SetTimeoutCoroutine(float waitTime, bool realTime, Callback callback);
};
