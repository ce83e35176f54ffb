/*
 * Gives a bonus game its own new identifier and ties it to its round.
 */
#include "bingo/round/BonusRoundLogicConfig.h"

#include "engine/base/Guid.h"

void BonusRoundLogicConfig::Initialize(const std::string& baseGameID, BonusGameType bonusType) {
  m_baseGameIdentifier = baseGameID;
  m_roundIdentifier = engine::NewGuid();
  m_type = bonusType;
}
