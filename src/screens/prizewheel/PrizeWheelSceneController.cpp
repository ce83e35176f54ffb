#include "screens/prizewheel/PrizeWheelSceneController.h"

COMPONENT_FIELDS(PrizeWheelSceneController)

std::unique_ptr<BonusRoundLogic> PrizeWheelSceneController::CreateGameLogic(
    BonusRoundLogic::Config config, BonusRoundLogic::Summary summary,
    BonusRoundLogic::OnRoundEnded onRoundEnded) const {
  return std::make_unique<LMPrizeWheelLogic>(std::move(config), std::move(summary), std::move(onRoundEnded));
}
