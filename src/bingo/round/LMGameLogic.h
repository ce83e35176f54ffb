#pragma once
#include "bingo/round/LMGameSummaryData.h"
#include "bingo/rules/GameLogic.h"

// One round of this game on its clock: it places the round's tiles, calls the balls in time, lets bingos win jackpots,
// and knows when the round is over.
class LMGameLogic : public GameLogic {
 public:
  enum class GameState { Idle, Waiting, Starting, InProgress, RoundOver };

  using GameLogic::GameLogic;
  void Configure(std::shared_ptr<const LMGameLogicConfig> config, std::shared_ptr<LMGameSummaryData> summary);

  // The clock runs only while the round is in progress. False at any other time.
  bool Update(float deltaTime);
  void SetCurrentGameTime(float seconds) { m_fCurrentGameTime = seconds; }
  void SkipToNextBallCall() { m_fCurrentGameTime = m_fNextBallCallTime; }

  GameState GetGameState() const { return m_currentState; }
  void SetGameState(GameState newState);

  std::vector<CardCellData*> m_JackpotCells;  // where the jackpot tiles were put

 private:
  void OnJackpotTileCollected(CardCellData& cell) override;
  void SpawnDaubRewards();
  void SpawnCollectionTiles();
  void SpawnJackpotTiles();
  void SpawnMasteryTiles();
  bool ProcessGameLogic();
  bool CheckRoundEndConditions() const;
  float CallNewBall();  // seconds until the next one; below 0 when there was none to call

  GameState m_currentState = GameState::Idle;
  std::shared_ptr<const LMGameLogicConfig> m_gameLogicConfig;
  std::shared_ptr<LMGameSummaryData> m_summary;
  int m_bingosAtLastCall = 0;
  float m_fNextBallCallTime = 0;  // seconds on the round's clock
  float m_fCurrentGameTime = 0;
};
