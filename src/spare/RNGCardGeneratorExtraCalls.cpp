#include "spare/RNGCardGeneratorExtraCalls.h"

#include <algorithm>
#include <numeric>

// What the extra calls still have to do on a card.
struct RNGCardGeneratorExtraCalls::OpenCard {
  CardInfo& card;
  CellBits closed;                 // cells that no extra call may daub
  std::vector<CellBits> patterns;  // of the win, those that no extra call completes yet
  int owed;                        // bingos that the extra calls have to complete

  int CountPatterns(CellBits cell) const {
    return int(std::count_if(patterns.begin(), patterns.end(), [&](CellBits pattern) { return pattern & cell; }));
  }
  void Daub(CellBits cell) {
    owed -= CountPatterns(cell);
    closed |= cell;
    card.extraCallPattern |= cell;
    std::erase_if(patterns, [&](CellBits pattern) { return pattern & cell; });
  }
};

// One draw decides both counts, so that a lucky card is lucky in both. With the extra calls every card gets a bingo.
std::vector<BingoCount> RNGCardGeneratorExtraCalls::GetNumberOfBingos() {
  std::vector<BingoCount> cards(std::max(m_gameConfig.m_totalCards, 0));
  for (auto& card : cards) {
    const float draw = m_random.Float(0, 1);
    auto countBy = [&](auto getRate) {
      float sum = 0;
      for (int bingos = m_gameConfig.m_maxBingosPerCard; bingos > 0; --bingos)
        if (draw < (sum += getRate(bingos - 1))) return bingos;
      return 0;
    };
    card.m_preExtraCallsBingoCount = countBy([&](int i) { return m_gameConfig.GetBingoRate(i); });
    card.m_finalBingoCount = std::max(
        {countBy([&](int i) { return m_gameConfig.GetExtraCallsBingoRate(i); }), card.m_preExtraCallsBingoCount, 1});
  }
  return cards;
}

std::vector<int> RNGCardGeneratorExtraCalls::GetExtraCallColumnsAndCells(std::vector<CardInfo>& cards) {
  std::vector<OpenCard> open;
  for (auto& card : cards) {
    OpenCard entry{card,
                   card.emptyPattern | m_grid.CentreBit(),
                   {},
                   std::max(card.bingos.m_finalBingoCount - card.bingos.m_preExtraCallsBingoCount, 0)};
    auto addIfWon = [&](CellBits pattern) {
      if (!(pattern & ~(card.winningPattern | m_grid.CentreBit()))) entry.patterns.push_back(pattern);
    };
    for (auto& pattern : m_round.m_validator.GetPatterns()) addIfWon(pattern->m_bits);
    for (auto& powerup : card.powerups) {
      if (IsDaubPowerupType(powerup.powerupType)) entry.closed |= powerup.bitPattern;
      if (powerup.powerupType == PowerupType::InstantBingo) addIfWon(powerup.bitPattern);
    }
    open.push_back(std::move(entry));
  }

  std::vector<int> columns;
  for (int callsLeft = m_gameConfig.m_availableExtraCalls; callsLeft > 0; --callsLeft) {
    columns.push_back(ChooseColumn(open));
    for (auto& card : open) ChooseCell(card, columns.back(), callsLeft);
  }
  engine::Shuffle(columns, m_random);
  return columns;
}

// The column where one ball completes the most of what the cards are owed.
int RNGCardGeneratorExtraCalls::ChooseColumn(const std::vector<OpenCard>& cards) {
  int chosen = m_random.Int(0, m_grid.columns), best = 0;
  for (int column : ShuffledIndices(m_grid.columns)) {
    int score = 0;
    for (auto& card : cards) {
      int most = 0;
      for (int row = 0; row < m_grid.rows; ++row) {
        const CellBits cell = m_grid.Bit(column, row) & ~card.closed;
        if (const int patterns = card.CountPatterns(cell); patterns <= card.owed) most = std::max(most, patterns);
      }
      score += most;
    }
    if (score > best) {
      chosen = column;
      best = score;
    }
  }
  return chosen;
}

// A cell that completes owed bingos, and the most it can when there are fewer calls left than bingos. Failing that, now
// and then a cell that completes nothing.
void RNGCardGeneratorExtraCalls::ChooseCell(OpenCard& card, int column, int callsLeft) {
  const bool isUrgent = card.owed > callsLeft;
  CellBits chosen = 0;
  int best = 0;
  for (int row : card.owed > 0 ? ShuffledIndices(m_grid.rows) : std::vector<int>()) {
    const CellBits cell = m_grid.Bit(column, row) & ~card.closed;
    const int patterns = card.CountPatterns(cell);
    if (patterns <= best || patterns > card.owed) continue;
    chosen = cell;
    best = patterns;
    if (!isUrgent) break;
  }
  if (!chosen && m_random.Float(0, 1) < m_gameConfig.m_RNGCellDaubRate) {
    CellBits idle = m_grid.ColumnBits(column) & ~card.closed;
    for (CellBits pattern : card.patterns) idle &= ~pattern;
    chosen = PickCell(idle, m_random);
  }
  if (chosen) card.Daub(chosen);
}

std::vector<int> RNGCardGeneratorExtraCalls::ShuffledIndices(int count) {
  std::vector<int> indices(count);
  std::iota(indices.begin(), indices.end(), 0);
  engine::Shuffle(indices, m_random);
  return indices;
}
