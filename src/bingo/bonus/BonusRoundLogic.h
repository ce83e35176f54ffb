// A bonus game: rounds that each draw a prize. It goes on while the player wins and rounds remain; a lost round pays,
// too.
//
//   LMPrizeWheelLogic game(config, summary, [](int round, const BonusWin& win) { Show(win); });
//   game.StartRound();             // when the player asks for it
//   game.Update();                 // once a frame
//   game.PresentationFinished();   // when the last result has been seen
#pragma once
#include <functional>
#include <memory>

#include "bingo/round/BonusRoundSummaryData.h"

struct BonusWin {
  bool m_win = false;
  float m_value = 0;  // how many of the item, or a multiplier of the bet
  std::string m_item;
};

class BonusRoundLogic {
 public:
  enum class BonusRoundState { Waiting, RoundInProgress, RoundEndWaiting, BonusEndWaiting, BonusOver };
  using Config = std::shared_ptr<const BonusRoundLogicConfig>;
  using Summary = std::shared_ptr<BonusRoundSummaryData>;
  using OnRoundEnded = std::function<void(int round, const BonusWin& win)>;

  BonusRoundLogic(Config config, Summary summary, OnRoundEnded onRoundEnded);
  virtual ~BonusRoundLogic() = default;

  bool StartRound();  // false while a round runs or once the game is over
  void Update();
  void PresentationFinished();

  BonusRoundState GetState() const { return m_currentState; }
  bool IsReady() const {
    return m_currentState == BonusRoundState::Waiting || m_currentState == BonusRoundState::RoundEndWaiting;
  }
  int GetCurrentRoundNumber() const { return m_currentRound; }
  const BonusRoundLogicConfig& GetConfig() const { return *m_config; }
  float GetItemSpecificMultiplier(const std::string& item) const;  // coins grow with the bet
  int GetRewardValue(const BonusWin& win) const;                   // what is paid

 protected:
  virtual BonusWin DrawRound(int round) const = 0;
  int GetTotalWeight() const;

 private:
  const Config m_config;
  const Summary m_summary;
  const OnRoundEnded m_onRoundEnded;
  BonusRoundState m_currentState = BonusRoundState::Waiting;
  int m_currentRound = 0;
};

// One spin, which always wins.
class LMPrizeWheelLogic : public BonusRoundLogic {
 public:
  using BonusRoundLogic::BonusRoundLogic;

 protected:
  BonusWin DrawRound(int round) const override;
};

// Guesses of a colour, each with a chance of its own.
class LMFiftyFiftyLogic : public BonusRoundLogic {
 public:
  using BonusRoundLogic::BonusRoundLogic;

 protected:
  BonusWin DrawRound(int round) const override;
};
