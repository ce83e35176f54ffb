/*
 * Waits are routines that advance by one step a frame. A timeout is itself such a routine: it
 * steps a VexoDelay of its own and runs the callback in the very step in which that delay ends.
 */
#include "core/VexoTimer.h"

#include "engine/platform/Application.h"
#include "engine/scene/World.h"

Routine VexoDelay::WaitForTime(float secondsLeft) {
  while (secondsLeft > 0) {
    // Subtracts before it yields, so the first step's frame counts: 0.5 seconds at 0.2 a frame
    // yield three times.
    secondsLeft -= engine::World::Get().GetFrameTime();
    co_await NextFrame{};
  }
}

Routine VexoDelay::WaitForRealTime(float seconds) {
  double deadline = engine::RealTime() + seconds;
  while (engine::RealTime() < deadline) co_await NextFrame{};
}

Routine VexoTimer::SetTimeoutCoroutine(float waitTime, bool realTime, Callback callback) {
  VexoDelay delay(waitTime, realTime);
  while (delay.Run()) co_await NextFrame{};
  callback();
}

void VexoTimer::SetTimeout(float waitTime, Callback callback) {
  VexoSubroutineController::StartCoroutine(SetTimeoutCoroutine(waitTime, false, std::move(callback)));
}

void VexoTimer::SetRealTimeTimeout(float waitTime, Callback callback) {
  VexoSubroutineController::StartCoroutine(SetTimeoutCoroutine(waitTime, true, std::move(callback)));
}

void VexoTimer::InvokeRepeating(float waitTime, Callback callback) { SetTimeout(waitTime, std::move(callback)); }
