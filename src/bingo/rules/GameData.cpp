/*
 * Holds the state of a round, moves through its ball list and places reward tiles. The constructor
 * leaves cards and balls empty, so both have to be filled before the first CallBall. Each call
 * reaches the cards first and GameLogic after them. The random placements draw a card and then ask
 * that card for a cell.
 */
#include "bingo/rules/GameData.h"

#include <algorithm>

#include "bingo/rules/GameLogic.h"

GameData::GameData(GameLogic& logic, std::shared_ptr<const GameLogicConfig> config,
                   std::shared_ptr<GameSummaryData> summary, engine::Random& random)
    : m_gameLogic(logic),
      m_logicData(std::move(config)),
      m_gameSummaryData(std::move(summary)),
      m_random(random),
      m_validator(m_logicData->m_sbingoPatterns, m_logicData->Grid()),
      m_gamePowerups(m_logicData->m_purchasedPowerups),
      m_totalRoundCallLimit(m_logicData->m_totalBalls) {}

bool GameData::CallBall() {
  const int perCall = std::max(m_logicData->m_numBallsPerCall, 1);
  // A limit above the number of balls is cut to it, so the spans below stay within the list.
  const int end = std::min(m_totalRoundCallLimit, int(m_bingoBalls.size()));
  if (m_currentBallIndex >= end - 1) return false;
  // The index goes from -1 to 0 and then on by perCall. With 29 balls and 3 a call, the last call
  // starts at 27 and has two balls; the next try reaches 29 and answers false.
  m_currentBallIndex = m_currentBallIndex < 0 ? 0 : std::min(m_currentBallIndex + perCall, end);
  if (m_currentBallIndex >= end) return false;

  const std::span left(m_bingoBalls.data() + m_currentBallIndex, end - m_currentBallIndex);
  const auto balls = left.first(std::min<std::size_t>(perCall, left.size()));
  const auto later = left.subspan(balls.size());
  for (auto& card : m_bingoCards) card->OnBallCalled(balls);
  m_gameLogic.OnBallCalled(balls, later.first(std::min<std::size_t>(perCall, later.size())));
  return true;
}

int GameData::GetTotalPlayerBingos() const {
  int bingos = 0;
  for (auto& card : m_bingoCards) bingos += card->GetBingoCount();
  return bingos;
}

float GameData::GetTotalBonusRoundPoints() const {
  float points = 0;
  for (auto& card : m_bingoCards) points += card->GetBonusRoundPoints();
  return points;
}

void GameData::AddRewardToAllCells(const std::shared_ptr<CardCellReward>& reward) {
  for (auto& card : m_bingoCards)
    for (auto& column : card->m_cells)
      for (auto& cell : column) cell.AddReward(reward);
}

void GameData::AddRewardToAllCards(const std::shared_ptr<CardCellReward>& reward) {
  for (auto& card : m_bingoCards) card->SpawnRewardOnCard(reward);
}

void GameData::AddRewardToRandomCell(const std::shared_ptr<CardCellReward>& reward, bool daubbed) {
  if (m_bingoCards.empty()) return;
  auto& card = *m_bingoCards[m_random.Int(0, int(m_bingoCards.size()))];
  // If the drawn card has no fitting cell, the reward is dropped; no other card is tried.
  if (auto* cell = card.GetRandomRNGCell(daubbed, -1, false, false)) cell->AddReward(reward);
}

CardCellData* GameData::AddBingoRewardToRandomCell(const std::shared_ptr<CardCellReward>& reward, bool daubbed,
                                                   int minBingoCount, bool unique) {
  std::vector<CardData*> cards;
  for (auto& card : m_bingoCards)
    if (card->m_rngBingoCount >= minBingoCount) cards.push_back(card.get());
  if (cards.empty()) {
    // The demand is dropped for the cell as well, or the card would still be asked for a count
    // that no card reaches.
    minBingoCount = 0;
    for (auto& card : m_bingoCards) cards.push_back(card.get());
  }
  if (cards.empty()) return nullptr;
  auto* cell = cards[m_random.Int(0, int(cards.size()))]->GetRandomRNGCell(daubbed, minBingoCount, unique, false);
  if (cell) cell->AddBingoReward(reward);
  return cell;
}
