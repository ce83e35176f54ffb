#include "core/CasualGame.h"

#include "engine/base/Log.h"

COMPONENT_FIELDS(CasualGame)

// Lies here and not with the rest of the game object, so that services can be linked without it.
engine::Handle<CasualGame> CasualGame::Get() {
  if (!_self && !std::exchange(m_errorShown, true)) engine::LogInfo("Error CasualGame has not been created yet!");
  return _self ? _self->AsGame() : nullptr;
}
