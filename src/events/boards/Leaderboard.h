// A leaderboard as a player sees it.
#pragma once
#include "competition/scoreboards/ScoreboardRecords.h"

enum class LeaderboardType { User, Club, Team };

using LeaderboardEntity = ScoreboardEntity;

struct Leaderboard {
  // A reply that doesn't tell the board is filled from the one that was asked for.
  Leaderboard(const ScoreboardScoreData& data, const ScoreboardDefinition& asked);

  std::string LeaderboardName;
  LeaderboardType Type;
  engine::DateTime StartTime, EndTime;
  std::optional<LeaderboardEntity> Self;
  std::vector<LeaderboardEntity> Top, Above, Below;
  bool IsSelfTopRanked = false;  // stands in `Top`, too
};

// What players post along with their scores: the text "12345,dauber_gold".
struct UserScoreboardData {
  static UserScoreboardData Deserialize(const std::string& csvText);
  std::string Serialize() const { return m_facebookID + "," + m_dauberName; }
  std::string m_facebookID, m_dauberName;
};
