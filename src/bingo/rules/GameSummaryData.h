#pragma once
#include "bingo/rules/CardCellReward.h"

// What a round tells about its result while it runs. As it stands here it keeps nothing.
class GameSummaryData {
 public:
  virtual ~GameSummaryData() = default;
  virtual void AddCardCellRewards(int /*cardIndex*/, const CellRewards&) {}
  virtual void UpdateTotalBingos(int /*cardIndex*/, int /*totalBingos*/) {}
  virtual void RecordJackpotTile(int /*count*/) {}
  virtual int GetJackpotTileCount() { return 0; }
  virtual void AwardBonusPoints(float /*points*/) {}
  virtual float GetBonusPoints() const { return 0; }
};
