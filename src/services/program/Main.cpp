// lumora_services [port]: the local services for players. Runs until it is told to end.
#include <cstdlib>
#include <fmt/format.h>
#include <signal.h>
#include <string_view>
#include <sys/stat.h>

#include "engine/platform/Files.h"
#include "services/RegularClubs.h"
#include "services/Server.h"

int main(int count, char** arguments) {
  const std::string_view port = count > 1 ? arguments[1] : "8723";
  if (count > 2 || port.empty() || port.find_first_not_of("0123456789") != port.npos) {
    fmt::print("lumora_services [port]: the local services, until they are told to end\n");
    return port == "--help" ? 0 : 2;
  }
  umask(077);  // what players store here is theirs alone
  // Before any thread starts, so that all of them leave these signals to the wait below.
  sigset_t endings;
  sigemptyset(&endings);
  for (int signal : {SIGINT, SIGTERM, SIGHUP}) sigaddset(&endings, signal);
  pthread_sigmask(SIG_BLOCK, &endings, nullptr);
  try {
    auto folder = engine::FolderPath(engine::Folder::Private).parent_path() / "services";
    std::filesystem::create_directories(folder);
    services::Server server({folder / "services.db", std::atoi(port.data())});
    services::FoundClubsOfRegulars(server);
    fmt::print("The local services listen on {}\n", server.Url());
    std::fflush(stdout);
    int signal = 0;
    sigwait(&endings, &signal);
  } catch (const std::exception& error) {
    fmt::print(stderr, "The local services can't start: {}\n", error.what());
    return 1;
  }
}
