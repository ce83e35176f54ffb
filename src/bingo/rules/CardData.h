#pragma once
#include <span>
#include <string>

#include "bingo/rules/BingoData.h"
#include "bingo/rules/CardCellData.h"
#include "bingo/rules/PowerupData.h"

class GameData;

// One card of a round.
class CardData {
 public:
  // Without planned cells the card deals itself random numbers.
  CardData(GameData& round, int cardIndex, int rngBingoCount = 0, std::span<const CardGeneratorCell> cells = {},
           std::vector<PowerupLocation> rewardSpots = {});
  CardData(const CardData&) = delete;
  CardData& operator=(const CardData&) = delete;

  GameData& m_gameData;
  const int m_cardIndex;
  const int m_maxBingos;                           // a card with that many takes no more daubs
  const int m_rngBingoCount;                       // planned bingos
  std::vector<std::vector<CardCellData>> m_cells;  // by column, then row
  std::vector<PowerupLocation> m_rewardSpots;      // where the coming power-ups act, the next one first
  BingoList m_validBingos;                         // those that count
  BingoList m_nearBingos;                          // patterns that lack one cell, for the screens

  int GetBingoCount() const { return int(m_validBingos.size()); }
  bool IsCardLocked() const { return GetBingoCount() >= m_maxBingos; }
  float GetBonusRoundPoints() const;  // of the daubed cells
  std::string GetString() const;      // the numbers, for a log

  // The cell, unless the card takes no more daubs or has no such cell.
  CardCellData* GetValidCell(int column, int row);
  void DaubCard(int column, int row, bool isPowerupDaub, bool validateBingo);
  void AddFreeDaub(int column, int row, bool validateBingo);
  void OnBallCalled(std::span<const BallData> balls);

  // Takes over what a check has found, cut down to what the card may count. Tells whether the count changed.
  bool UpdateBingoCount(BingoList& bingos);

  // A power-up daubs a cell whose number wasn't called yet, or puts a tile on the blank cell with the fewest. On a card
  // without such a cell nothing happens.
  void DaubBestCell();
  void SpawnRewardOnCard(const std::shared_ptr<CardCellReward>& reward);
  // So many different cells that are blank and weren't called yet, or as many as there are.
  std::vector<CardCellData*> GetUniqueUndaubbedCells(int count);

  // A cell by its plan: daubed or not, on so many planned bingos (0: on none, -1: on any number). When there is none
  // the wishes are lowered step by step; in the end there may be no cell.
  CardCellData* GetRandomRNGCell(bool rngDaubbed, int minBingoCount, bool excludeBingoRewards, bool includeFreeCell);

 private:
  template <class Fits>
  std::vector<CardCellData*> FindCellsThat(Fits fits);
  template <class Fits>
  CardCellData* PickCellThat(Fits fits);
};
