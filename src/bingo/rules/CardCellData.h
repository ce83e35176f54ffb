#pragma once
#include "bingo/rules/BallData.h"
#include "bingo/rules/CardCellReward.h"

class CardData;

enum class CellState { Blank, Daubbed, FreeDaub, PowerupDaub, Bingo };

// What the generator plans for a cell.
struct CardGeneratorCell {
  int callNumber = 0;
  int bingos = 0;       // so many of those that will come go through the cell
  bool daubed = false;  // the cell will be daubed
  bool extraCallDaubed = false;
  bool isFreeCell = false;
};

// One cell of a card. Whatever changes on it is told to the round.
class CardCellData {
 public:
  CardCellData(CardData& card, int column, int row, const CardGeneratorCell& plan);

  CardData& m_cardData;
  const int m_column, m_row, m_cardIndex;
  int m_callNumber;
  CellState m_cellState = CellState::Blank;
  bool m_numberCalled = false;
  bool m_instantBingo = false;  // daubing the cell is a bingo by itself
  float m_fBonusRoundPoints = 0;

  int m_rngBingoCount;
  bool m_rngDaubbed, m_rngExtraCallDaubed, m_isFreeCell;

  bool IsDaubed() const { return m_cellState != CellState::Blank; }
  // Daubed for good: its number was called, or it needed no call.
  bool CountsForBingo() const {
    return IsDaubed() &&
           (m_numberCalled || m_cellState == CellState::FreeDaub || m_cellState == CellState::PowerupDaub);
  }

  const CellRewards& GetCellRewards() const { return m_rewards; }
  const CellRewards& GetBingoCellRewards() const { return m_bingoRewards; }  // come with a bingo through the cell
  const CellRewards& GetPowerupCellRewards() const { return m_delayedPowerupRewards; }  // wait for an animation
  void ClearRewards() { m_rewards.clear(); }
  void ClearBingoRewards() { m_bingoRewards.clear(); }
  void ClearPowerupCellRewards() { m_delayedPowerupRewards.clear(); }
  void AddReward(const std::shared_ptr<CardCellReward>& reward);
  void AddBingoReward(const std::shared_ptr<CardCellReward>& reward) { m_bingoRewards.push_back(reward); }

  void OnBallCalled(const BallData& ball);
  void OnCellTouched();
  // These three daub a blank cell and leave any other alone.
  void DaubCell(bool fromPowerup, bool validateBingo);
  void FreeDaub(bool validateBingo);
  void SetState(CellState state, bool validateBingo);  // whatever state the cell has

 private:
  CellRewards m_rewards, m_delayedPowerupRewards, m_bingoRewards;
};
