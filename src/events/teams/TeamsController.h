// The client of the service that puts players into the teams of an event. Whoever has a team there keeps it.
#pragma once
#include <functional>
#include <optional>
#include <string>

#include "core/VexoController.h"
#include "core/WebSend.h"
#include "engine/base/Record.h"

enum class TeamErrorCode { Ok = 0, ExpiredEvent = 1, InvalidTeam = 2, Unknown = 9999 };

// EVEN_DISTRIBUTION spreads players over the teams, FILL_IN fills one team after the other.
enum class TeamAssignmentMethod { EVEN_DISTRIBUTION, FILL_IN };
JSON_ENUM(TeamAssignmentMethod, EVEN_DISTRIBUTION, FILL_IN)

struct TeamEventInfo {
  std::string eventId;  // of one iteration
  int expireTime = 0;   // from then on the service may forget who is in which team; times are Unix seconds
  int startTime = 0;
  int endTime = 0;
  std::string strategy;  // the name of the method
  int teamCount = 0;
  int maxEntityCount = 0;  // of a team that is filled
  JSON_RECORD(TeamEventInfo, eventId, expireTime, startTime, endTime, strategy, teamCount, maxEntityCount)
};

struct TeamResponse {
  std::string eventId;
  int teamIndex = -1;
  std::string userId;
  bool newAssignment = false;  // by this question
  JSON_RECORD(TeamResponse, eventId, teamIndex, userId, newAssignment)
};

class TeamsController : public VexoController {
 public:
  TeamsController(std::string endpoint, std::function<std::string()> getUserID, WebSend webInterfaceCB)
      : m_endpoint(std::move(endpoint)),
        m_GetUserID(std::move(getUserID)),
        m_webInterfaceCB(std::move(webInterfaceCB)) {}

  // Without an expiry after the end, the service is asked to remember the teams for two weeks more.
  using OnTeam = std::function<void(TeamErrorCode code, const std::optional<TeamResponse>& response)>;
  void GetTeamAssignment(TeamEventInfo eventInfo, OnTeam callback, const std::string& entityID = "");

 private:
  const std::string m_endpoint;
  const std::function<std::string()> m_GetUserID;
  const WebSend m_webInterfaceCB;
};
