#include "bingo/rules/LMPowerupLogic.h"

#include "bingo/rules/GameData.h"
#include "refdata/rewards/Currencies.h"

void LMPowerupLogic::SpawnPowerup(PowerupData& powerup) {
  PowerupLogic::SpawnPowerup(powerup);
  const auto type = powerup.m_powerupType;
  const auto tile = IsDaubPowerupType(type) ? nullptr : MakeTile(powerup);  // one for all cards
  for (auto& card : m_gameData.m_bingoCards) {
    if (card->IsCardLocked()) continue;
    if (tile) {
      SpawnReward(*card, type, tile);
    } else if (type == PowerupType::DoubleDaub) {
      SpawnDoubleDaub(*card);
    } else {
      SpawnDaubs(*card, type, 1);
    }
  }
}

void LMPowerupLogic::SpawnDoubleDaub(CardData& card) {
  auto isPlanned = [&](std::size_t spot) {
    return spot < card.m_rewardSpots.size() && card.m_rewardSpots[spot].powerupType == PowerupType::DoubleDaub;
  };
  if (isPlanned(0) && isPlanned(1)) return SpawnDaubs(card, PowerupType::DoubleDaub, 2);
  card.DaubBestCell();
  card.DaubBestCell();
}

std::shared_ptr<CardCellReward> LMPowerupLogic::MakeTile(PowerupData& powerup) {
  auto type = CardCellReward::PowerupTile;
  if (powerup.m_powerupType == PowerupType::InstantBingo) type = CardCellReward::BingoTile;
  if (powerup.m_powerupType == PowerupType::MasteryTile) type = CardCellReward::MasteryTile;
  if (powerup.m_powerupType == PowerupType::BonusRoundTile) type = CardCellReward::BonusRoundTile;
  auto tile = std::make_shared<CardCellReward>(type, true);
  tile->m_IconPath = powerup.m_imagePath;
  tile->m_summaryName = powerup.m_powerupItemName;
  if (type != CardCellReward::PowerupTile) return tile;
  for (auto& reward : powerup.m_rewards.Rewards) {
    bool isFixed =
        reward.ItemName == kSoftCurrency || reward.ItemName == kHardCurrency || reward.ItemName == kExperience;
    if (isFixed) reward.QuantityMax = reward.QuantityMin;
  }
  tile->m_rewards = powerup.m_rewards;
  return tile;
}
