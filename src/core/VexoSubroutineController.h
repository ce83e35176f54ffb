// Steps every running routine once a frame, the newest first.
#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "core/Routine.h"
#include "core/VexoController.h"

using RoutineOwner = std::optional<engine::Handle<engine::Living>>;  // a pointer to it will do

class VexoSubroutine {
 public:
  explicit VexoSubroutine(Routine routine, RoutineOwner owner = {})
      : m_subroutine(std::move(routine)), m_owner(std::move(owner)) {}
  // One step; false once there is nothing more to run.
  bool Run() { return (!m_owner || *m_owner) && m_subroutine.Step(); }

 private:
  Routine m_subroutine;
  RoutineOwner m_owner;
};

class VexoSubroutineController : public VexoController {
 public:
  VexoSubroutineController();
  ~VexoSubroutineController() override;
  static VexoSubroutineController* Get() { return _self; }
  static bool IsAvailable() { return _self; }

  // The routine takes its first step on the next pass. One with an owner ends when its owner is gone.
  static void StartCoroutine(Routine routine, RoutineOwner owner = {});
  void Start(Routine routine, RoutineOwner owner = {});

  void Update(float deltaTime) override;
  void Cleanup() override;  // drops all routines without a word to them

 private:
  static VexoSubroutineController* _self;
  std::vector<std::shared_ptr<VexoSubroutine>> activeSubroutines;  // oldest first
};
