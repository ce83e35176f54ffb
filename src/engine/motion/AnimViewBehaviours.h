// How an item of a screen that is shown and hidden by an animator learns that this is done: one hook sits on the state
// in which it appears, one on the state in which it goes. A call that was set stays until another one is.
#pragma once
#include <functional>

#include "engine/motion/StateHook.h"

class AnimViewBaseShowBehaviour : public engine::StateHook {
  STATE_HOOK(AnimViewBaseShowBehaviour)
 public:
  std::function<void()> OnShowFinished;
  void OnLeave() override {
    auto call = OnShowFinished;  // it may set the next one
    if (call) call();
  }
};

class AnimViewBaseHideBehaviour : public engine::StateHook {
  STATE_HOOK(AnimViewBaseHideBehaviour)
 public:
  std::function<void()> OnHideFinished;
  void OnLeave() override {
    auto call = OnHideFinished;
    if (call) call();
  }
};
