// Which leaderboard: that of an owner, for one period of its schedule. Everybody can work out its name from these.
//
//   LeaderboardDefinition daily("castle_dream", "daily", "stage_user", schedule.get());
//   daily.Name();   // "castle_dream|daily|1780012800"
#pragma once
#include "competition/scoreboards/ScoreboardRecords.h"
#include "events/schedules/EventSchedule.h"

class LeaderboardDefinition {
 public:
  // Of the schedule's present period, or of the next one that comes. Without a name when a part is missing.
  LeaderboardDefinition(std::string parentReference, std::string leaderboardKey, std::string leaderboardSource,
                        EventSchedule* leaderboardSchedule);
  // What the name of a board says that the service told of.
  LeaderboardDefinition(std::string leaderboardName, std::string leaderboardSource);
  explicit LeaderboardDefinition(ScoreboardDefinition scoreboard);  // one that was kept
  // Another board of the same owner and period.
  LeaderboardDefinition Beside(const std::string& leaderboardKey, std::string leaderboardSource) const;

  // The key for hours, days and weeks; empty for all other schedules.
  static std::string RepeatingScheduleName(const EventSchedule& schedule);
  // When the service may drop a board. The longer its period was, the longer it stays.
  static engine::DateTime GetExpiry(const TimeSlot& period);

  const std::string& ParentReference() const { return m_parentReference; }
  const std::string& Key() const { return m_leaderboardKey; }
  const std::string& Name() const { return m_scoreboard.name; }
  const std::string& Source() const { return m_scoreboard.source; }
  bool IsValid() const { return m_isValid; }
  // Name and times come from the same moment, also when a period ends meanwhile.
  const ScoreboardDefinition& GetScoreboard() const { return m_scoreboard; }

 private:
  std::string m_parentReference, m_leaderboardKey;
  ScoreboardDefinition m_scoreboard;
  bool m_isValid = false;
};
