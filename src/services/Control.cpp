/*
 * Registers the addresses under /control that disturb a running server, calm it or set its clock.
 * Those three share a lambda that wraps an action in a handler with an empty reply; the fourth
 * tells a directory. Nothing is stored here: what an order asks for goes straight to the Server.
 */
#include <cstdlib>
#include <ctime>

#include "services/Endpoints.h"

namespace services {

struct TroubleOrder {
  Trouble kind = Trouble::Fail;
  std::string path = "/";
  int times = 1;
  JSON_RECORD(TroubleOrder, kind, path, times)
};
struct ClockOrder {
  std::optional<std::int64_t> time;  // none: the device's own
  JSON_RECORD(ClockOrder, time)
};

}  // namespace services

JSON_ENUM(services::Trouble, (Fail, "fail"), (Hang, "hang"), (Rubbish, "rubbish"), (LoseReply, "lose_reply"),
          (Slow, "slow"))

namespace services {

void AddControl(Server& server) {
  auto order = [&](const char* path, auto carryOut) {
    server.On(
        "POST", path,
        [=](const Call& call) -> Reply {
          // The handler runs after AddControl has returned, so it holds its own copy of carryOut.
          carryOut(call);
          return {};
        },
        Server::Access::Control);
  };
  order("/control/trouble", [&](const Call& call) {
    auto wanted = call.Body<TroubleOrder>();
    server.Disturb(wanted.kind, wanted.path, wanted.times);
  });
  order("/control/calm", [&](const Call&) { server.Calm(); });
  order("/control/clock",
        [&](const Call& call) { server.SetTime(call.Body<ClockOrder>().time.value_or(std::time(nullptr))); });
  server.On(
      "GET", "/control/home",
      [](const Call&) -> Reply {
        const char* home = std::getenv("LUMORA_HOME");
        // Unset and empty both give an empty string; a relative path is resolved against the
        // working directory.
        return engine::JsonText({{"home", home && *home ? std::filesystem::absolute(home).string() : ""}});
      },
      Server::Access::Control);
}

}  // namespace services
