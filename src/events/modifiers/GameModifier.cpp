/*
 * Tells for one modifier record whether it covers a stage and how many collection points it makes
 * of a given number.
 */
#include "events/modifiers/GameModifier.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Letters.h"
#include "engine/base/Numbers.h"

bool GameModifier::ActiveForStage(std::string_view stageReference) const {
  auto& stages = m_gameModifier->stageReferences;
  return m_gameModifier->AllStages || std::any_of(stages.begin(), stages.end(), [&](auto& stage) {
           return engine::IsSameName(stage, stageReference);
         });
}

int GameModifier::GetModifiedCollectionPoints(int points) const {
  auto& multiplier = m_gameModifier->collectionPointMultiplier;
  // Rounds down: 5 points times 1.5 give 7. Without an enabled multiplier they stay 5.
  return multiplier.enable ? engine::TruncateToInt(std::floor(multiplier.value * float(points))) : points;
}
