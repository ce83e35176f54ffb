#pragma once
#include <array>
#include <span>
#include <string>
#include <vector>

#include "bingo/rules/CardGrid.h"
#include "bingo/rules/PowerupData.h"
#include "engine/base/Numbers.h"

struct PowerupLogicConfig {
  // The cells of no power-up are planned, of all, or of daubs and instant bingos only.
  enum class RNGPowerups { Off, On, Alt };

  int m_powerupCallInterval = 7;         // balls from one power-up to the next
  float m_powerupActivateDelay = 4;      // seconds that the next call waits for one
  std::vector<float> m_powerupDaubRate;  // by power-up, the chance that its tile lies on a cell that will be daubed
  RNGPowerups m_RNGPowerupMode = RNGPowerups::On;

  bool UsesRNGPowerups() const { return m_RNGPowerupMode != RNGPowerups::Off; }
  int GetCallInterval() const;  // the usual one in place of one that makes no sense
};

// All that one round is played by. It doesn't change while the round runs.
struct GameLogicConfig {
  explicit GameLogicConfig(std::string stageReference = {});

  std::string m_sStageRef;
  std::string m_roundIdentifier;  // of the coming or running round; events of the round and of its bonus game carry it

  // ---------- cards and balls
  int m_columns = 5;
  int m_rows = 5;
  bool m_bFreeCenterDaub = true;
  int m_totalCards = 4;
  int m_totalBalls = 29;  // called in the round, of 75
  int m_numBallsPerCall = 1;
  int m_availableExtraCalls = 0;
  bool m_bEnableAutoDaub = false;

  // ---------- bingos
  std::string m_sbingoPatterns;  // patterns parted by ";", their rows by ","; an X for every cell
  int m_maxBingosPerCard = 4;
  std::array<float, 4> bingoRates{};                    // the chances that a card gets 1, 2, 3 or 4 bingos
  std::array<float, 4> extraCallsBingoRateModifiers{};  // the same, multiplied by these, with the extra calls
  int m_riggedBingos = -1;                              // what one card of the round gets at all events, or -1

  // ---------- tuning of what is planned: from -1 (late) to 1 (early) the shifts move numbers that daub many cells
  float m_RNGCellDaubRate = 29.0f / kBallCount;
  double m_RNGDaubShiftWeight = 0;
  double m_RNGBingoShiftWeight = 0;  // likewise numbers that complete many bingos

  // ---------- seconds
  float m_callInterval = 1;
  float m_fBingoDelay = 0;     // at least this long from a call with a bingo to the next
  float m_fRoundEndTime = 10;  // from the last ball to the end of the scene

  // ---------- power-ups, in the order in which they fire
  std::vector<PowerupData> m_purchasedPowerups;
  PowerupLogicConfig m_powerupConfig;
  float m_pointsPerBonusTile = 0;  // bonus points that a bonus-round tile adds to its cell

  // ---------- what it costs and pays
  std::vector<int> m_validBets{1};  // per card, by tier
  int m_currentBetTier = 0;
  int m_currentBetPerCard = 0;
  std::vector<float> m_payoutMultipliers;  // by bingos of a card

  CardGrid Grid() const { return {m_columns, m_rows, m_bFreeCenterDaub}; }
  int TotalCurrencyCost() const { return CurrencyCost(m_totalCards, m_currentBetPerCard); }
  static int CurrencyCost(int cards, int betPerCard) { return engine::TruncateToInt(double(cards) * betPerCard); }
  float GetBingoRate(int index) const;
  float GetExtraCallsBingoRate(int index) const;
  void ClearPowerups();

  void Initialize();  // a new identity; called before every round, a replay too
  // The tier is kept within the bets.
  void SetRoundData(std::span<const int> betTiers, int numberOfCards, int betTier, int maxBingosPerCard, bool autoDaub);
};
