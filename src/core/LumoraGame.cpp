#include "core/LumoraGame.h"

#include "engine/base/Log.h"

// Lies here and not with the rest of the game object, so that services and screens can be linked without it.
engine::Handle<LumoraGame> LumoraGame::Get() {
  auto game = CasualGame::Get();
  return game ? game->AsLumora() : nullptr;
}

std::string LumoraGame::GetSceneName(Scenes scene) {
  const auto name = engine::EnumName(scene);
  if (name.empty()) engine::LogError("Invalid scene");
  return std::string(name);
}
