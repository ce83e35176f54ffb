/*
 * Builds the cells of a card from a plan or from shuffled numbers, and then routes balls, daubs
 * and rewards to them. Access by position goes through GetValidCell, which refuses once the card
 * is locked. Random choices share FindCellsThat and PickCellThat, which differ only in the test
 * they are given, and draw from the random source of the round. Bingos are found elsewhere and
 * handed to UpdateBingoCount, whose stored list decides whether the card is locked.
 */
#include "bingo/rules/CardData.h"

#include <algorithm>
#include <fmt/format.h>
#include <numeric>

#include "bingo/rules/GameLogic.h"
#include "engine/base/Log.h"

CardData::CardData(GameData& round, int cardIndex, int rngBingoCount, std::span<const CardGeneratorCell> cells,
                   std::vector<PowerupLocation> rewardSpots)
    : m_gameData(round),
      m_cardIndex(cardIndex),
      m_maxBingos(round.m_logicData->m_maxBingosPerCard),
      m_rngBingoCount(rngBingoCount),
      m_rewardSpots(std::move(rewardSpots)) {
  const CardGrid grid = round.m_logicData->Grid();
  std::vector<int> numbers(grid.NumbersPerColumn());
  m_cells.resize(grid.columns);
  for (int column = 0; column < grid.columns; ++column) {
    if (cells.empty()) {
      // With 5 columns, column 2 gets 31 to 45. The rows take the first numbers after the shuffle,
      // so none repeats on the card.
      std::iota(numbers.begin(), numbers.end(), column * grid.NumbersPerColumn() + 1);
      engine::Shuffle(numbers, round.m_random);
    }
    m_cells[column].reserve(grid.rows);
    for (int row = 0; row < grid.rows; ++row) {
      // A plan runs row by row while the card is stored by column: column 3 of row 2 is entry 13
      // of a plan 5 wide. A plan must therefore have an entry for every cell.
      m_cells[column].emplace_back(
          *this, column, row, cells.empty() ? CardGeneratorCell{numbers[row]} : cells[row * grid.columns + column]);
    }
  }
}

float CardData::GetBonusRoundPoints() const {
  float points = 0;
  for (auto& column : m_cells)
    for (auto& cell : column) points += cell.IsDaubed() ? cell.m_fBonusRoundPoints : 0;
  return points;
}

std::string CardData::GetString() const {
  std::string text = " B | I | N | G | O ";
  for (std::size_t row = 0; row < m_cells[0].size(); ++row) {
    text += '\n';
    for (auto& column : m_cells)
      text += fmt::format("{}{:2}", &column == &m_cells[0] ? "" : "|", column[row].m_callNumber);
  }
  return text;
}

CardCellData* CardData::GetValidCell(int column, int row) {
  if (IsCardLocked()) return nullptr;
  if (column < 0 || column >= int(m_cells.size())) {
    engine::LogInfo("Invalid column: {}", column);
  } else if (row < 0 || row >= int(m_cells[column].size())) {
    engine::LogInfo("Invalid row: {}", row);
  } else {
    return &m_cells[column][row];
  }
  return nullptr;
}

void CardData::DaubCard(int column, int row, bool isPowerupDaub, bool validateBingo) {
  if (auto* cell = GetValidCell(column, row)) cell->DaubCell(isPowerupDaub, validateBingo);
}

void CardData::AddFreeDaub(int column, int row, bool validateBingo) {
  if (auto* cell = GetValidCell(column, row)) cell->FreeDaub(validateBingo);
}

void CardData::OnBallCalled(std::span<const BallData> balls) {
  // Tested once for the whole batch, not before each ball.
  if (IsCardLocked()) return;
  for (auto& ball : balls) {
    if (ball.m_column < 0 || ball.m_column >= int(m_cells.size())) {
      engine::LogInfo("Invalid column: {}", ball.m_column);
      continue;
    }
    for (auto& cell : m_cells[ball.m_column]) cell.OnBallCalled(ball);
  }
}

