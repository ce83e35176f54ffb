#pragma once
#include <string>

class CasualGame;
class LeaderboardDefinition;
class RewardScaleSet;

// Sends what a rank has won to the player's own inbox, where it is collected.
void PayLeaderboardPrize(CasualGame& game, const LeaderboardDefinition& leaderboard, int rank,
                         const RewardScaleSet& prizes, const std::string& message);
