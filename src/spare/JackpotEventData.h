// A jackpot that grows from its last win until a made-up player wins it. Times are Unix seconds.
#pragma once
#include <string>

class JackpotEventData {
 public:
  struct Rules {
    std::string name;
    float payoutMultiplier = 1;
    float maxTimeUntilJackpot = 1;                       // seconds
    float minBotWinInterval = 0, maxBotWinInterval = 0;  // seconds
  };
  struct Win {
    std::string name;
    double time = 0;
  };
  JackpotEventData(Rules rules, Win last, Win next);

  struct Value {
    int amount;
    bool didWinnerUpdate;
  };
  Value GetCurrentJackpotValue();
  bool IsPayoutValid() const { return !m_isJackpotOutOfBounds && !IsDataOutOfDate(); }
  bool IsDataOutOfDate() const;
  float GetUpdateInterval() const { return m_updateInterval; }  // seconds in which the amount changes
  const std::string& GetName() const { return m_rules.name; }
  const std::string& GetLastBotWinName() const { return m_lastBotWin.name; }

 private:
  bool UpdateJackpotWinner();

  static constexpr int m_basePayout = 10000, dummyMaxBet = 100;
  const Rules m_rules;
  Win m_lastBotWin, m_nextBotWin;
  float m_payoutGrowthRate = 1;  // a second
  float m_updateInterval = 0.5f;
  float m_maxAllowedTimeSinceLastSuccessfulQuery = 0;
  bool m_isJackpotOutOfBounds = false;  // the last win lies ahead
};
