#pragma once
#include "bingo/rules/CardGeneratorCallData.h"
#include "bingo/rules/CardInfo.h"
#include "bingo/rules/StandardCardGenerator.h"

// Decides a whole round before its first ball. For each card it draws how many bingos will come and which patterns
// complete, and picks cells that no ball will daub, so that no other pattern does. Then it chooses the numbers to call,
// numbers the cells by that plan and puts the balls in order.
class RNGCardGenerator : public StandardCardGenerator {
 public:
  explicit RNGCardGenerator(GameData& round);
  void ConfigureCards() override;

 protected:
  struct WeightedPattern {
    CellBits cells;
    float weight;  // patterns with fewer cells to daub come up more often
  };

  virtual std::vector<BingoCount> GetNumberOfBingos();
  virtual int NumBallsToRig() const { return m_gameConfig.m_totalBalls; }
  // Before the patterns of a card are chosen, and after.
  virtual void SetupPowerups(CardInfo&, std::vector<WeightedPattern>&) {}
  virtual void FinalizePowerups(CardInfo&) {}
  // The column of every extra call. The cards learn which of their cells it daubs.
  virtual std::vector<int> GetExtraCallColumnsAndCells(std::vector<CardInfo>&) { return {}; }

  std::vector<ColumnNeeds> m_columns;

 private:
  CardInfo PlanCard(BingoCount bingos);
  std::vector<CellBits> RNGShuffleBingoPatterns(std::vector<WeightedPattern> patterns);
  bool GetWinningPattern(CellBits candidate, int bingos, const std::vector<CellBits>& patterns, std::size_t next,
                         CellBits& winningPattern) const;
  int CountNeededCalls(CellBits candidate) const;
  CellBits GetEmptyPattern(CellBits winningPattern, const std::vector<CellBits>& patterns);

  std::vector<WeightedPattern> m_patterns;
  bool m_isRestricted = false;  // there are fewer balls than cells: the cards have to share them
};
