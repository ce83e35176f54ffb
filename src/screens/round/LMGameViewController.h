// Stands between the round and its screen: passes on what happens, and what the player does the other way. A few things
// it does by itself: it lets the balls be called out one after the other, and lightning strike.
#pragma once
#include <deque>

#include "bingo/round/LMGameController.h"
#include "screens/round/LMGameView.h"
#include "screens/round/effects/VFXController.h"
#include "screens/topbar/HUDMenuView.h"
#include "ui/views/CasualViewController.h"

class LMGameSceneController;
class OkPopup;

class LMGameViewController : public CasualViewController, public IGameScreen {
  COMPONENT(LMGameViewController, CasualViewController)
  HANDLERS(LMGameViewController, ConfirmExit)
 public:
  void PrepareGameView(std::shared_ptr<const LMGameLogicConfig> config);  // before the round is made
  void HideGameView(std::function<void()> onHidden);

  // ---------- from the round
  void OnGameCreated(LMGameController& roundController) override;
  void OnRoundStarting(float secondsUntilStart) override;
  void OnRoundEnded(float secondsUntilQuit) override;
  void QuitGame() override;
  void OnBallCalled(std::span<const BallData> balls, std::span<const BallData> nextBalls) override;
  void OnCellStateChanged(CardCellData& cell, bool validateBingo) override;
  void OnCardStateChanged(CardData& card) override;
  void OnBingosChanged(int bingosOfTheCard) override;
  void OnCellRewardAdded(CardCellData& cell) override;
  void OnPowerupsRolled(const std::vector<PowerupData>& powerups) override;
  void OnPowerupActivated(const PowerupData& powerup) override;
  void OnPowerupLevelChanged(const PowerupData& powerup) override;
  void OnBonusPointsChanged(float total) override;
  void OnJackpotWon(int winningIndex, const std::vector<std::shared_ptr<Jackpot>>& jackpots,
                    CardCellData& cell) override;
  void StopReels() override;

  // ---------- from the screen
  void OnCellTouched(CardCellData& cell);
  void RequestNextBallCall();
  void OnXPObjectClicked(int level);
  const LMGameLogicConfig& GetConfig() const { return *m_gameConfig; }
  LMGameController* GetGameController() const;

  // ---------- the menu, and the way out
  void OnMenuResume();
  void OnMenuSettings();
  void OnMenuExit();
  void ConfirmExit();
  bool ConfirmClosing();  // of the window; false when nothing is lost by it, or he has been asked

 private:
  void AskToGiveUp(std::function<void()> onGivenUp);
  LMGameSceneController& Scene() const;
  void SetupHUD();
  void ShowGameTip();
  void LoadDauber();
  void PlayNextBallSound(bool dequeue);
  void StrikeBetweenJackpots();
  engine::Object* FindCell(const CardCellData& cell) const;  // on the screen; a card may have no place there

  engine::Linked<HUDMenuView> m_HUDMenuView;
  engine::Linked<LMGameView> m_gameView;
  engine::Linked<VFXController> m_vfxController;
  std::shared_ptr<const LMGameLogicConfig> m_gameConfig;
  std::deque<BallData> m_pendingAudioCalls;  // the first one is being called out
  engine::Handle<OkPopup> m_ExitPopUp;
};
