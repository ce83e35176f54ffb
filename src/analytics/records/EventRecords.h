// Live events: goals, collections, prizes, mini-games, bonuses.
#pragma once
#include "analytics/records/CasualTallixData.h"

// Each record here is a subclass whose constructor passes a list of named fields to the
// CasualTallixData base and does nothing more, so a record is complete once it is constructed. The
// structs have no members of their own, and the arguments reach the base only as key and value
// pairs. The quoted keys often differ from the parameter names: renaming a parameter leaves a
// record as it was, while editing a key changes it.
struct CLogGenericGoalEvent : CasualTallixData {
  explicit CLogGenericGoalEvent(const Text& goalReference) : CasualTallixData({{"goal_reference", goalReference}}) {}
};

// The goal is stored under "source" here, not under "goal_reference" as in CLogGenericGoalEvent.
struct CLogGoalComplete : CasualTallixData {
  CLogGoalComplete(const Text& goalReference, int currentUserLevel)
      : CasualTallixData({{"source", goalReference}, {"current_level", currentUserLevel}}) {}
};

struct CLogCollectionEventProgress : CasualTallixData {
  CLogCollectionEventProgress(const Text& event_name, int start_tier, int final_tier)
      : CasualTallixData({{"event_name", event_name}, {"start_tier", start_tier}, {"final_tier", final_tier}}) {}
};

struct CLogMinigamePlayed : CasualTallixData {
  // Both actionsDone and cost are plain ints side by side, so swapping them at a call still
  // compiles.
  CLogMinigamePlayed(const Text& minigameReference, int actionsDone, int cost, const Text& costType, bool isPaid,
                     const Text& ticketReference)
      : CasualTallixData({{"game_name", minigameReference},
                          {"actions_done", actionsDone},
                          {"cost", cost},
                          {"cost_type", costType},
                          {"is_paid", isPaid},
                          {"ticket_reference", ticketReference}}) {}
};

struct CLogMinigameCancelled : CasualTallixData {
  CLogMinigameCancelled(const Text& minigameReference, int cost, const Text& costType, const Text& ticketReference)
      : CasualTallixData({{"game_name", minigameReference},
                          {"cost", cost},
                          {"cost_type", costType},
                          {"ticket_reference", ticketReference}}) {}
};

struct LMLogIntervalBonus : CasualTallixData {
  explicit LMLogIntervalBonus(bool bonus_multiplier) : CasualTallixData({{"bonus_multiplier", bonus_multiplier}}) {}
};

struct LMLogLeaderboardPrize : CasualTallixData {
  LMLogLeaderboardPrize(int rank, const Text& leaderboard_key)
      : CasualTallixData({{"rank", rank}, {"leaderboard_key", leaderboard_key}}) {}
};
