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

// Runs a callback once, later. A timeout can't be called back: make the callback with engine::Bind when what it uses
// may be gone by then.
class VexoTimer {
 public:
  using Callback = std::function<void()>;
  static void SetTimeout(float waitTime, Callback callback);  // game time
  static void SetRealTimeTimeout(float waitTime, Callback callback);
  static void InvokeRepeating(float waitTime, Callback callback);  // once, despite its name
  static Routine SetTimeoutCoroutine(float waitTime, bool realTime, Callback callback);
};
