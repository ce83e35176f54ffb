#include "bingo/rules/RNGCardGenerator.h"

#include <algorithm>

#include "bingo/rules/BallOrder.h"
#include "bingo/rules/CardNumbers.h"

RNGCardGenerator::RNGCardGenerator(GameData& round) : StandardCardGenerator(round), m_columns(m_grid.columns) {
  for (auto& pattern : round.m_validator.GetPatterns()) {
    m_patterns.push_back({pattern->m_bits, 1.0f / std::popcount(pattern->m_bits & ~m_grid.CentreBit())});
  }
  for (auto& column : m_columns) column.max = m_grid.NumbersPerColumn();
}

void RNGCardGenerator::ConfigureCards() {
  auto bingos = GetNumberOfBingos();
  m_isRestricted = NumBallsToRig() < std::popcount(m_grid.AllBits() & ~m_grid.CentreBit());
  // Where balls are short, the cards with the most bingos choose first.
  if (m_isRestricted) {
    std::stable_sort(bingos.begin(), bingos.end(),
                     [](auto& a, auto& b) { return a.m_finalBingoCount > b.m_finalBingoCount; });
  }
  std::vector<CardInfo> cards;
  for (auto& count : bingos) cards.push_back(PlanCard(count));
  if (m_isRestricted) engine::Shuffle(cards, m_random);

  const auto extraCallColumns = GetExtraCallColumnsAndCells(cards);
  CardGeneratorCallData calls(m_gameConfig, m_random);
  calls.ConfigureNumbers(m_columns, extraCallColumns);

  // Where columns run out of numbers the round is shorter: what cards need to stay uncalled is not called.
  m_round.m_totalRoundCallLimit = int(calls.m_FinalCallNumbers.size());

  CardNumbers numbers(m_gameConfig, calls, m_round.m_validator.GetPatterns(), m_random);
  m_round.m_bingoCards.clear();
  for (auto& card : cards) {
    auto& cells = numbers.GetCellNumbers(card);
    std::reverse(card.powerups.begin(), card.powerups.end());  // from the order of planning to that of firing
    m_round.m_bingoCards.push_back(std::make_unique<CardData>(m_round, int(m_round.m_bingoCards.size()),
                                                              card.bingos.m_finalBingoCount, cells, card.powerups));
  }

  auto balls = OrderBalls(calls.m_FinalCallNumbers, numbers.GetNumberUse(), m_gameConfig, m_random);
  balls.insert(balls.end(), calls.m_extraCallNumbers.begin(), calls.m_extraCallNumbers.end());
  std::vector<int> uncalled;
  for (auto& column : calls.m_uncalledNumbers) uncalled.insert(uncalled.end(), column.begin(), column.end());
  engine::Shuffle(uncalled, m_random);
  balls.insert(balls.end(), uncalled.begin(), uncalled.end());
  ConfigureBalls(balls);
}

std::vector<BingoCount> RNGCardGenerator::GetNumberOfBingos() {
  std::vector<BingoCount> cards(std::max(m_gameConfig.m_totalCards, 0));
  for (auto& card : cards) {
    const float draw = m_random.Float(0, 1);
    float sum = 0;
    for (int bingos = 1; bingos <= m_gameConfig.m_maxBingosPerCard && card.m_finalBingoCount == 0; ++bingos) {
      sum += m_gameConfig.GetBingoRate(bingos - 1);
      if (draw < sum) card.m_finalBingoCount = bingos;
    }
  }
  if (m_gameConfig.m_riggedBingos >= 0 && !cards.empty()) {
    cards[m_random.Int(0, int(cards.size()))].m_finalBingoCount =
        std::min(m_gameConfig.m_riggedBingos, m_gameConfig.m_maxBingosPerCard);
  }
  return cards;
}

CardInfo RNGCardGenerator::PlanCard(BingoCount bingos) {
  CardInfo card{.bingos = bingos};
  auto weightedPatterns = m_patterns;
  SetupPowerups(card, weightedPatterns);
  const auto patterns = RNGShuffleBingoPatterns(std::move(weightedPatterns));
  if (bingos.m_finalBingoCount > 0) {
    GetWinningPattern(card.winningPattern, bingos.m_finalBingoCount, patterns, 0, card.winningPattern);
  }
  card.emptyPattern = GetEmptyPattern(card.winningPattern, patterns);
  FinalizePowerups(card);

  const CellBits winning = card.winningPattern & ~m_grid.CentreBit();
  for (int column = 0; column < m_grid.columns; ++column) {
    auto& needs = m_columns[column];
    const CellBits cells = m_grid.ColumnBits(column);
    needs.min = std::max(needs.min, std::popcount(winning & cells));
    needs.max = std::min(needs.max, m_grid.NumbersPerColumn() - std::popcount(card.emptyPattern & cells));
  }
  return card;
}

// The patterns in random order, heavier ones more likely at the front.
std::vector<CellBits> RNGCardGenerator::RNGShuffleBingoPatterns(std::vector<WeightedPattern> patterns) {
  std::vector<CellBits> order;
  order.reserve(patterns.size());
  float total = 0;
  for (auto& pattern : patterns) total += pattern.weight;
  while (!patterns.empty()) {
    const float draw = m_random.Float(0, total);
    float sum = 0;
    // Rounding may let the draw pass them all; then it is the last one's turn.
    auto pick = std::find_if(patterns.begin(), patterns.end() - 1, [&](auto& p) { return draw <= (sum += p.weight); });
    order.push_back(pick->cells);
    total -= pick->weight;
    patterns.erase(pick);
  }
  return order;
}

// Goes depth first through the unions of patterns. The first that completes the wanted number of them wins; when a card
// can count no more, it may complete others too.
bool RNGCardGenerator::GetWinningPattern(CellBits candidate, int bingos, const std::vector<CellBits>& patterns,
                                         std::size_t next, CellBits& winningPattern) const {
  if (m_isRestricted && CountNeededCalls(candidate) > NumBallsToRig()) return false;
  const CellBits daubed = candidate | m_grid.CentreBit();
  const int completed =
      int(std::count_if(patterns.begin(), patterns.end(), [&](CellBits p) { return !(p & ~daubed); }));
  if (completed == bingos || (completed > bingos && bingos == m_gameConfig.m_maxBingosPerCard)) {
    winningPattern = candidate;
    return true;
  }
  if (completed > bingos) return false;
  for (; next < patterns.size(); ++next)
    if (GetWinningPattern(candidate | patterns[next], bingos, patterns, next + 1, winningPattern)) return true;
  return false;
}

// Cards can share a called number, but one card needs another number for each of its cells.
int RNGCardGenerator::CountNeededCalls(CellBits candidate) const {
  int calls = 0;
  for (int column = 0; column < m_grid.columns; ++column) {
    const CellBits cells = candidate & m_grid.ColumnBits(column) & ~m_grid.CentreBit();
    calls += std::max(m_columns[column].min, std::popcount(cells));
  }
  return calls;
}

// One cell of every pattern that must not complete.
CellBits RNGCardGenerator::GetEmptyPattern(CellBits winningPattern, const std::vector<CellBits>& patterns) {
  CellBits empty = 0;
  for (CellBits pattern : patterns) {
    const CellBits open = pattern & ~(winningPattern | m_grid.CentreBit());
    if (open && !(open & empty)) empty |= PickCell(open, m_random);
  }
  return empty;
}
