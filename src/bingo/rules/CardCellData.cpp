/*
 * Keeps the state of a cell as balls, touches and power-ups reach it, and reports changes to the
 * game logic. Daubs by ball or touch need the called number and go through DaubCell, which acts on
 * blank cells only. Daubs of either kind end in SetState, which stores the state before it reports
 * it.
 */
#include "bingo/rules/CardCellData.h"

#include "bingo/rules/CardData.h"
#include "bingo/rules/GameLogic.h"

CardCellData::CardCellData(CardData& card, int column, int row, const CardGeneratorCell& plan)
    : m_cardData(card),
      m_column(column),
      m_row(row),
      m_cardIndex(card.m_cardIndex),
      m_callNumber(plan.callNumber),
      m_rngBingoCount(plan.bingos),
      m_rngDaubbed(plan.daubed),
      m_rngExtraCallDaubed(plan.extraCallDaubed),
      m_isFreeCell(plan.isFreeCell) {}

void CardCellData::AddReward(const std::shared_ptr<CardCellReward>& reward) {
  // A delayed reward goes on both lists, so clearing one leaves it on the other.
  if (reward->m_bDelaySpawnForPowerup) m_delayedPowerupRewards.push_back(reward);
  m_rewards.push_back(reward);
  if (reward->m_type == CardCellReward::BingoTile) m_instantBingo = true;
  if (reward->m_type == CardCellReward::BonusRoundTile) {
    m_fBonusRoundPoints += m_cardData.m_gameData.m_logicData->m_pointsPerBonusTile;
  }
  // Told last, so that the game logic finds the flag and the points already updated.
  m_cardData.m_gameData.m_gameLogic.OnCellRewardAdded(*this);
}

void CardCellData::OnBallCalled(const BallData& ball) {
  if (ball.m_callNumber != m_callNumber) return;
  // Set before the daub, since CountsForBingo needs it by the time SetState tells the game logic.
  m_numberCalled = true;
  if (m_cardData.m_gameData.m_logicData->m_bEnableAutoDaub) DaubCell(false, true);
}

void CardCellData::OnCellTouched() {
  if (m_numberCalled) DaubCell(false, true);
}

void CardCellData::DaubCell(bool fromPowerup, bool validateBingo) {
  if (!IsDaubed()) SetState(fromPowerup ? CellState::PowerupDaub : CellState::Daubbed, validateBingo);
}

void CardCellData::FreeDaub(bool validateBingo) {
  if (!IsDaubed()) SetState(CellState::FreeDaub, validateBingo);
}

void CardCellData::SetState(CellState state, bool validateBingo) {
  m_cellState = state;
  m_cardData.m_gameData.m_gameLogic.OnCellStateChanged(*this, validateBingo);
}
