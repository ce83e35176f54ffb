/*
 * Asks the service for a player's team and hands the answer to the callback as a code with an
 * optional response. InvalidTeam comes with a response too, so the code has to be read before the
 * index is used.
 */
#include "events/teams/TeamsController.h"

#include "core/JSONHelper.h"
#include "core/VexoMath.h"
#include "core/web/WebRequest.h"
#include "engine/base/Log.h"

void TeamsController::GetTeamAssignment(TeamEventInfo eventInfo, OnTeam callback, const std::string& entityID) {
  constexpr int kTwoWeeks = 14 * 24 * 3600;
  // An expiry of 0 with an end at 1000000 becomes 2209600; one at or after the end is kept.
  if (eventInfo.expireTime < eventInfo.endTime) eventInfo.expireTime = VexoMath::Sum(eventInfo.endTime, kTwoWeeks);
  auto request = std::make_shared<WebRequest>(
      m_endpoint + "/teams/assign", [callback](const WebResponse& response, const WebRequest&) {
        const auto team =
            response.Success ? JSONHelper::Parse<std::optional<TeamResponse>>(response.ResponseText) : std::nullopt;
        // A failed request and an answer that can't be parsed both give Unknown.
        const auto code = !team                 ? TeamErrorCode::Unknown
                          : team->teamIndex < 0 ? TeamErrorCode::InvalidTeam
                                                : TeamErrorCode::Ok;
        if (code == TeamErrorCode::InvalidTeam) engine::LogError("Error invalid team id!");
        if (callback) engine::Guard("team", [&] { callback(code, team); });
      });
  request->m_parameters["eventInfo"] = engine::ParseJsonValue(engine::ToJson(eventInfo));
  // Without an entity the current user is meant, looked up at the time of the call.
  request->m_parameters["userId"] = entityID.empty() ? m_GetUserID() : entityID;
  m_webInterfaceCB(std::move(request));
}
