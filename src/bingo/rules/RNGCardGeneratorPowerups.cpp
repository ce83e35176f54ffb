#include "bingo/rules/RNGCardGeneratorPowerups.h"

#include <algorithm>
#include <functional>

#include "engine/base/Log.h"

// The last power-up comes first: it has the fewest balls left to be planned with.
void RNGCardGeneratorPowerups::SetupPowerups(CardInfo& card, std::vector<WeightedPattern>& patterns) {
  using Mode = PowerupLogicConfig::RNGPowerups;
  const auto& config = m_gameConfig.m_powerupConfig;
  const int firing = std::min(int(m_gameConfig.m_purchasedPowerups.size()), m_gameConfig.m_totalBalls / m_interval);
  for (int i = firing - 1; i >= 0; --i) {
    const auto type = m_gameConfig.m_purchasedPowerups[i].m_powerupType;
    const int calledAfter = BallsBefore(i + 1);
    if (IsDaubPowerupType(type)) {
      card.powerups.insert(card.powerups.end(), std::size_t(CountDaubs(type)), {type, calledAfter});
    } else if (type == PowerupType::InstantBingo || config.m_RNGPowerupMode == Mode::On) {
      const float daubRate = i < int(config.m_powerupDaubRate.size()) ? config.m_powerupDaubRate[i] : 0;
      const auto tile = PlanTile(card, type, i + 1, daubRate);
      card.powerups.push_back(tile);
      if (!tile.bitPattern) continue;
      if (type == PowerupType::InstantBingo) {
        patterns.push_back(
            {tile.bitPattern, float(m_gameConfig.m_totalBalls - calledAfter) / m_gameConfig.m_totalBalls});
      } else {
        card.winningPattern |= tile.bitPattern;
      }
    }
  }
}

// A call may bring several balls; the power-up acts when all of them are daubed.
int RNGCardGeneratorPowerups::BallsBefore(int powerup) const {
  const int perCall = std::max(m_gameConfig.m_numBallsPerCall, 1);
  return (powerup * m_interval + perCall - 1) / perCall * perCall;
}

// A tile that will be daubed, or may be, needs a cell whose number can be called after it has come.
PowerupLocation RNGCardGeneratorPowerups::PlanTile(const CardInfo& card, PowerupType type, int powerup,
                                                   float daubRate) {
  const int calledAfter = BallsBefore(powerup);
  CellBits cells = GetColumnsWithLateCalls(card, powerup) & ~m_grid.CentreBit();
  for (auto& other : card.powerups) cells &= ~other.bitPattern;
  if (!cells) engine::LogError("SOMETHING IS WRONG WHEN SETTING UP POWERUPS. No valid daubable columns.");
  const bool isDaubed = m_random.Float(0, 1) <= daubRate;
  if (!cells || (type != PowerupType::InstantBingo && !isDaubed)) return {type, calledAfter};
  const CellBits cell = PickCell(cells, m_random);
  return {type, calledAfter, cell, m_grid.CellOf(cell)};
}

// Where a power-up can put a tile that will be daubed. While the order of the calls has room for one more late ball,
// anywhere; then only in columns with a late ball that this card doesn't need yet.
CellBits RNGCardGeneratorPowerups::GetColumnsWithLateCalls(const CardInfo& card, int powerup) const {
  std::vector<int> own(m_grid.columns);
  for (auto& powerup : card.powerups)
    if (powerup.bitPattern) ++own[powerup.coordinate.column];
  auto countLateCalls = [&](int column, int after) {
    auto& calls = m_columns[column].lateCalls;
    return int(std::count_if(calls.begin(), calls.end(), [&](int call) { return call >= after; }));
  };

  bool hasRoom = true;
  for (int earlier = powerup; earlier > 0; --earlier) {
    const int after = BallsBefore(earlier);
    int places = m_gameConfig.m_totalBalls - after;
    for (int column = 0; column < m_grid.columns; ++column)
      places -= std::max(countLateCalls(column, after), own[column]);
    hasRoom = hasRoom && places > 0;
  }
  if (hasRoom) return m_grid.AllBits();

  CellBits cells = 0;
  for (int column = 0; column < m_grid.columns; ++column)
    if (countLateCalls(column, BallsBefore(powerup)) > own[column]) cells |= m_grid.ColumnBits(column);
  return cells;
}

void RNGCardGeneratorPowerups::FinalizePowerups(CardInfo& card) {
  FinalizePowerupLocations(card);
  UpdateLateCalls(card);
}

// Finds cells for all that have none: daubs where a daub does no harm, tiles where nobody will daub them.
void RNGCardGeneratorPowerups::FinalizePowerupLocations(CardInfo& card) {
  for (auto& powerup : card.powerups) {
    if (powerup.bitPattern) continue;
    const bool isDaub = IsDaubPowerupType(powerup.powerupType);
    CellBits cells = m_grid.AllBits() & ~m_grid.CentreBit() & ~(isDaub ? card.emptyPattern : card.winningPattern);
    for (auto& other : card.powerups) {
      // A tile and a daub may share a cell when the tile comes first; but the daub would set off an instant bingo.
      const int daub = isDaub ? powerup.calledAfter : other.calledAfter;
      const int tile = isDaub ? other.calledAfter : powerup.calledAfter;
      const bool mayShare = isDaub != IsDaubPowerupType(other.powerupType) && tile <= daub &&
                            powerup.powerupType != PowerupType::InstantBingo;
      if (!mayShare) cells &= ~other.bitPattern;
    }
    if (!cells) {
      engine::LogError("No valid cell for a powerup, putting in a random cell instead");
      cells = m_grid.AllBits();
    }
    powerup.bitPattern = PickCell(cells, m_random);
    powerup.coordinate = m_grid.CellOf(powerup.bitPattern);
    if (!isDaub) card.emptyPattern |= powerup.bitPattern;
  }
}

// Each tile on a cell that will be daubed asks for a ball of its column after it has come, unless a power-up daubs the
// cell. Such a ball serves all cards, so the needs of the cards are laid over each other, the latest calls first.
void RNGCardGeneratorPowerups::UpdateLateCalls(const CardInfo& card) {
  CellBits cells = card.winningPattern;
  for (auto& powerup : card.powerups)
    if (IsDaubPowerupType(powerup.powerupType)) cells &= ~powerup.bitPattern;
  for (int column = 0; column < m_grid.columns; ++column) {
    std::vector<int> needed;
    for (auto& powerup : card.powerups)
      if (powerup.coordinate.column == column && (powerup.bitPattern & cells)) needed.push_back(powerup.calledAfter);
    std::sort(needed.begin(), needed.end(), std::greater());
    auto& lateCalls = m_columns[column].lateCalls;
    lateCalls.resize(std::max(lateCalls.size(), needed.size()));
    for (std::size_t i = 0; i < needed.size(); ++i) lateCalls[i] = std::max(lateCalls[i], needed[i]);
  }
}
