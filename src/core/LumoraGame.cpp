#include "core/LumoraGame.h"

#include <array>

#include "engine/base/Log.h"

// Lies here and not with the rest of the game object, so that services and screens can be linked without it.
engine::Handle<LumoraGame> LumoraGame::Get() {
  auto game = CasualGame::Get();
  return game ? game->AsLumora() : nullptr;
}

std::string LumoraGame::GetSceneName(Scenes scene) {
  static constexpr std::array kNames{"Splash",          "GameSetup", "Game",        "GameSummary", "StageMastery",
                                     "UserProfile",     "Lobby",     "FiftyFifty",  "PrizeWheel",  "Inbox",
                                     "CollectionEvent", "Goals",     "Leaderboard", "League",      "TeamEvent"};
  if (size_t(scene) < kNames.size()) return kNames[size_t(scene)];
  engine::LogError("Invalid scene");
  return "";
}
