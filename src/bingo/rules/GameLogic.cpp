/*
 * Runs a round by passing events between its cards, summary, power-ups and view. Configure must
 * come first, since the other methods use m_gameData without a check. A ball call arrives from
 * GameData through OnBallCalled. OnCellStateChanged looks for bingos, pays out rewards and then
 * tells the view. A cell has two sets of rewards: one is paid when a new bingo covers the cell,
 * the other when the cell is daubed.
 */
#include "bingo/rules/GameLogic.h"

#include <algorithm>

#include "bingo/rules/LMPowerupLogic.h"
#include "bingo/rules/RNGCardGeneratorPowerups.h"
#include "engine/base/Log.h"

void GameLogic::Configure(std::shared_ptr<const GameLogicConfig> config, std::shared_ptr<GameSummaryData> summary,
                          engine::Random& random) {
  m_gameData = std::make_unique<GameData>(*this, std::move(config), std::move(summary), random);
  // The round's state must exist by now, as CreateCardGenerator reads the config through
  // m_gameData. The generator lives for this call only.
  CreateCardGenerator()->ConfigureCards();
  m_powerupLogic = std::make_unique<LMPowerupLogic>(*this, *m_gameData);
  m_viewBindings.OnPowerupsRolled(m_gameData->m_gamePowerups);
}

std::unique_ptr<StandardCardGenerator> GameLogic::CreateCardGenerator() {
  if (m_gameData->m_logicData->m_powerupConfig.UsesRNGPowerups()) {
    return std::make_unique<RNGCardGeneratorPowerups>(*m_gameData);
  }
  return std::make_unique<RNGCardGenerator>(*m_gameData);
}

void GameLogic::OnGameStarted() {
  const CardGrid grid = m_gameData->m_logicData->Grid();
  if (!grid.freeCentre) return;
  // Integer division finds the middle: 5 / 2 gives column 2 and row 2, counted from 0.
  for (auto& card : m_gameData->m_bingoCards) card->AddFreeDaub(grid.columns / 2, grid.rows / 2, true);
}

void GameLogic::OnCellTouched(int column, int row, int cardIndex) {
  if (cardIndex < 0 || cardIndex >= int(m_gameData->m_bingoCards.size())) return;
  if (auto* cell = m_gameData->m_bingoCards[cardIndex]->GetValidCell(column, row)) cell->OnCellTouched();
}

std::vector<BingoList> GameLogic::GetAllNearBingos(int maxMissingDaubs) const {
  std::vector<BingoList> near;
  for (auto& card : m_gameData->m_bingoCards)
    near.push_back(m_gameData->m_validator.GetNearBingos(*card, maxMissingDaubs));
  return near;
}

int GameLogic::UpdateNearBingos() {
  int count = 0;
  auto near = GetAllNearBingos(1);
  for (std::size_t i = 0; i < near.size(); ++i) {
    // The lists come in card order, so i fits both vectors. The size is read before the list is
    // moved away.
    count += int(near[i].size());
    m_gameData->m_bingoCards[i]->m_nearBingos = std::move(near[i]);
  }
  return count;
}

void GameLogic::OnBallCalled(std::span<const BallData> balls, std::span<const BallData> nextBalls) {
  m_powerupLogic->OnBallCalled(int(balls.size()));
  m_viewBindings.OnBallCalled(balls, nextBalls);
}

void GameLogic::OnCellStateChanged(CardCellData& cell, bool validateBingo) {
  if (cell.IsDaubed()) {
    // Tested before the bingo check, so the daub that fills a card still pays its rewards and
    // reaches the view.
    if (cell.m_cardData.IsCardLocked()) return;  // a card that is full changes in silence
    if (validateBingo) DoBingoCheck(cell.m_cardData);
    if (cell.m_cellState != CellState::FreeDaub) GrantCellRewards(cell);
  }
  auto& summary = *m_gameData->m_gameSummaryData;
  // Awarded before the view hears of the cell, so the total sent below already includes these
  // points.
  if (cell.m_fBonusRoundPoints > 0) summary.AwardBonusPoints(cell.m_fBonusRoundPoints);
  m_viewBindings.OnCellStateChanged(cell, validateBingo);
  if (cell.m_fBonusRoundPoints > 0) m_viewBindings.OnBonusPointsChanged(summary.GetBonusPoints());
}

void GameLogic::DoBingoCheck(CardData& card) {
  auto bingos = m_gameData->m_validator.ValidateBingo(card);
  // A copy from before the update, needed to tell new bingos from old ones.
  const auto before = card.m_validBingos;
  if (!card.UpdateBingoCount(bingos)) return;
  ++m_gameData->m_totalRoundBingos;
  m_gameData->m_gameSummaryData->UpdateTotalBingos(card.m_cardIndex, card.GetBingoCount());
  m_viewBindings.OnBingosChanged(int(bingos.size()));
  for (auto& bingo : bingos) {
    // If the card had one bingo and now has three, the old one is skipped and the cells of the
    // other two are collected.
    if (std::find(before.begin(), before.end(), bingo) != before.end()) continue;
    // A cell shared by two new bingos pays once, because the first pass clears its bingo rewards.
    for (auto [column, row] : bingo->m_patternCells) CollectBingoRewards(card.m_cells[column][row]);
  }
}

void GameLogic::CollectBingoRewards(CardCellData& cell) {
  if (cell.GetBingoCellRewards().empty()) return;
  for (auto& reward : cell.GetBingoCellRewards())
    if (reward->m_type == CardCellReward::JackpotTile) OnJackpotTileCollected(cell);
  m_gameData->m_gameSummaryData->AddCardCellRewards(cell.m_cardIndex, cell.GetBingoCellRewards());
  // Told before the rewards are cleared, so a listener can still read them from the cell.
  m_viewBindings.OnBingoCellRewardCollected(cell);
  cell.ClearBingoRewards();
}

void GameLogic::OnJackpotTileCollected(CardCellData&) { m_gameData->m_gameSummaryData->RecordJackpotTile(1); }

void GameLogic::GrantCellRewards(CardCellData& cell) {
  if (cell.GetCellRewards().empty()) return;
  CellRewards rewards;
  for (auto& reward : cell.GetCellRewards()) {
    if (reward->m_type == CardCellReward::BingoTile) continue;  // has done its work as a bingo
    // Jackpot tiles are collected through the bingo rewards; one found here is logged and still
    // goes to the summary.
    if (reward->m_type == CardCellReward::JackpotTile) engine::LogError("Jackpot cell trigger");
    rewards.push_back(reward);
  }
  m_gameData->m_gameSummaryData->AddCardCellRewards(cell.m_cardIndex, rewards);
  cell.ClearRewards();
}
