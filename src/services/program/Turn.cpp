#include "services/program/Turn.h"

#include <cerrno>
#include <chrono>
#include <cstdlib>
#include <fcntl.h>
#include <fmt/format.h>
#include <string>
#include <sys/file.h>
#include <thread>
#include <unistd.h>

#include "engine/base/Log.h"
#include "engine/platform/Listener.h"

static int ReadPort(int file) {
  char text[8] = "";
  return pread(file, text, sizeof text - 1, 0) > 0 ? std::atoi(text) : 0;
}

Turn::Turn(const std::filesystem::path& file, const std::function<void(int)>& onOthersServe)
    : m_file(open(file.c_str(), O_RDWR | O_CREAT | O_CLOEXEC | O_NOFOLLOW, 0600)) {
  // Where the system keeps no locks, as on some network homes, it is everybody's turn.
  while (flock(m_file, (m_port ? LOCK_EX : LOCK_EX | LOCK_NB)) != 0 && (errno == EWOULDBLOCK || errno == EINTR)) {
    const int port = ReadPort(m_file);
    if (!m_port && engine::IsOwnListener(port)) {
      onOthersServe(m_port = port);
    } else {
      std::this_thread::sleep_for(std::chrono::milliseconds(5));  // it is just starting
    }
  }
  NotePort(m_port);
}

Turn::~Turn() { close(m_file); }

void Turn::NotePort(int port) {
  const std::string text = fmt::format("{:5}\n", port);  // of one length, so that a full disk has room for it
  if (pwrite(m_file, text.data(), text.size(), 0) < 0) engine::LogWarning("The port of the services can't be noted");
}
