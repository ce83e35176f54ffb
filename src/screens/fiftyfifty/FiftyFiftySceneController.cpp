#include "screens/fiftyfifty/FiftyFiftySceneController.h"

COMPONENT_FIELDS(FiftyFiftySceneController)

std::unique_ptr<BonusRoundLogic> FiftyFiftySceneController::CreateGameLogic(
    BonusRoundLogic::Config config, BonusRoundLogic::Summary summary,
    BonusRoundLogic::OnRoundEnded onRoundEnded) const {
  return std::make_unique<LMFiftyFiftyLogic>(std::move(config), std::move(summary), std::move(onRoundEnded));
}
