/*
 * Looks up bonus games in the prize wheel and fifty-fifty tables, and names the scene for each
 * type. Get remembers its answers across table updates, while GetBonusRoundData reads the present
 * tables each time.
 */
#include "bingo/games/BonusGames.h"

#include "engine/base/Log.h"
#include "refdata/records/StageRecords.h"

// Both tables are set together, which is why the methods below check just one of them for null.
void BonusGames::OnFreshTables() {
  m_PrizeWheels = Data().PrizeWheels_2_1;
  m_FiftyFifty = Data().FiftyFifty_2_1;
}

BonusGames::BonusGame BonusGames::Get(const std::string& reference) {
  if (auto known = m_bonusGames.find(reference); known != m_bonusGames.end()) return known->second;
  // An answer is kept for good, so there is none before the tables have come.
  if (!m_PrizeWheels) return nullptr;
  // A reference that stands in both tables gives the prize wheel.
  BonusGame game = m_PrizeWheels->Get(reference);
  if (!game) game = m_FiftyFifty->Get(reference);
  if (!game) engine::LogError("Error missing bonus game: {}", reference);
  // A miss is stored too, so its error is logged once per reference.
  return m_bonusGames[reference] = game;
}

BonusGames::BonusGame BonusGames::GetBonusRoundData(BonusGameType type, const std::string& reference) const {
  if (!m_PrizeWheels || reference.empty()) return nullptr;
  if (type == BonusGameType::PrizeWheel) return m_PrizeWheels->Get(reference);
  if (type == BonusGameType::FiftyFifty) return m_FiftyFifty->Get(reference);
  return nullptr;
}

std::string BonusGames::GetBonusGameSceneName(const RDStage& stage) {
  // The reference is checked first, so a stage without a bonus game logs no error whatever its
  // type says.
  return stage.bonusGameRef.empty() ? "" : GetBonusGameSceneName(stage.bonusGameType);
}

std::string BonusGames::GetBonusGameSceneName(BonusGameType type) {
  if (type == BonusGameType::PrizeWheel) return "PrizeWheel";
  if (type == BonusGameType::FiftyFifty) return "FiftyFifty";
  engine::LogError("No scene created for bonus game of type: {}", engine::EnumName(type));
  return "";
}
