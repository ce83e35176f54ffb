#pragma once
#include "bingo/round/LMGameLogic.h"
#include "core/VexoController.h"

class LMGameController;

// The screen of a round hears all that the round tells, and when it starts and ends.
class IGameScreen : public IGameLogicViewBinding {
 public:
  virtual void OnGameCreated(LMGameController&) {}              // the cards are there; tiles were told of before
  virtual void OnRoundStarting(float /*secondsUntilStart*/) {}  // on every frame of the countdown
  virtual void OnRoundEnded(float /*secondsUntilQuit*/) {}      // on every frame after the last ball
  virtual void QuitGame() {}                                    // once: time to go on to the summary
};

// Drives one round for the scene that shows it:
//
//   LMGameController game(std::make_shared<LMGameSummaryData>(config), screen);
//   game.NewGame(config);          // takes the coins
//   game.StartGameCountdown();
//   game.Update(deltaTime);        // on every frame, until QuitGame
//
// The scene owns it. It is no service of the game.
class LMGameController : public VexoController {
 public:
  LMGameController(std::shared_ptr<LMGameSummaryData> summary, IGameScreen& screen)
      : m_gameSummaryData(std::move(summary)), m_screen(screen) {}

  void NewGame(std::shared_ptr<const LMGameLogicConfig> config);
  void StartGameCountdown();
  void Update(float deltaTime) override;

  // ---------- from the player
  void OnCellTouched(int column, int row, int cardIndex) {
    if (!m_isQuitting) m_activeLogic->OnCellTouched(column, row, cardIndex);  // what it has brought is counted by then
  }
  void SkipToNextBallCall();
  void SkipCelebration() { OnGameEnded(); }  // for who doesn't want to see it, once the round is over

  bool IsRoundOver() const;  // all balls were called; what is left is the celebration
  void OnXPObjectClicked(int powerLevel) { m_gameSummaryData->AwardClickReward(powerLevel); }

  LMGameLogic& GetLogic() const { return *m_activeLogic; }
  const std::shared_ptr<LMGameSummaryData> m_gameSummaryData;

 private:
  void OnGameEnded();

  IGameScreen& m_screen;
  std::shared_ptr<const LMGameLogicConfig> m_gameConfig;
  std::unique_ptr<LMGameLogic> m_activeLogic;
  bool m_isQuitting = false;
  float m_timeUntilRoundStart = 5;
  float m_timeSinceRoundEnded = 0;
};
