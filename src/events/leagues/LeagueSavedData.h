// Which seasons this player has been paid for. The game keeps it with his items, field by field under these names.
#pragma once
#include <algorithm>
#include <string>

#include "engine/base/Record.h"

// A season in which he has brought a club points, until he is paid for it. So it doesn't matter where he is when it
// ends, or how long he stays away.
struct PlayedSeason {
  std::string league, club;  // on the service; the club is the one that he played for last
  int end = 0;               // Unix seconds
  JSON_RECORD(PlayedSeason, league, club, end)
};

struct LeagueSavedData {
  static constexpr const char* LEAGUE_METADATA_ITEM = "league_metadata";

  double m_prevSeasonEndTime = 0;  // times are Unix seconds
  std::string m_prevLeagueId;      // on the service; empty without an earlier season
  double m_currSeasonEndTime = 0;
  std::string m_currLeagueId;
  double m_lastResultEndTime = 0;  // of the last season whose results were handled
  JSON_RECORD(LeagueSavedData, (m_prevSeasonEndTime, "prev_season_end_time"), (m_prevLeagueId, "prev_league_id"),
              (m_currSeasonEndTime, "curr_season_end_time"), (m_currLeagueId, "curr_league_id"),
              (m_lastResultEndTime, "last_result_end_time"))

  void UpdateCurrentSeason(const std::string& newLeagueId, double newEndTime, double currTime) {
    if (m_currSeasonEndTime < newEndTime && m_currSeasonEndTime <= currTime) {
      m_prevSeasonEndTime = m_currSeasonEndTime;
      m_prevLeagueId = m_currLeagueId;
    }
    m_currSeasonEndTime = newEndTime;
    m_currLeagueId = newLeagueId;
  }
  // Never goes back: an earlier season would be paid again.
  void UpdateLastResultEndTime(double newResultEndTime) {
    m_lastResultEndTime = std::max(m_lastResultEndTime, newResultEndTime);
  }
  bool ShouldQueryResults(const std::string& newLeagueId, double currTime) const {
    return newLeagueId != m_currLeagueId || m_currSeasonEndTime < currTime || m_lastResultEndTime < m_prevSeasonEndTime;
  }
};
