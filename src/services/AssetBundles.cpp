/*
 * Answers two open GET routes with resources packed under "remote/": bundles by version and name,
 * and images by name. Both go through Send, which turns a missing resource into a 404.
 */
#include "engine/platform/Files.h"
#include "services/Endpoints.h"

namespace services {

namespace {
Reply Send(const std::string& name, const char* type) {
  auto bytes = engine::ReadResource("remote/" + name);
  if (!bytes) throw ServiceError(404, "there is no such file");
  Reply reply(*std::move(bytes));
  // A Reply calls itself JSON unless told otherwise.
  reply.type = type;
  return reply;
}
}  // namespace

// The build has packed them; see cmake/Bundles.cmake.
void AddAssetBundles(Server& server) {
  server.On(
      "GET", "/lumora/asset_bundles/{version}/android/{name}",
      [](const Call& call) {
        return Send(call.Field("version") + "/android/" + call.Field("name"), "application/octet-stream");
      },
      Server::Access::Open);
  server.On(
      "GET", "/lumora/images/{name}",
      [](const Call& call) { return Send("images/" + call.Field("name"), "image/png"); }, Server::Access::Open);
}

}  // namespace services
