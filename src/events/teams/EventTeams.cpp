/*
 * Finds team configurations in the tables and reads back the text that is posted with a team's
 * score. A team's index is its place in the record's list, so reordering that list changes which
 * team a stored index means.
 */
#include "events/teams/EventTeams.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "events/teams/TeamsController.h"

std::string EventTeamConfig::Strategy() const {
  const int method = m_eventTeamConfig->assignmentMethod;
  const auto name = engine::EnumName(TeamAssignmentMethod(method));
  // A number that the enum has no name for is passed on as its digits.
  return name.empty() ? std::to_string(method) : std::string(name);
}

std::vector<EventTeam> EventTeamConfig::GetTeams() const {
  std::vector<EventTeam> teams;
  for (auto& team : m_eventTeamConfig->eventTeams) teams.push_back({int(teams.size()), team});
  return teams;
}

std::optional<EventTeam> EventTeamConfig::GetTeam(int index) const {
  if (index < 0 || index >= TeamCount()) return {};
  return EventTeam{index, m_eventTeamConfig->eventTeams[std::size_t(index)]};
}

std::optional<EventTeam> EventTeamConfig::GetTeam(const std::string& name) const {
  for (auto& team : GetTeams())
    if (team.m_eventTeamData.teamName == name) return team;
  return {};
}

std::optional<EventTeamConfig> EventTeamConfigs::Get(const std::string& reference) const {
  const auto table = Data().EventTeamConfigs();
  const auto record = table ? table->Get(reference) : nullptr;
  return record ? std::optional(EventTeamConfig(record)) : std::nullopt;
}

TeamScoreboardData TeamScoreboardData::Deserialize(const std::string& text) {
  if (text.empty()) {
    engine::LogError("Invalid team scoreboard data.");
    return {};
  }
  const std::size_t comma = text.find(',');
  TeamScoreboardData data{.m_eventTeamConfigReference = text.substr(0, comma)};
  if (comma == text.npos) return data;
  // Without a second comma the count is larger than the text, and substr takes the rest:
  // "summer_teams,1" gives 1. An index that can't be read becomes 0, while text without a comma
  // keeps -1.
  data.m_eventTeamIndex =
      engine::ReadNumber<int>(text.substr(comma + 1, text.find(',', comma + 1) - comma - 1)).value_or(0);
  return data;
}
