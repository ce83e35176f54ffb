/*
 * Turns a fired power-up into daubs or a reward tile on each card that isn't locked. SpawnPowerup
 * picks the way by type; planned cells are used where the card's plan matches.
 */
#include "bingo/rules/LMPowerupLogic.h"

#include <algorithm>
#include <ranges>

#include "bingo/rules/GameData.h"
#include "refdata/rewards/Currencies.h"

void LMPowerupLogic::SpawnPowerup(PowerupData& powerup) {
  PowerupLogic::SpawnPowerup(powerup);
  const auto type = powerup.m_powerupType;
  const auto tile = IsDaubPowerupType(type) ? nullptr : MakeTile(powerup);  // one for all cards
  for (auto& card : m_gameData.m_bingoCards) {
    if (card->IsCardLocked()) continue;
    tile ? SpawnReward(*card, type, tile) : DaubCard(*card, type);
  }
}

// Where cells aren't planned for all its daubs, the card chooses for all of them.
void LMPowerupLogic::DaubCard(CardData& card, PowerupType type) {
  const int daubs = CountDaubs(type);
  const auto next = std::views::take(card.m_rewardSpots, daubs);
  // A double daub needs both of the next two spots to be its own. A shorter plan counts fewer than
  // daubs and fails the test too.
  if (std::ranges::count(next, type, &PowerupLocation::powerupType) == daubs) return SpawnDaubs(card, type, daubs);
  for (int daub = 0; daub < daubs; ++daub) card.DaubBestCell();
}

std::shared_ptr<CardCellReward> LMPowerupLogic::MakeTile(PowerupData& powerup) {
  auto type = CardCellReward::PowerupTile;
  if (powerup.m_powerupType == PowerupType::InstantBingo) type = CardCellReward::BingoTile;
  if (powerup.m_powerupType == PowerupType::MasteryTile) type = CardCellReward::MasteryTile;
  if (powerup.m_powerupType == PowerupType::BonusRoundTile) type = CardCellReward::BonusRoundTile;
  auto tile = std::make_shared<CardCellReward>(type, true);
  tile->m_IconPath = powerup.m_imagePath;
  tile->m_summaryName = powerup.m_powerupItemName;
  // Only plain power-up tiles carry the power-up's rewards.
  if (type != CardCellReward::PowerupTile) return tile;
  for (auto& reward : powerup.m_rewards.Rewards) {
    bool isFixed =
        reward.ItemName == kSoftCurrency || reward.ItemName == kHardCurrency || reward.ItemName == kExperience;
    // Makes the amount exact: 10 to 50 becomes 10. It changes the power-up's own rewards and must
    // come before they are copied to the tile.
    if (isFixed) reward.QuantityMax = reward.QuantityMin;
  }
  tile->m_rewards = powerup.m_rewards;
  return tile;
}
