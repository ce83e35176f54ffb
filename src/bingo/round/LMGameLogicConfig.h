#pragma once
#include <map>

#include "bingo/rules/GameLogicConfig.h"
#include "stages/StageData.h"

class CasualTallixData;
class LumoraGame;
struct BonusRoundLogicConfig;

// What a round of this game is played by: the rules, filled from a stage, and what is earned beside bingos. What the
// screens need of the stage, such as its art and its pace, they read from the stage itself.
class LMGameLogicConfig : public GameLogicConfig {
 public:
  LMGameLogicConfig(LumoraGame& game, std::shared_ptr<StageData> stage);
  LumoraGame& m_game;

  // The next round is played with these cards of the stage's options and this tier of the bets open to the player.
  void SetRoundData(int cardOptionIndex, int betTier);
  // Reads the stage anew and spins its power-up machine; before every round, so that a replay has its own power-ups.
  void RefreshStageConfig();

  bool HasClickablesEnabled() const { return !m_clickableMultipliers.empty(); }
  int GetClickableReward(int bingoLevel) const;  // the coins shown on an object to click
  int GetDaubXPAmount() const;
  CasualTallixData GetAnalyticsData() const;

  std::shared_ptr<StageData> m_stage;
  int m_cardOptionIndex = 0;
  bool m_isMaximumBet = false;
  float m_pointsNeededForBonus = 0;  // -1: the stage has no bonus game
  // The round's own, in their order, and the bet that they are worth: what the screen shows is paid, whatever changes
  // in the stage meanwhile.
  std::vector<std::shared_ptr<Jackpot>> m_jackpots;
  int m_jackpotBet = 0;
  int m_masteryTileCount = 0;
  int m_shadowCardThreshold = INT32_MAX;  // a mastery tile lies on a daubed cell when a draw from 1 to 99 is above
  float m_baseXpPerRound = 0.00001f;
  // For objects that appear with bingos: their worth, and what it is multiplied by for 1 to 4 bingos of a card.
  float m_baseClickableMultiplier = 0;
  std::map<int, float> m_clickableMultipliers;
  std::map<std::string, std::vector<std::string>> stageAudioEvents;  // the stage's own sounds, by event

  // ---------- the steps of a refresh
  void ApplyStageData();
  void ApplyBonusGameData(BonusRoundLogicConfig& bonus) const;
  void SpinStagePowerups();
  void UpdateBingoRates(const std::vector<float>& defaultRates);

 private:
  float m_shapeModifierRate = 0;             // added to every rate
  std::vector<float> m_powerupRateModifier;  // by bingos, what the round's power-ups change
};
