#include "screens/summary/GameSummarySceneController.h"

#include "core/LumoraGame.h"

COMPONENT_FIELDS(GameSummarySceneController)

// The screens that can be left for here lead back to the setup screen.
std::string GameSummarySceneController::GetReportedName() const { return LumoraGame::GetSceneName(Scenes::GameSetup); }
