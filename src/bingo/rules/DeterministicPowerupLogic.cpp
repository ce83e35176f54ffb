/*
 * Takes the next planned cell from the front of a card's m_rewardSpots for a power-up that fires,
 * or lets the card pick one when the plan doesn't match.
 */
#include "bingo/rules/DeterministicPowerupLogic.h"

#include "bingo/rules/CardData.h"

// Uses up the plan that it answers.
static CardCellData* TakePlannedCell(CardData& card, PowerupType type) {
  auto& spots = card.m_rewardSpots;
  // A first spot of another type stays in the list, so it is still there when its own power-up
  // fires.
  if (spots.empty() || spots.front().powerupType != type) return nullptr;
  auto [column, row] = spots.front().coordinate;
  spots.erase(spots.begin());
  return &card.m_cells[column][row];
}

void DeterministicPowerupLogic::SpawnDaubs(CardData& card, PowerupType type, int count) {
  for (; count > 0; --count) {
    auto* cell = TakePlannedCell(card, type);
    cell ? cell->DaubCell(true, true) : card.DaubBestCell();
  }
}

void DeterministicPowerupLogic::SpawnReward(CardData& card, PowerupType type,
                                            const std::shared_ptr<CardCellReward>& reward) {
  auto* cell = TakePlannedCell(card, type);
  cell ? cell->AddReward(reward) : card.SpawnRewardOnCard(reward);
}
