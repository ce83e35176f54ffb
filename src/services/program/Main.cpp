// lumora_services [port]: the local services for players. Runs until it is told to end.
#include <cstdlib>
#include <fmt/format.h>
#include <signal.h>
#include <string_view>
#include <sys/stat.h>

#include "engine/platform/Files.h"
#include "services/RegularClubs.h"
#include "services/Server.h"
#include "services/program/Home.h"
#include "services/program/Turn.h"

int main(int count, char** arguments) {
  const std::string_view port = count > 1 ? arguments[1] : "8723";
  if (count > 2 || port.empty() || port.find_first_not_of("0123456789") != port.npos) {
    fmt::print("lumora_services [port]: the local services, until they are told to end\n");
    return port == "--help" ? 0 : 2;
  }
  umask(077);  // what players store here is theirs alone
  const auto tell = [](int where) {
    fmt::print("The local services listen on http://127.0.0.1:{}\n", where);
    std::fflush(stdout);
  };
  try {
    const int wanted = std::atoi(port.data());
    GoToServicesHome(wanted);
    auto folder = engine::FolderPath(engine::Folder::Private).parent_path() / "services";
    std::filesystem::create_directories(folder);
    Turn turn(folder / "port", tell);
    // Before any thread starts, so that all of them leave these signals to the wait below.
    sigset_t endings;
    sigemptyset(&endings);
    for (int signal : {SIGINT, SIGTERM, SIGHUP}) sigaddset(&endings, signal);
    pthread_sigmask(SIG_BLOCK, &endings, nullptr);
    const bool isHeir = turn.GetPort() != 0;
    services::Server server({.database = folder / "services.db",
                             .port = isHeir ? turn.GetPort() : wanted,
                             .mayMove = !isHeir,
                             .onPort = [&](int port) {
                               turn.NotePort(port);
                               if (!isHeir) tell(port);
                             }});
    services::FoundClubsOfRegulars(server);
    int signal = 0;
    sigwait(&endings, &signal);
  } catch (const std::exception& error) {
    fmt::print(stderr, "The local services can't start: {}\n", error.what());
    return 1;
  }
}
