#include "screens/fiftyfifty/FiftyFiftySceneController.h"

#include "engine/platform/Settings.h"

COMPONENT_FIELDS(FiftyFiftySceneController)

void FiftyFiftySceneController::OnSceneLoaded() {
  BonusRoundSceneController::OnSceneLoaded();
  engine::DeviceSettings().SetText("last_sceneview", "FiftyFifty");
}

std::unique_ptr<BonusRoundLogic> FiftyFiftySceneController::CreateGameLogic(
    BonusRoundLogic::Config config, BonusRoundLogic::Summary summary,
    BonusRoundLogic::OnRoundEnded onRoundEnded) const {
  return std::make_unique<LMFiftyFiftyLogic>(std::move(config), std::move(summary), std::move(onRoundEnded));
}
