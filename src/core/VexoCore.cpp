/*
 * Passes the engine's callbacks on to the registered services. Waking publishes this object as the
 * instance and keeps it, and Initialize opens the gate that lets frames, pauses and quitting
 * through. Each round of calls goes through ForEachController, so the service after one that threw
 * still gets its turn.
 */
#include "core/VexoCore.h"

#include <algorithm>

#include "core/VexoSubroutineController.h"
#include "engine/base/Log.h"
#include "engine/platform/Application.h"
#include "engine/scene/World.h"

COMPONENT_FIELDS(VexoCore)

VexoCore* VexoCore::_self = nullptr;
bool VexoCore::m_errorShown = false;

VexoCore::VexoCore() = default;
// A vector promises no order for destroying its elements; popping from the back makes sure that a
// service goes before the older ones it may hold.
VexoCore::~VexoCore() {
  while (!m_owned.empty()) m_owned.pop_back();
}

engine::Handle<VexoCore> VexoCore::Instance() {
  // The exchange runs only when there is no instance, so a lookup that succeeds doesn't use up the
  // one message.
  if (!_self && !std::exchange(m_errorShown, true)) engine::LogInfo("Error VexoCore has not been created yet!");
  return _self;
}

// ---------- the services

void VexoCore::Create() { m_vexoSubroutineController = Register(std::make_unique<VexoSubroutineController>()); }

bool VexoCore::IsOnline() { return engine::IsNetworkReachable(); }

void VexoCore::RegisterController(VexoController& controller) {
  if (std::find(m_baseControllers.begin(), m_baseControllers.end(), &controller) != m_baseControllers.end()) {
    return engine::LogInfo("Duplicate controller was not registered: {}", TypeName(controller));
  }
  m_baseControllers.push_back(&controller);
}

template <class Call>
bool VexoCore::ForEachController(Call call) {
  bool allWell = true;
  // A call must not register a service: push_back may move the vector that this loop is walking.
  for (VexoController* controller : m_baseControllers) {
    try {
      call(*controller);
    } catch (const std::exception& error) {
      allWell = false;
      engine::LogError("{}: {}", TypeName(*controller), error.what());
    } catch (...) {
      allWell = false;
      engine::LogError("{}: failed with something that is no exception", TypeName(*controller));
    }
  }
  return allWell;
}

bool VexoCore::Initialize() {
  ForEachController([](VexoController& controller) { controller.Initialize(); });
  m_bInitialized = true;
  return true;
}

bool VexoCore::LoadContent(const std::function<void()>& onLoadComplete) {
  bool noneThrew = ForEachController([](VexoController& controller) { controller.LoadContent(); });
  // Runs even when a service threw; only the return value tells of that.
  if (onLoadComplete) onLoadComplete();
  return noneThrew;
}

bool VexoCore::UpdateGame(float deltaTime) {
  if (!m_bInitialized) return false;
  ForEachController([deltaTime](VexoController& controller) { controller.Update(deltaTime); });
  return true;
}

void VexoCore::Cleanup() {
  ForEachController([](VexoController& controller) { controller.Cleanup(); });
}

void VexoCore::OnDataUpdated() {
  ForEachController([](VexoController& controller) { controller.OnDataUpdated(); });
}

// ---------- what the engine tells

void VexoCore::OnWake() {
  _self = this;
  m_bInitialized = false;
  engine::World::Get().Keep(GetObject());
}

void VexoCore::OnEarlyFrame(float seconds) {
  if (m_bInitialized) UpdateGame(seconds);
}

void VexoCore::OnPause(bool paused) {
  if (m_bInitialized) OnGamePaused(paused);
}

void VexoCore::OnQuit() {
  if (m_bInitialized) OnGameQuit();
}

void VexoCore::OnDestroy() {
  // Comes before the instance is withdrawn, so services can still find it while they clean up.
  Cleanup();
  // If another object has woken since, the instance is that one and stays.
  if (_self == this) _self = nullptr;
}
