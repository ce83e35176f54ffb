#pragma once
#include "bingo/rules/DeterministicPowerupLogic.h"

// What each power-up of the game does to the cards that aren't full.
class LMPowerupLogic : public DeterministicPowerupLogic {
 public:
  using DeterministicPowerupLogic::DeterministicPowerupLogic;

 protected:
  void SpawnPowerup(PowerupData& powerup) override;

 private:
  static void DaubCard(CardData& card, PowerupType type);
  static std::shared_ptr<CardCellReward> MakeTile(PowerupData& powerup);
};
