#include "app/LocalServices.h"

#include <cerrno>
#include <csignal>
#include <cstdio>
#include <fcntl.h>
#include <filesystem>
#include <fmt/format.h>
#include <poll.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include "core/device/CasualEnvironment.h"
#include "engine/base/Log.h"
#include "engine/platform/Listener.h"

static std::filesystem::path ProgramBesideThis() {
  return std::filesystem::read_symlink("/proc/self/exe").parent_path() / "lumora_services";
}

LocalServices::LocalServices(const std::string& address) : LocalServices(address, ProgramBesideThis()) {}

LocalServices::LocalServices(const std::string& address, std::filesystem::path program, std::chrono::milliseconds pause)
    : m_program(std::move(program)), m_pause(pause) {
  int answer[2];
  if (std::sscanf(address.c_str(), "http://127.0.0.1:%d", &m_port) != 1 || pipe2(answer, O_CLOEXEC) != 0) return;
  m_answer = answer[0];
  Start(answer[1]);
  engine::Guard("watching the local services",
                [this] { m_keeper = std::jthread([this](const std::stop_token& ending) { Keep(ending); }); });
}

void LocalServices::Start(int output) {
  const std::string portText = std::to_string(m_port);
  const pid_t game = getpid();
  m_child = fork();
  if (m_child == 0) {
    prctl(PR_SET_PDEATHSIG, SIGTERM);
    if (getppid() != game) _exit(0);  // it ended before it could be watched
    dup2(output, STDOUT_FILENO);
    execl(m_program.c_str(), m_program.c_str(), portText.c_str(), nullptr);
    _exit(1);
  }
  close(output);
}

void LocalServices::Keep(const std::stop_token& ending) {
  while (m_child > 0) {
    siginfo_t end;
    while (waitid(P_PID, id_t(m_child), &end, WEXITED | WNOWAIT) != 0)
      if (errno != EINTR) return;
    std::unique_lock lock(m_lock);
    m_wait.wait_for(lock, ending, m_pause, [] { return false; });
    if (ending.stop_requested()) return;
    waitpid(m_child, nullptr, 0);
    Start(open("/dev/null", O_WRONLY | O_CLOEXEC));  // where they are is known
  }
}

void LocalServices::Find(int patience) {
  if (m_answer < 0) return;
  pollfd wait{.fd = m_answer, .events = POLLIN, .revents = 0};
  const bool isLate = poll(&wait, 1, patience) == 0;
  char answer[80] = "";
  int port = 0;
  if (isLate || read(m_answer, answer, sizeof answer - 1) <= 0 ||
      std::sscanf(answer, "The local services listen on http://127.0.0.1:%d", &port) != 1)
    engine::LogWarning("There are no local services here, so the game begins offline");
  // Late ones, and those that are started again, will take the port that they were asked to, and who tries again finds
  // them there. Those of another game wouldn't know this player.
  const std::lock_guard lock(m_lock);
  if (port == 0 && !engine::IsOwnListener(m_port)) port = m_port;
  VexoEnvironment::FindLocalServicesAt(fmt::format("http://127.0.0.1:{}", port));
  if (port != 0) m_port = port;
  engine::GuardPort(port);
}

LocalServices::~LocalServices() {
  if (m_answer >= 0) close(m_answer);
  m_keeper.request_stop();
  const std::lock_guard lock(m_lock);
  if (m_child <= 0) return;
  kill(m_child, SIGTERM);
  // They may be looking through their file on a slow disk. Until this program ends, the next game says that one runs.
  for (int i = 0; i < 300; ++i, usleep(10'000))
    if (waitpid(m_child, nullptr, WNOHANG) != 0) return;
  kill(m_child, SIGKILL);  // what they have stored stays whole
  waitpid(m_child, nullptr, 0);
}
