/*
 * Picks the bonus row whose maxLevel is the lowest that still reaches the level: with rows up to
 * 10 and 20, level 11 gets the one of 20.
 */
#include "economy/levels/LevelUpBonuses.h"

#include <limits>

#include "refdata/records/RewardRecords.h"

std::string LevelUpBonuses::GetBonusRefAtLevel(int level) const {
  std::string bonus;
  if (!m_LevelUpBonuses) return bonus;
  int lowest = std::numeric_limits<int>::max();
  for (auto& row : m_LevelUpBonuses->GetDocuments()) {
    // The order of the rows doesn't matter, except that the first of two with the same maxLevel
    // wins.
    if (row->maxLevel < level || row->maxLevel >= lowest) continue;
    lowest = row->maxLevel;
    bonus = row->rewardSetReference;
  }
  return bonus;
}
