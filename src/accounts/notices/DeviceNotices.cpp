#include "accounts/notices/DeviceNotices.h"

#include <algorithm>
#include <chrono>
#include <sys/wait.h>
#include <unistd.h>

using std::chrono::milliseconds, std::chrono::system_clock;

DesktopNotices::~DesktopNotices() = default;  // the thread ends first, being the last member

void DesktopNotices::Schedule(int id, const std::string& message, const std::string& group, std::int64_t time) {
  std::lock_guard lock(m_mutex);
  m_notices[id] = {group, message, time};
  if (!m_thread.joinable()) m_thread = std::jthread([this](std::stop_token stop) { Wait(std::move(stop)); });
  m_changed.notify_all();
}

bool DesktopNotices::Cancel(int id) {
  std::lock_guard lock(m_mutex);
  return m_notices.erase(id) > 0;
}

void DesktopNotices::Wait(std::stop_token stop) {
  std::unique_lock lock(m_mutex);
  while (!stop.stop_requested()) {
    const auto next = std::ranges::min_element(m_notices, {}, [](auto& notice) { return notice.second.time; });
    if (next == m_notices.end()) {
      m_changed.wait(lock, stop, [this] { return !m_notices.empty(); });
      continue;
    }
    const system_clock::time_point time{milliseconds(next->second.time)};
    if (system_clock::now() < time) {
      // Also looks again once a minute: the device may have slept, and its clock may have been set.
      m_changed.wait_until(lock, stop, std::min(time, system_clock::now() + std::chrono::minutes(1)),
                           [] { return false; });
      continue;
    }
    const Notice notice = std::move(next->second);
    m_notices.erase(next);
    lock.unlock();
    m_show(notice.title, notice.message);
    lock.lock();
  }
}

// A grandchild, so that nobody has to wait for its end. Without such a program nothing happens.
void DesktopNotices::ShowBySystem(const std::string& title, const std::string& message) {
  const pid_t child = fork();
  if (child == 0) {
    if (setsid() >= 0 && fork() == 0)
      execlp("notify-send", "notify-send", "--", title.c_str(), message.c_str(), nullptr);
    _exit(0);
  }
  if (child > 0) waitpid(child, nullptr, 0);
}
