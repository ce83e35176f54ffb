#include "app/LocalServices.h"

#include <arpa/inet.h>
#include <csignal>
#include <cstdio>
#include <fcntl.h>
#include <filesystem>
#include <sys/prctl.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/base/Log.h"

namespace {

bool IsAnybodyThere(int port) {
  const int connection = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
  sockaddr_in place{};
  place.sin_family = AF_INET;
  place.sin_port = htons(std::uint16_t(port));
  place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  const bool answers = connect(connection, reinterpret_cast<sockaddr*>(&place), sizeof place) == 0;
  close(connection);
  return answers;
}

}  // namespace

LocalServices::LocalServices(const std::string& address) {
  int port = 0;
  if (std::sscanf(address.c_str(), "http://127.0.0.1:%d", &port) != 1 || IsAnybodyThere(port)) return;
  const std::string program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "lumora_services";
  if (access(program.c_str(), X_OK) != 0) {
    engine::LogWarning("There are no local services here, so the game begins offline: {}", program);
    return;
  }
  const std::string portText = std::to_string(port);
  const pid_t game = getpid();

  m_child = fork();
  if (m_child != 0) return;
  prctl(PR_SET_PDEATHSIG, SIGTERM);
  if (getppid() != game) _exit(0);  // it ended before it could be watched
  dup2(open("/dev/null", O_WRONLY), STDOUT_FILENO);
  execl(program.c_str(), program.c_str(), portText.c_str(), nullptr);
  _exit(1);
}

LocalServices::~LocalServices() {
  if (m_child <= 0) return;
  kill(m_child, SIGTERM);
  waitpid(m_child, nullptr, 0);
}
