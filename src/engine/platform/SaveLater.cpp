#include "engine/platform/SaveLater.h"

#include <deque>
#include <mutex>

#include "engine/base/Log.h"
#include "engine/platform/Files.h"

namespace engine {
namespace {

struct Save {
  std::filesystem::path path;
  std::string bytes;
  std::promise<bool> done;

  bool Write() const {
    try {
      if (!IsThere()) SaveFile(path, bytes);
      return true;
    } catch (const FileError& error) {
      return LogError("{}", error.what()), false;
    }
  }
  // What the disk can't read any more is written anew.
  bool IsThere() const {
    try {
      return ReadFile(path) == bytes;
    } catch (const FileError&) {
      return false;
    }
  }
};

// One thread writes what waits, and ends once nothing does.
class Saver {
 public:
  std::shared_future<bool> Add(std::filesystem::path path, std::string bytes) {
    std::lock_guard lock(m_mutex);
    // Of one file, only the newest text is worth waiting for a slow disk.
    if (!m_waiting.empty() && m_waiting.back().path == path) return m_waiting.back().bytes = std::move(bytes), m_last;
    m_waiting.push_back({std::move(path), std::move(bytes), {}});
    m_last = m_waiting.back().done.get_future().share();
    if (!std::exchange(m_isWriting, true)) m_thread = std::async(std::launch::async, [this] { WriteAll(); });
    return m_last;
  }
  const std::shared_future<bool>& GetLast() const { return m_last; }

 private:
  void WriteAll() {
    std::unique_lock lock(m_mutex);
    while (!m_waiting.empty()) {
      Save save = std::move(m_waiting.front());
      m_waiting.pop_front();
      lock.unlock();
      save.done.set_value(save.Write());
      lock.lock();
    }
    m_isWriting = false;
  }

  std::mutex m_mutex;
  std::deque<Save> m_waiting;
  std::shared_future<bool> m_last;
  bool m_isWriting = false;
  std::future<void> m_thread;  // goes first, when it has written all
};

Saver& TheSaver() {
  static Saver saver;
  return saver;
}

}  // namespace

std::shared_future<bool> SaveFileLater(std::filesystem::path path, std::string bytes) {
  return TheSaver().Add(std::move(path), std::move(bytes));
}

std::shared_future<bool> GetLastSave() { return TheSaver().GetLast(); }

void FinishSaving() {
  if (auto last = GetLastSave(); last.valid()) last.wait();
}

}  // namespace engine
