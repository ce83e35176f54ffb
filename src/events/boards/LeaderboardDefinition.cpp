/*
 * Builds the names of boards and takes them apart again. A name holds the parent reference, the
 * key and the period's start in Unix time, so each period has a board of its own. The constructor
 * with a schedule writes such a name, and the one with a scoreboard reads it back, as for results.
 * Beside keeps the period and changes key and source.
 */
#include "events/boards/LeaderboardDefinition.h"

#include <algorithm>
#include <cmath>

static constexpr char kSeparator = '|';

engine::DateTime LeaderboardDefinition::GetExpiry(const TimeSlot& period) {
  const double hours = (period.m_endTimestamp - period.m_startTimestamp).TotalHours();
  // Longer periods stay longer, but not in proportion: 24 hours give about 197 hours, 168 hours
  // about 302. Up to one hour it is 24, as the logarithm would be zero or negative.
  const double staying = hours > 1 ? 125 * std::log10(hours) + 24 : 24;
  return period.m_endTimestamp + engine::TimeSpan::Seconds(std::nearbyint(staying * 3'600'000) / 1000);
}

LeaderboardDefinition::LeaderboardDefinition(std::string parentReference, std::string leaderboardKey,
                                             std::string leaderboardSource, EventSchedule* leaderboardSchedule) {
  m_scoreboard.name.clear();
  m_scoreboard.source = std::move(leaderboardSource);
  if (!leaderboardSchedule) return;
  // Without a slot a schedule starts at the end of all times.
  const auto slot = leaderboardSchedule->GetSharedTimeSlot();
  const TimeSlot period = slot.value_or(TimeSlot{engine::DateTime::Max(), engine::DateTime::Min()});
  const int start = period.m_startTimestamp.ToUnix();
  m_isValid = !m_scoreboard.source.empty() && !parentReference.empty() && !leaderboardKey.empty() && start >= 0;
  // An invalid definition keeps its source, but has no name.
  if (!m_isValid) return;
  m_parentReference = std::move(parentReference);
  m_leaderboardKey = std::move(leaderboardKey);
  // For example "global_daily_coin_leaderboard|daily|86400".
  const std::string name = m_parentReference + kSeparator + m_leaderboardKey + kSeparator + std::to_string(start);
  m_scoreboard = ScoreboardDefinition(name, period.m_startTimestamp, period.m_endTimestamp,
                                      slot ? GetExpiry(period) : engine::DateTime::Max(), m_scoreboard.source);
}

// The times are unknown here and stay -1, though the name holds the start.
LeaderboardDefinition::LeaderboardDefinition(std::string leaderboardName, std::string leaderboardSource)
    : LeaderboardDefinition({std::move(leaderboardName), -1, -1, -1, std::move(leaderboardSource)}) {}

LeaderboardDefinition::LeaderboardDefinition(ScoreboardDefinition scoreboard) : m_scoreboard(std::move(scoreboard)) {
  const std::size_t first = Name().find(kSeparator);
  // Both searches meet at the same place when there are fewer than two separators, and the
  // definition stays invalid.
  if (first == Name().rfind(kSeparator)) return;
  m_isValid = true;
  m_parentReference = Name().substr(0, first);
  // In "a|daily|5" the separators are at 1 and 7, so five letters from 2 on are the key.
  m_leaderboardKey = Name().substr(first + 1, Name().find(kSeparator, first + 1) - first - 1);
}

LeaderboardDefinition LeaderboardDefinition::Beside(const std::string& leaderboardKey,
                                                    std::string leaderboardSource) const {
  // Takes the last separator along, as in "|86400". Without one, min turns npos into the size, so
  // substr gives an empty text and doesn't throw.
  const std::string period = Name().substr(std::min(Name().rfind(kSeparator), Name().size()));
  ScoreboardDefinition scoreboard = m_scoreboard;
  scoreboard.name = m_parentReference + kSeparator + leaderboardKey + period;
  scoreboard.source = std::move(leaderboardSource);
  return LeaderboardDefinition(std::move(scoreboard));
}

std::string LeaderboardDefinition::RepeatingScheduleName(const EventSchedule& schedule) {
  switch (schedule.GetRepeatingType()) {
    case RepeatingEventScheduleIterationType::Hourly:
      return "hourly";
    case RepeatingEventScheduleIterationType::Daily:
      return "daily";
    case RepeatingEventScheduleIterationType::Weekly:
      return "weekly";
    default:
      return "";
  }
}
