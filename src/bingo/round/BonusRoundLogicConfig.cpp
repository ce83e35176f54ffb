#include "bingo/round/BonusRoundLogicConfig.h"

#include "core/VexoMath.h"
#include "engine/base/Guid.h"

void BonusRoundLogicConfig::Initialize(const std::string& baseGameID, BonusGameType bonusType) {
  m_baseGameIdentifier = baseGameID;
  m_roundIdentifier = engine::NewGuid();
  m_type = bonusType;
}

void BonusRoundSummaryData::AddReward(const std::string& item, int quantity) {
  int& total = m_summarizedRewards[item];
  total = VexoMath::ToInt(std::int64_t(total) + quantity);
}

int BonusRoundSummaryData::GetPayout(std::string_view item) const {
  auto* quantity = m_summarizedRewards.Find(item);
  return quantity ? *quantity : 0;
}
