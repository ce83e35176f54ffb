// lumora_services [port]: the local services for players. Runs until it is told to end.
#include <cstdlib>
#include <fmt/format.h>
#include <signal.h>
#include <sys/stat.h>

#include "engine/platform/Files.h"
#include "services/Server.h"

int main(int count, char** arguments) {
  umask(077);  // what players store here is theirs alone
  // Before any thread starts, so that all of them leave these signals to the wait below.
  sigset_t endings;
  sigemptyset(&endings);
  for (int signal : {SIGINT, SIGTERM, SIGHUP}) sigaddset(&endings, signal);
  pthread_sigmask(SIG_BLOCK, &endings, nullptr);
  try {
    auto folder = engine::FolderPath(engine::Folder::Private).parent_path() / "services";
    std::filesystem::create_directories(folder);
    services::Server server({folder / "services.db", count > 1 ? std::atoi(arguments[1]) : 8723});
    fmt::print("The local services listen on {}\n", server.Url());
    std::fflush(stdout);
    int signal = 0;
    sigwait(&endings, &signal);
  } catch (const std::exception& error) {
    fmt::print(stderr, "The local services can't start: {}\n", error.what());
    return 1;
  }
}
