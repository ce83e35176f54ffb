#pragma once
#include <functional>
#include <string>

#include "events/boards/PrizeMail.h"

class CasualGame;
class LeaderboardDefinition;
class RewardScaleSet;
struct RewardGroup;

// Sends what a rank has won to the player's own inbox, where it is collected.
void PayLeaderboardPrize(CasualGame& game, const LeaderboardDefinition& leaderboard, int rank,
                         const RewardScaleSet& prizes, const LeaderboardPrize::Words& message);

// What a club or a team has won in an event, its members share. Their prize depends on its rank, too:
//
//   game.m_leaderboardController->FindRank(board, rank, clubBoard, clubId, [&game](int clubRank) {
//     if (auto prize = prizes.GetForBoundsValue(clubRank)) PayEventPrize(game, board, *prize, ...);
//   });
//
// Draws the prize and sends it. The player is told once it lies in his inbox.
void PayEventPrize(CasualGame& game, const LeaderboardDefinition& leaderboard, const RewardGroup& prize,
                   const std::string& eventName, const std::string& subject);

// "1,500" and "Coins" in their places.
LeaderboardPrize::Words PrizeText(CasualGame& game, const std::string& sentence, const InboxRewardMessageData& prize);
