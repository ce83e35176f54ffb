// Steps every running routine once a frame, the newest first.
#pragma once
#include <memory>
#include <vector>

#include "core/Routine.h"
#include "core/VexoController.h"

class VexoSubroutine {
public:
  explicit VexoSubroutine(Routine routine) : m_subroutine(std::move(routine)) {}
  bool Run() { return m_subroutine.Step(); }

private:
  Routine m_subroutine;
};

class VexoSubroutineController : public VexoController {
public:
  VexoSubroutineController();
  ~VexoSubroutineController() override;
  static VexoSubroutineController* Get() { return _self; }
  static bool IsAvailable() { return _self; }

  // The routine takes its first step on the next pass. When it belongs to an owner, it ends with that owner.
  static void StartCoroutine(Routine routine);
  static void StartCoroutine(Routine routine, engine::Living* owner);
  void Start(Routine routine);

  void Update(float deltaTime) override;
  void Cleanup() override;

private:
  static VexoSubroutineController* _self;
  std::vector<std::unique_ptr<VexoSubroutine>> activeSubroutines;  // oldest first
};
