#include "screens/prizewheel/PrizeWheelSceneController.h"

#include "engine/platform/Settings.h"

COMPONENT_FIELDS(PrizeWheelSceneController)

void PrizeWheelSceneController::OnSceneLoaded() {
  BonusRoundSceneController::OnSceneLoaded();
  engine::DeviceSettings().SetText("last_sceneview", "PrizeWheel");
}

std::unique_ptr<BonusRoundLogic> PrizeWheelSceneController::CreateGameLogic(
    BonusRoundLogic::Config config, BonusRoundLogic::Summary summary,
    BonusRoundLogic::OnRoundEnded onRoundEnded) const {
  return std::make_unique<LMPrizeWheelLogic>(std::move(config), std::move(summary), std::move(onRoundEnded));
}
