// The teams of an event, as its table names them.
#pragma once
#include <optional>

#include "refdata/DepotController.h"
#include "refdata/records/CompetitionRecords.h"

struct EventTeam {
  int m_teamIndex = 0;
  RDEventTeam m_eventTeamData;
};

class EventTeamConfig {
 public:
  explicit EventTeamConfig(std::shared_ptr<const RDEventTeamConfig> record) : m_eventTeamConfig(std::move(record)) {}
  const std::shared_ptr<const RDEventTeamConfig> m_eventTeamConfig;

  std::string Strategy() const;  // the name by which the service knows it
  int TeamCount() const { return int(m_eventTeamConfig->eventTeams.size()); }
  std::vector<EventTeam> GetTeams() const;
  std::optional<EventTeam> GetTeam(int index) const;
  std::optional<EventTeam> GetTeam(const std::string& name) const;  // the first with that name
};

class EventTeamConfigs : public DepotController {
 public:
  explicit EventTeamConfigs(CasualDataStoreController* dataStoreController)
      : DepotController(dataStoreController, kRecordName<RDEventTeamConfig>) {}
  std::optional<EventTeamConfig> Get(const std::string& reference) const;
};

// What is posted along with a team's score: the text "summer_teams,1".
struct TeamScoreboardData {
  std::string m_eventTeamConfigReference;
  int m_eventTeamIndex = -1;
  std::string Serialize() const { return m_eventTeamConfigReference + "," + std::to_string(m_eventTeamIndex); }
  static TeamScoreboardData Deserialize(const std::string& text);
};
