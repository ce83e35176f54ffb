// Sits on a state of an animator and hears when it is entered and left. Every animator has hooks of its own.
//
//   class DoorOpened : public engine::StateHook {
//     STATE_HOOK(DoorOpened)                       // in a motion file, below a state: + DoorOpened
//    public:
//     std::function<void()> onOpened;
//     void OnLeave() override { ... }
//   };
//   animator->GetHook<DoorOpened>()->onOpened = ...
#pragma once
#include <memory>
#include <string_view>

namespace engine {

class StateHook {
 public:
  virtual ~StateHook() = default;
  virtual void OnEnter() {}
  virtual void OnLeave() {}
};

using StateHookMaker = std::unique_ptr<StateHook> (*)();
bool RegisterStateHook(std::string_view name, StateHookMaker make);
StateHookMaker FindStateHook(std::string_view name);  // none when there is no such class

#define STATE_HOOK(Type)                                             \
 private:                                                            \
  inline static const bool s_registered = engine::RegisterStateHook( \
      #Type, []() -> std::unique_ptr<engine::StateHook> { return std::make_unique<Type>(); });

}  // namespace engine
