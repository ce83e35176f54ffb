#include "engine/platform/Listener.h"

#include <arpa/inet.h>
#include <cstdio>
#include <fstream>
#include <string>
#include <unistd.h>

namespace engine {

namespace {
constexpr unsigned kListens = 10;  // the system's number for that state
int g_guardedPort = 0;
}  // namespace

bool IsOwnListener(int port) {
  // Listeners stand first. The system takes a part of a frame to find all connections, so it is asked line by line.
  char aLine[151];
  std::ifstream lines;
  lines.rdbuf()->pubsetbuf(aLine, sizeof aLine);
  lines.open("/proc/net/tcp");
  std::string line;
  for (std::getline(lines, line); std::getline(lines, line);) {
    unsigned address = 0, at = 0, state = 0, user = 0;
    const int found =
        std::sscanf(line.c_str(), "%*d: %X:%X %*X:%*X %X %*X:%*X %*X:%*X %*X %u", &address, &at, &state, &user);
    if (found != 4 || state != kListens) return false;
    if (address == htonl(INADDR_LOOPBACK) && int(at) == port) return user == getuid();
  }
  return false;
}

void GuardPort(int port) { g_guardedPort = port; }
bool MayReach(int port) { return port != g_guardedPort || IsOwnListener(port); }

}  // namespace engine
