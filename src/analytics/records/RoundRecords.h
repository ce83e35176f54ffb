// How a round was set up, and how it ended.
#pragma once
#include "analytics/records/CasualTallixData.h"

// Describes a round in keyed records, from its setup to its result. The setup fields are shared:
// LMLogMatchRoundStart builds on CLogGameLogicConfigData and adds its own to them. The end of a
// round has too many values for a parameter list, so the caller fills a MatchRoundEnd, and
// LMLogMatchRoundEnd turns that into a record in two steps: first the fields listed in
// JSON_RECORD, then the rewards and the base game's id by hand.
struct CLogGameLogicConfigData : CasualTallixData {
  CLogGameLogicConfigData(int totalCards, int betPerCard, int betTier, int totalBalls, float callInterval,
                          bool enableAutoDaub)
      : CasualTallixData({{"number_of_cards", totalCards},
                          {"bet_per_card", betPerCard},
                          {"bet_tier", betTier},
                          {"total_called", totalBalls},
                          {"call_interval", callInterval},
                          {"autodaub", enableAutoDaub}}) {}
};

struct LMLogMatchRoundStart : CLogGameLogicConfigData {
  LMLogMatchRoundStart(int totalCards, int betPerCard, int betTier, int totalBalls, float callInterval,
                       bool enableAutoDaub, int matchCost, const Text& stageRef, bool manualDaub)
      : CLogGameLogicConfigData(totalCards, betPerCard, betTier, totalBalls, callInterval, enableAutoDaub) {
    // The base constructor has already stored the six setup fields, so these three come on top of
    // them. A change to the keys in CLogGameLogicConfigData therefore changes this record, too.
    Add("match_cost", matchCost);
    Add("stage_name", stageRef);
    Add("manual_daub", manualDaub);
  }
};

struct LMLogBonusRoundStart : CasualTallixData {
  explicit LMLogBonusRoundStart(const std::string& baseGameIdentifier)
      : CasualTallixData({{"base_game_id", baseGameIdentifier}}) {}
};

// So many facts that they are filled in by name.
struct MatchRoundEnd {
  // Not in the JSON_RECORD list below. LMLogMatchRoundEnd adds it by itself as "base_game_id".
  std::string baseGameIdentifier;
  int currentBetPerCard = 0, totalCards = 0, matchCost = 0;
  Tallix::Text stageRef;
  int singleBingos = 0, doubleBingos = 0, tripleBingos = 0, megaBingos = 0;
  int softCurrencySingleBingos = 0, softCurrencyDoubleBingos = 0, softCurrencyTripleBingos = 0,
      softCurrencyMegaBingos = 0;
  int speedUpCount = 0, bonusXP = 0, balloons = 0;
  int jackpotTileCount = 0, jackpotTotalCoins = 0, coinsFromBingos = 0, coinsFromTiles = 0;
  Tallix::Text powerup1, powerup2, powerup3;
  int totalDaubs = 0, totalDaubRewards = 0, masteryPieceFromTiles = 0, bonusTiles = 0;
  bool bonusTriggered = false, autoReplayRound = false, manualDaub = false;
  // Also left out of JSON_RECORD, because its entries become fields of the record itself, not one
  // nested object.
  engine::OrderedMap<std::string, int> rewards;  // "total_xp" and the like
  // Pairs each listed member with the key it is reported under. A new member needs an entry here
  // or an Add in LMLogMatchRoundEnd, or else it won't appear in the record. The keys don't follow
  // the member names: totalDaubRewards, for one, goes out as "total_powerup_daubs".
  JSON_RECORD(MatchRoundEnd, (currentBetPerCard, "bet_per_card"), (totalCards, "number_of_cards"),
              (matchCost, "match_cost"), (stageRef, "stage_name"), (singleBingos, "single_bingo_count"),
              (doubleBingos, "double_bingo_count"), (tripleBingos, "triple_bingo_count"),
              (megaBingos, "mega_bingo_count"), (softCurrencySingleBingos, "soft_currency_earned_single_bingos"),
              (softCurrencyDoubleBingos, "soft_currency_earned_double_bingos"),
              (softCurrencyTripleBingos, "soft_currency_earned_triple_bingos"),
              (softCurrencyMegaBingos, "soft_currency_earned_mega_bingos"), (speedUpCount, "speed_up_reel_count"),
              (bonusXP, "bonus_XP"), (balloons, "total_baloons_collected"), (jackpotTileCount, "total_jackpots"),
              (jackpotTotalCoins, "coins_earned_jackpot"), (coinsFromBingos, "coins_earned_bingo"),
              (coinsFromTiles, "coins_earned_power_up"), (powerup1, "power_up_reel_1"), (powerup2, "power_up_reel_2"),
              (powerup3, "power_up_reel_3"), (totalDaubs, "total_daubs"), (totalDaubRewards, "total_powerup_daubs"),
              (masteryPieceFromTiles, "total_mastery_boxes"), (bonusTiles, "bonus_tiles"),
              (bonusTriggered, "bonus_round_awarded"), (autoReplayRound, "auto_replay_round"),
              (manualDaub, "manual_daub"))
};

struct LMLogMatchRoundEnd : CasualTallixData {
  explicit LMLogMatchRoundEnd(const MatchRoundEnd& round) : CasualTallixData(round) {
    // Each reward is added under its own name, so an entry {"total_xp", 40} gives the field
    // total_xp with 40. Reward names share one level with the keys of JSON_RECORD and should
    // differ from them.
    for (auto& [key, quantity] : round.rewards) Add(key, quantity);
    Add("base_game_id", round.baseGameIdentifier);
  }
};
