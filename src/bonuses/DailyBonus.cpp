/*
 * Adds a base amount to the rewards of completed stage objects and scales the sum once, so
 * rounding up happens a single time.
 */
#include "bonuses/DailyBonus.h"

#include "core/CasualGame.h"
#include "core/VexoMath.h"
#include "economy/items/RewardTables.h"
#include "engine/base/Numbers.h"
#include "stages/StagesController.h"

// Objects of the rarity Mastery go by the mastery of the whole stage, others by the pieces the
// player owns.
static bool IsComplete(const CasualGame& game, const StageMastery& mastery, const StageMastery::MasteryObject& object) {
  if (object.tier.rarity == StageMastery::ItemRarity::Mastery) return mastery.GetStageMastery() >= 1;
  return game.m_inventory->QuantityOfItem(object.ItemReference) >= object.tier.totalPieces;
}

int DailyBonus::GetAdditionalDailyBonus() const {
  std::int64_t sum = 0;
  for (auto& stage : m_stages.GetAllStages()) {
    if (stage->m_stage->isTutorialStage) continue;
    for (auto& object : stage->m_stageMastery.m_masteryObjects) {
      if (!IsComplete(m_game, stage->m_stageMastery, object)) continue;
      const auto group = m_game.m_rewardGroups->Get(object.tier.completionReward);
      const auto rewards = group ? group->GetRewards() : std::vector<Reward>();
      // Only the first reward of a group counts; a missing or empty group adds nothing.
      if (!rewards.empty()) sum += rewards[0].GetQuantity();
    }
  }
  return VexoMath::ToInt(sum);
}

int DailyBonus::GetBaseDailyBonus() const {
  // With 2.5 hours and a level amount of 100 this is 250, which beats a fixed amount of 200.
  const float hours = m_baseBonus.hourly ? m_baseBonus.leastHours * float(m_baseBonus.hourly->GetLevelAmount()) : 0;
  return std::max(m_baseBonus.amount, engine::RoundToInt(hours));
}

int DailyBonus::GetNextBonusAmount() const {
  return Scaled(float(GetBaseDailyBonus()) + float(GetAdditionalDailyBonus()));
}
