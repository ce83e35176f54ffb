#include "engine/platform/Files.h"
#include "services/Endpoints.h"

namespace services {

// The build has packed them; see cmake/Bundles.cmake.
void AddAssetBundles(Server& server) {
  server.On(
      "GET", "/lumora/asset_bundles/{version}/android/{name}",
      [](const Call& call) -> Reply {
        auto bytes = engine::ReadResource("remote/" + call.Field("version") + "/android/" + call.Field("name"));
        if (!bytes) throw ServiceError(404, "there is no such bundle");
        Reply reply(*std::move(bytes));
        reply.type = "application/octet-stream";
        return reply;
      },
      Server::Access::Open);
}

}  // namespace services
