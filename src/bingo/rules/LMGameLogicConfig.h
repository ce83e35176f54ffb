#pragma once
#include <map>

#include "bingo/rules/GameLogicConfig.h"

class StageData;

// What the game adds to the rules of a round from its stage: its art, its sounds, its pace on the screen, and what is
// earned beside bingos.
struct LMGameLogicConfig : GameLogicConfig {
  struct JackpotCell {
    int cardIndex;
    Coordinate cell;
  };
  using GameLogicConfig::GameLogicConfig;

  std::shared_ptr<StageData> m_stage;
  int m_cardOptionIndex = 0;  // of the stage's card options
  int stageIndex = 0;
  bool m_isMaximumBet = false;

  // ---------- bonus game
  float m_pointsPerBingo = 0;
  float m_pointsNeededForBonus = 0;  // -1: the stage has no bonus game

  // ---------- objects to click after bingos: their coins by the bingos of the card, 1 to 4; none when the stage has
  // none
  float m_baseClickableMultiplier = 0;
  std::map<int, float> m_clickableMultipliers;

  // ---------- mastery and jackpots
  int m_masteryTileCount = 0;
  int m_cardsPerShadow = 5;
  int m_shadowCardThreshold = 2147483647;   // a tile lies on a daubed cell when a draw from 1 to 99 is above
  std::vector<JackpotCell> m_JackpotCells;  // of the running round

  // ---------- bingo rates and experience
  float shapeModifierRate = 0;               // added to every rate
  std::vector<float> m_powerupRateModifier;  // by bingos, what the round's power-ups change
  float m_baseXpPerRound = 0.00001f;

  // ---------- art and sound
  std::string stageIconPath, stageBGPath, stageSeperator;
  std::string stageIntroAssetPath, stageAnimationObjectPath, stageTitleAssetPath;
  std::map<std::string, std::vector<std::string>> stageAudioEvents;  // sounds by event

  // ---------- seconds
  float delayBeforeFirstCall = 0;
  float cardResponseDelay = 0;
  float perBallDelay = 0;
  float perColumnDelay = 0;
  float powerupStagger = 0;
  float powerupDaubTravelTime = 0;
  float powerupDispersalDelay = 0;
  float reelIdleDuration = 0;

  bool HasClickablesEnabled() const { return !m_clickableMultipliers.empty(); }
  int GetClickableReward(int bingoLevel) const;
  int GetDaubXPAmount() const;
  // The rates of this round from those of the stage for the player's level.
  void UpdateBingoRates(const std::vector<float>& defaultRates);
};
