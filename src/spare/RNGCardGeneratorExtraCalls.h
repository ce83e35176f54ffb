#pragma once
#include "bingo/rules/RNGCardGeneratorPowerups.h"

// For rounds that offer more balls after the last one. It also plans how many bingos a card has by then and which cells
// the extra calls daub to complete the others.
class RNGCardGeneratorExtraCalls : public RNGCardGeneratorPowerups {
 public:
  using RNGCardGeneratorPowerups::RNGCardGeneratorPowerups;

 protected:
  std::vector<BingoCount> GetNumberOfBingos() override;
  int NumBallsToRig() const override { return m_gameConfig.m_totalBalls + m_gameConfig.m_availableExtraCalls; }
  std::vector<int> GetExtraCallColumnsAndCells(std::vector<CardInfo>& cards) override;

 private:
  struct OpenCard;
  int ChooseColumn(const std::vector<OpenCard>& cards);
  void ChooseCell(OpenCard& card, int column, int callsLeft);
  std::vector<int> ShuffledIndices(int count);
};
