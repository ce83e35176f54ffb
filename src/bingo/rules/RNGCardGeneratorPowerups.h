#pragma once
#include "bingo/rules/RNGCardGenerator.h"

// Plans for each card where the round's power-ups act, as a part of its bingos: a tile may lie on a cell that will be
// daubed, an instant bingo counts as a pattern of one cell, and daubs stay off the cells that must not be daubed.
class RNGCardGeneratorPowerups : public RNGCardGenerator {
 public:
  using RNGCardGenerator::RNGCardGenerator;

 protected:
  void SetupPowerups(CardInfo& card, std::vector<WeightedPattern>& patterns) override;
  void FinalizePowerups(CardInfo& card) override;

 private:
  PowerupLocation PlanTile(const CardInfo& card, PowerupType type, int powerup, float daubRate);
  CellBits GetColumnsWithLateCalls(const CardInfo& card, int powerup) const;
  int BallsBefore(int powerup) const;  // called before the power-up with this number acts; the first is 1
  void FinalizePowerupLocations(CardInfo& card);
  void UpdateLateCalls(const CardInfo& card);
  const int m_interval = m_gameConfig.m_powerupConfig.GetCallInterval();  // balls from one power-up to the next
};
