#include "events/modifiers/GameModifier.h"

#include <algorithm>
#include <cctype>
#include <cmath>

#include "engine/base/Numbers.h"

static bool IsSameName(std::string_view a, std::string_view b) {
  return std::equal(a.begin(), a.end(), b.begin(), b.end(),
                    [](unsigned char x, unsigned char y) { return std::tolower(x) == std::tolower(y); });
}

bool GameModifier::ActiveForStage(std::string_view stageReference) const {
  auto& stages = m_gameModifier->stageReferences;
  return m_gameModifier->AllStages ||
         std::any_of(stages.begin(), stages.end(), [&](auto& stage) { return IsSameName(stage, stageReference); });
}

int GameModifier::GetModifiedCollectionPoints(int points) const {
  auto& multiplier = m_gameModifier->collectionPointMultiplier;
  return multiplier.enable ? engine::TruncateToInt(std::floor(multiplier.value * float(points))) : points;
}
