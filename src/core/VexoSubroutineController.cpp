#include "core/VexoSubroutineController.h"

#include "engine/base/Log.h"

VexoSubroutineController* VexoSubroutineController::_self = nullptr;

VexoSubroutineController::VexoSubroutineController() { _self = this; }
VexoSubroutineController::~VexoSubroutineController() {
  if (_self == this) _self = nullptr;
}

void VexoSubroutineController::StartCoroutine(Routine routine, RoutineOwner owner) {
  if (_self) return _self->Start(std::move(routine), std::move(owner));
  engine::LogInfo("Error VexoSub not available!");
}

void VexoSubroutineController::Start(Routine routine, RoutineOwner owner) {
  activeSubroutines.push_back(std::make_shared<VexoSubroutine>(std::move(routine), std::move(owner)));
}

void VexoSubroutineController::Update(float /*deltaTime*/) {
  // Routines that start during the pass lie behind those that it walks, and wait for the next one.
  for (std::size_t i = activeSubroutines.size(); i-- > 0;) {
    auto running = activeSubroutines[i];  // held, since a step may lead to Cleanup
    bool goesOn = false;
    try {
      goesOn = running->Run();
    } catch (const std::exception& error) {
      engine::LogInfo("{}", error.what());
    } catch (...) {
      engine::LogInfo("A routine failed with something that is no exception");
    }
    if (i >= activeSubroutines.size() || activeSubroutines[i] != running) return;  // all were dropped
    if (!goesOn) activeSubroutines.erase(activeSubroutines.begin() + std::ptrdiff_t(i));
  }
}

void VexoSubroutineController::Cleanup() {
  VexoController::Cleanup();
  std::exchange(activeSubroutines, {});  // what a routine holds may start others while it goes
}
