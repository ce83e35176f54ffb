/*
 * Answers two simple questions: whether the services are there, and what time their clock shows.
 */
#include "services/Endpoints.h"

namespace services {

void AddNetworkStatus(Server& server) {
  server.On(
      "GET", "/status", [](const Call&) -> Reply { return {}; }, Server::Access::Open);
  server.On("GET", "/time", [&](const Call&) -> Reply { return engine::JsonText({{"time", server.Time()}}); });
}

}  // namespace services
