/*
 * Supplies the settings of a round with usable values: bad indexes, tiers and intervals are
 * replaced by a zero, the nearest tier or a default. SetRoundData stores the player's choice of
 * cards and bet, and the rate getters read the chances by a zero-based index.
 */
#include "bingo/rules/GameLogicConfig.h"

#include <algorithm>

#include "engine/base/Guid.h"
#include "engine/base/Log.h"

// The columns, the rows, the diagonals and the four corners.
static constexpr const char* kDefaultPatterns =
    "XOOOO,XOOOO,XOOOO,XOOOO,XOOOO;OXOOO,OXOOO,OXOOO,OXOOO,OXOOO;OOXOO,OOXOO,OOXOO,OOXOO,OOXOO;"
    "OOOXO,OOOXO,OOOXO,OOOXO,OOOXO;OOOOX,OOOOX,OOOOX,OOOOX,OOOOX;"
    "XXXXX,OOOOO,OOOOO,OOOOO,OOOOO;OOOOO,XXXXX,OOOOO,OOOOO,OOOOO;OOOOO,OOOOO,XXXXX,OOOOO,OOOOO;"
    "OOOOO,OOOOO,OOOOO,XXXXX,OOOOO;OOOOO,OOOOO,OOOOO,OOOOO,XXXXX;"
    "XOOOO,OXOOO,OOXOO,OOOXO,OOOOX;OOOOX,OOOXO,OOXOO,OXOOO,XOOOO;XOOOX,OOOOO,OOOOO,OOOOO,XOOOX";

int PowerupLogicConfig::GetCallInterval() const {
  if (m_powerupCallInterval > 0) return m_powerupCallInterval;
  engine::LogError("Invalid power-up call interval: {}", m_powerupCallInterval);
  // Read from a fresh struct, so the answer is its default of 7; the bad value stays in the field.
  return PowerupLogicConfig().m_powerupCallInterval;
}

GameLogicConfig::GameLogicConfig(std::string stageReference)
    : m_sStageRef(std::move(stageReference)), m_sbingoPatterns(kDefaultPatterns) {
  Initialize();
}

void GameLogicConfig::Initialize() { m_roundIdentifier = engine::NewGuid(); }

float GameLogicConfig::GetBingoRate(int index) const {
  return index >= 0 && index < int(bingoRates.size()) ? bingoRates[index] : 0;
}

float GameLogicConfig::GetExtraCallsBingoRate(int index) const {
  float rate = GetBingoRate(index);
  // A bad index gives rate 0 and so never reaches the modifiers. A rate of 0.2 with a modifier of
  // 1.5 gives 0.3.
  return rate == 0 ? 0 : rate * extraCallsBingoRateModifiers[index];
}

void GameLogicConfig::ClearPowerups() {
  m_purchasedPowerups.clear();
  // These rates are listed by power-up, so they must go together with the power-ups.
  m_powerupConfig.m_powerupDaubRate.clear();
}

void GameLogicConfig::SetRoundData(std::span<const int> betTiers, int numberOfCards, int betTier, int maxBingosPerCard,
                                   bool autoDaub) {
  if (betTiers.empty()) engine::LogError("There is no bet for stage {}", m_sStageRef);
  m_validBets.assign(betTiers.begin(), betTiers.end());
  // With three bets, tier 5 becomes 2 and -1 becomes 0. The inner max keeps the upper bound at 0
  // when there are no bets.
  m_currentBetTier = std::clamp(betTier, 0, std::max(int(betTiers.size()) - 1, 0));
  m_currentBetPerCard = betTiers.empty() ? 0 : betTiers[m_currentBetTier];
  m_maxBingosPerCard = maxBingosPerCard;
  m_bEnableAutoDaub = autoDaub;
  m_totalCards = numberOfCards;
}
