#pragma once
#include "bingo/rules/CardCellReward.h"
#include "bingo/rules/PowerupLogic.h"

class CardData;

// Power-ups that act on the cells planned for them. When the next planned cell of a card is for another power-up, the
// card chooses one by itself.
class DeterministicPowerupLogic : public PowerupLogic {
 public:
  using PowerupLogic::PowerupLogic;
  static void SpawnDaubs(CardData& card, PowerupType type, int count);
  static void SpawnReward(CardData& card, PowerupType type, const std::shared_ptr<CardCellReward>& reward);
};
