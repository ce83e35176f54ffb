/*
 * Works out a round's coins, experience and bingo rates from stage values and the current bet.
 */
#include "bingo/rules/LMGameLogicConfig.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"
#include "engine/base/Numbers.h"

int LMGameLogicConfig::GetClickableReward(int bingoLevel) const {
  if (bingoLevel < 1) return 0;
  auto multiplier = m_clickableMultipliers.find(bingoLevel);
  // A level without its own multiplier uses that of level 1.
  if (multiplier == m_clickableMultipliers.end()) multiplier = m_clickableMultipliers.find(1);
  if (multiplier == m_clickableMultipliers.end()) return 0;
  return engine::TruncateToInt(std::floor(m_baseClickableMultiplier * float(m_currentBetPerCard) * multiplier->second));
}

int LMGameLogicConfig::GetDaubXPAmount() const {
  constexpr float kCellsToDaub = 24;
  if (m_totalCards < 1) return 0;
  const float perCell = m_baseXpPerRound / kCellsToDaub / float(m_totalCards);
  // Rounded up: base 3, 4 cards and a bet of 10 give 0.03125 * 40 = 1.25, so 2.
  return engine::TruncateToInt(std::ceil(perCell * float(TotalCurrencyCost())));
}

void LMGameLogicConfig::UpdateBingoRates(const std::vector<float>& defaultRates) {
  const int count = std::min(m_maxBingosPerCard, int(bingoRates.size()));
  for (int i = 0; i < count; ++i) {
    if (i >= int(defaultRates.size())) return engine::LogError("ERROR MISSING BINGO RATES FOR CARD {}", i);
    float rate = defaultRates[i] + shapeModifierRate;
    if (m_powerupConfig.UsesRNGPowerups() && i < int(m_powerupRateModifier.size())) {
      // The modifier scales the default rate only: 0.2 with shape 0.05 and modifier 0.5 gives 0.2
      // + 0.05 + 0.1 = 0.35.
      rate += defaultRates[i] * m_powerupRateModifier[i];
    }
    bingoRates[i] = std::max(rate, 0.0f);
  }
}
