#pragma once
#include <memory>

#include "bingo/rules/BingoValidator.h"
#include "bingo/rules/CardData.h"
#include "bingo/rules/GameLogicConfig.h"
#include "bingo/rules/GameSummaryData.h"

class GameLogic;

// The state of one round: its cards, its balls and how far they are called.
class GameData {
 public:
  GameData(GameLogic& logic, std::shared_ptr<const GameLogicConfig> config, std::shared_ptr<GameSummaryData> summary,
           engine::Random& random);

  GameLogic& m_gameLogic;
  const std::shared_ptr<const GameLogicConfig> m_logicData;
  const std::shared_ptr<GameSummaryData> m_gameSummaryData;
  engine::Random& m_random;
  const BingoValidator m_validator;

  std::vector<std::unique_ptr<CardData>> m_bingoCards;
  std::vector<BallData> m_bingoBalls;       // all 75, in the order of the calls
  std::vector<PowerupData> m_gamePowerups;  // in the order in which they fire
  int m_currentBallIndex = -1;              // the first ball of the latest call
  int m_totalRoundCallLimit;                // balls that may be called
  int m_totalRoundBingos = 0;

  bool CallBall();  // false: no ball is left
  int GetTotalPlayerBingos() const;
  float GetTotalBonusRoundPoints() const;  // of the daubed cells of all cards
  int GetMaxPlayerBingos() const { return m_logicData->m_totalCards * m_logicData->m_maxBingosPerCard; }

  // Reward tiles, placed by what is planned for the cards.
  void AddRewardToAllCells(const std::shared_ptr<CardCellReward>& reward);
  void AddRewardToAllCards(const std::shared_ptr<CardCellReward>& reward);
  void AddRewardToRandomCell(const std::shared_ptr<CardCellReward>& reward, bool daubbed);
  // For a bingo through the cell, on a card with at least so many planned bingos if there is one. `unique` keeps it off
  // cells that have such a tile. Answers the cell, or none when no cell fits.
  CardCellData* AddBingoRewardToRandomCell(const std::shared_ptr<CardCellReward>& reward, bool daubbed,
                                           int minBingoCount, bool unique);
};
