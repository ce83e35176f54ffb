// What the parts of the round's screen ask of the screen that holds them. It lives longer than they do.
#pragma once

class CardCellData;

class IRoundView {
 public:
  virtual void OnCellTouched(CardCellData& cell) = 0;      // the player tapped a number
  virtual void QueueUpClickableBonus(int bingoCount) = 0;  // a card shows so many bingos now: a balloon may rise
  virtual void PowerupCelebrationsComplete() = 0;          // a power-up has been presented: the cards get what it gives

 protected:
  ~IRoundView() = default;
};
