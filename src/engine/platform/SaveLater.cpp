/*
 * Three workers, each with a queue and a thread of its own, run saves, other writing and reading
 * beside the game. A call puts a task into a queue and gets a future that tells whether it
 * succeeded. Within a worker tasks run strictly in order, so waiting for its last future means
 * waiting for all before it.
 */
#include "engine/platform/SaveLater.h"

#include <deque>
#include <mutex>

#include "engine/base/Log.h"
#include "engine/platform/Files.h"

namespace engine {
namespace {

// What the disk can't read any more is written anew.
bool IsThere(const std::filesystem::path& path, const std::string& bytes) {
  try {
    return ReadFile(path) == bytes;
  } catch (const FileError&) {
    return false;
  }
}

// One thread does what waits, and ends once nothing does.
class Worker {
 public:
  std::shared_future<bool> Save(std::filesystem::path path, std::string bytes) {
    std::unique_lock lock(m_mutex);
    // Of one file, only the newest text is worth waiting for a slow disk.
    if (!m_waiting.empty() && m_waiting.back().path == path) return m_waiting.back().bytes = std::move(bytes), m_last;
    return Add({.path = std::move(path), .bytes = std::move(bytes)}, lock);
  }
  std::shared_future<bool> Do(std::function<void()> work) {
    std::unique_lock lock(m_mutex);
    return Add({.work = std::move(work)}, lock);
  }
  const std::shared_future<bool>& GetLast() const { return m_last; }

 private:
  struct Task {
    std::filesystem::path path;
    std::string bytes;
    std::function<void()> work;  // in place of the file
    std::promise<bool> done;

    bool Do() const {
      try {
        if (work) {
          work();
        } else if (!IsThere(path, bytes)) {
          SaveFile(path, bytes);
        }
        return true;
      } catch (const std::exception& error) {
        return LogError("{}", error.what()), false;
      }
    }
  };

  std::shared_future<bool> Add(Task task, std::unique_lock<std::mutex>& lock) {
    m_waiting.push_back(std::move(task));
    const auto done = m_last = m_waiting.back().done.get_future().share();
    // A working thread will find the new task: DoAll clears m_isWorking under the same lock under
    // which it saw the queue empty.
    if (std::exchange(m_isWorking, true)) return done;
    try {
      // Assigning waits for the thread before. That can't block for good, since with m_isWorking
      // false it has already given up the mutex.
      m_thread = std::async(std::launch::async, [this] {
        std::unique_lock own(m_mutex);
        DoAll(own);
      });
    } catch (const std::system_error& error) {
      LogWarning("The game waits for the disk, since no thread can be made: {}", error.what());
      DoAll(lock);
    }
    return done;
  }
  void DoAll(std::unique_lock<std::mutex>& lock) {
    while (!m_waiting.empty()) {
      Task task = std::move(m_waiting.front());
      m_waiting.pop_front();
      // Unlocked, so that the game can add tasks during a slow one.
      lock.unlock();
      const bool isDone = task.Do();
      task.work = nullptr;  // what it holds is the game's alone from now on
      task.done.set_value(isDone);
      lock.lock();
    }
    m_isWorking = false;
  }

  std::mutex m_mutex;
  std::deque<Task> m_waiting;
  std::shared_future<bool> m_last;
  bool m_isWorking = false;
  std::future<void> m_thread;  // goes first, when it has done all
};

Worker& TheSaver() {
  static Worker saver;
  return saver;
}
Worker& TheKeeper() {
  static Worker keeper;
  return keeper;
}
Worker& TheReader() {
  static Worker reader;
  return reader;
}

}  // namespace

std::shared_future<bool> SaveFileLater(std::filesystem::path path, std::string bytes) {
  return TheSaver().Save(std::move(path), std::move(bytes));
}
std::shared_future<bool> KeepLater(std::function<void()> work) { return TheKeeper().Do(std::move(work)); }
std::shared_future<bool> ReadLater(std::function<void()> work) { return TheReader().Do(std::move(work)); }

std::shared_future<bool> SaveFileSoon(const std::filesystem::path& path, std::string_view bytes) {
  // Write runs on the caller's thread, so its FileError reaches the caller; only the Commit waits.
  // The saver is shared because std::function needs something that can be copied.
  auto saver = std::make_shared<FileSaver>(path);
  saver->Write(bytes);
  return TheSaver().Do([saver = std::move(saver)] { saver->Commit(); });
}

std::shared_future<bool> GetLastSave() { return TheSaver().GetLast(); }

void FinishSaving() {
  FinishSaving(TheSaver().GetLast());
  FinishSaving(TheKeeper().GetLast());
  FinishSaving(TheReader().GetLast());
}
void FinishSaving(const std::shared_future<bool>& saved) {
  if (saved.valid()) saved.wait();
}

}  // namespace engine
