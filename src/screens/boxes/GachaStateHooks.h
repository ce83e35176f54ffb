// What the motion of an opening box tells.
#pragma once
#include <functional>

#include "engine/motion/StateHook.h"

// Passes the animator's enter and leave on to functions that the owner assigns. An empty one is
// skipped, so a hook may listen to one end only.
class GachaStateHook : public engine::StateHook {
 public:
  std::function<void()> StateEnter, StateExit;
  void OnEnter() override {
    if (StateEnter) StateEnter();
  }
  void OnLeave() override {
    if (StateExit) StateExit();
  }
};

// This and the two below differ only in type, by which GetHook finds them.
class GachaPackageEnter : public GachaStateHook {
  STATE_HOOK(GachaPackageEnter)
};
class GachaPackageGetCard : public GachaStateHook {
  STATE_HOOK(GachaPackageGetCard)
};
class GachaCardExit : public GachaStateHook {
  STATE_HOOK(GachaCardExit)
};
