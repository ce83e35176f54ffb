// The board on which the members of a club are ranked by what each brought in during one season.
#pragma once
#include "competition/scoreboards/ScoreboardRecords.h"
#include "core/VexoMath.h"
#include "refdata/records/CompetitionRecords.h"

struct LeaderboardKey {
  std::string m_leagueId;
  std::string m_leagueEntityId;  // the club
  EntityType m_leagueEntityType = EntityType::Club;
  int m_startTime = 0, m_endTime = 0;  // of the season, in Unix seconds

  bool IsValid(const std::string& leagueId, const std::string& leagueEntityId, EntityType leagueEntityType,
               int currentTime) const {
    return leagueId == m_leagueId && leagueEntityId == m_leagueEntityId && leagueEntityType == m_leagueEntityType &&
           m_startTime < currentTime && currentTime < m_endTime;
  }
  std::string GetKeyString() const {
    return m_leagueId + m_leagueEntityId + std::string(engine::EnumName(m_leagueEntityType)) +
           std::to_string(m_endTime);
  }
  ScoreboardDefinition GetScoreboardDefinition() const {
    const int expiresAt = VexoMath::ToInt(2 * std::int64_t(m_endTime) - m_startTime + 600);
    return {GetKeyString(), m_startTime, m_endTime, expiresAt, ""};
  }
};

// What one member sees of it.
struct ContributionBoard {
  ScoreboardEntity self;
  std::vector<ScoreboardEntity> top;
};