bool CardData::UpdateBingoCount(BingoList& bingos) {
  if (IsCardLocked()) return false;
  // Cuts the caller's list as well, because it is passed by reference. With a limit of 3, the
  // first 3 of 5 bingos stay.
  if (int(bingos.size()) > m_maxBingos) bingos.resize(m_maxBingos);
  // Only the counts are compared, so a different list of the same length leaves the stored one in
  // place.
  if (bingos.size() == m_validBingos.size()) return false;
  // Stored before the report, so that GetBingoCount and IsCardLocked already give the new answer
  // to whoever is told.
  m_validBingos = bingos;
  m_gameData.m_gameLogic.OnCardStateChanged(*this);
  return true;
}

template <class Fits>
std::vector<CardCellData*> CardData::FindCellsThat(Fits fits) {
  std::vector<CardCellData*> cells;
  for (auto& column : m_cells)
    for (auto& cell : column)
      if (fits(cell)) cells.push_back(&cell);
  return cells;
}

template <class Fits>
CardCellData* CardData::PickCellThat(Fits fits) {
  const auto cells = FindCellsThat(fits);
  // The upper bound of Int is exclusive, which makes the size of the list a fitting limit for an
  // index.
  return cells.empty() ? nullptr : cells[m_gameData.m_random.Int(0, int(cells.size()))];
}

// A blank cell whose number was called is left out: a touch can still daub it.
static bool IsStillToCome(const CardCellData& cell) { return !cell.IsDaubed() && !cell.m_numberCalled; }

std::vector<CardCellData*> CardData::GetUniqueUndaubbedCells(int count) {
  auto cells = FindCellsThat(IsStillToCome);
  // Shuffling the whole list and keeping its front gives different cells without redrawing. A
  // negative count gives none, and 9 wanted of 4 gives 4.
  engine::Shuffle(cells, m_gameData.m_random);
  cells.resize(std::size_t(std::clamp(count, 0, int(cells.size()))));
  return cells;
}

void CardData::DaubBestCell() {
  if (auto* cell = PickCellThat(IsStillToCome)) cell->DaubCell(true, true);
}

void CardData::SpawnRewardOnCard(const std::shared_ptr<CardCellReward>& reward) {
  // The free centre is daubed without paying, so nothing is put there even while it is blank.
  auto canTake = [](auto& cell) { return !cell.IsDaubed() && !cell.m_isFreeCell; };
  // The first pass finds the lowest number of tiles, the second picks among the cells that have
  // it. For counts of 0, 0 and 2 one of the first two is picked. If no cell can take a tile, the
  // pick finds none either.
  std::size_t fewest = SIZE_MAX;
  for (auto& column : m_cells)
    for (auto& cell : column)
      if (canTake(cell)) fewest = std::min(fewest, cell.GetCellRewards().size());
  auto* cell = PickCellThat([&](auto& cell) { return canTake(cell) && cell.GetCellRewards().size() == fewest; });
  if (cell) cell->AddReward(reward);
}

CardCellData* CardData::GetRandomRNGCell(bool rngDaubbed, int minBingoCount, bool excludeBingoRewards,
                                         bool includeFreeCell) {
  auto* cell = PickCellThat([&](auto& cell) {
    if (!includeFreeCell && (cell.m_cellState == CellState::FreeDaub || cell.m_isFreeCell)) return false;
    if (excludeBingoRewards && !cell.GetBingoCellRewards().empty()) return false;
    // A minimum of 0 means exactly none, while -1 passes both tests with any count.
    if (cell.m_rngBingoCount < minBingoCount || (minBingoCount == 0 && cell.m_rngBingoCount > 0)) return false;
    return cell.m_rngDaubbed == rngDaubbed;
  });
  if (cell) return cell;
  // From a minimum of 2 the search goes on with 1 and then with 0, and the free cell is out from
  // the second try on.
  if (minBingoCount >= 1) return GetRandomRNGCell(rngDaubbed, minBingoCount - 1, excludeBingoRewards, false);
  // The last wish to go is the daub itself, together with the ban on bingo rewards. The search for
  // undaubed cells with a minimum of 0 has no further step, so the recursion ends.
  return rngDaubbed ? GetRandomRNGCell(false, 0, false, false) : nullptr;
}
