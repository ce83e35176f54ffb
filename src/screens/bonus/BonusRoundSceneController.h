// The scene of a bonus game. The round before it is paid already; this game is paid once, when its screen leaves.
#pragma once
#include <memory>

#include "bingo/bonus/BonusRoundLogic.h"
#include "screens/base/LMCasualSceneController.h"
#include "screens/bonus/LMBonusRoundViewController.h"

class BonusRoundSceneController : public LMCasualSceneController {
  COMPONENT(BonusRoundSceneController, LMCasualSceneController)
 public:
  void OnSceneLoaded() override;

 protected:
  void OnFrame(float seconds) override;
  void OnQuit() override;
  virtual std::unique_ptr<BonusRoundLogic> CreateGameLogic(BonusRoundLogic::Config config,
                                                           BonusRoundLogic::Summary summary,
                                                           BonusRoundLogic::OnRoundEnded onRoundEnded) const = 0;

 private:
  void SetupGame(std::shared_ptr<const BonusRoundLogicConfig> config);
  void StartMusic() const;
  void PayOut();
  void QuitGame();

  engine::Linked<LMBonusRoundViewController> m_bonusViewController;
  std::shared_ptr<BonusRoundSummaryData> m_summaryData;
  std::unique_ptr<BonusRoundLogic> m_logic;
  bool m_bIsQuitting = false;
};
