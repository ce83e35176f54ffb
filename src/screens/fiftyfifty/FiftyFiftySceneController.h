#pragma once
#include "screens/bonus/BonusRoundSceneController.h"

class FiftyFiftySceneController : public BonusRoundSceneController {
  COMPONENT(FiftyFiftySceneController, BonusRoundSceneController)
 protected:
  std::unique_ptr<BonusRoundLogic> CreateGameLogic(BonusRoundLogic::Config config, BonusRoundLogic::Summary summary,
                                                   BonusRoundLogic::OnRoundEnded onRoundEnded) const override;
};
