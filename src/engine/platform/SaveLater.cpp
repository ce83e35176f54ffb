#include "engine/platform/SaveLater.h"

#include <deque>
#include <mutex>
#include <system_error>

#include "engine/base/Log.h"
#include "engine/platform/Files.h"

namespace engine {
namespace {

struct Waiting {
  std::filesystem::path path;
  std::string bytes;
  std::promise<bool> saved;
  std::shared_future<bool> result = saved.get_future().share();
};

std::mutex g_mutex;  // guards what follows
std::deque<Waiting> g_waiting;
bool g_isWorking = false;
std::future<void> g_worker;  // for the game's thread only

bool SaveWhatIsNew(const Waiting& file) {
  try {
    if (ReadFile(file.path) != file.bytes) SaveFile(file.path, file.bytes);
    return true;
  } catch (const FileError& error) {
    return LogError("{}", error.what()), false;
  }
}

void Work() {
  while (true) {
    std::unique_lock lock(g_mutex);
    if (!(g_isWorking = !g_waiting.empty())) return;
    Waiting next = std::move(g_waiting.front());
    g_waiting.pop_front();
    lock.unlock();
    next.saved.set_value(SaveWhatIsNew(next));
  }
}

}  // namespace

std::shared_future<bool> SaveFileLater(std::filesystem::path path, std::string bytes) {
  std::unique_lock lock(g_mutex);
  // A disk that is slower than the game would gather versions that nobody will read.
  if (g_waiting.empty() || g_waiting.back().path != path) g_waiting.push_back({std::move(path)});
  g_waiting.back().bytes = std::move(bytes);
  auto result = g_waiting.back().result;
  const bool isWorking = std::exchange(g_isWorking, true);
  lock.unlock();
  if (isWorking) return result;
  try {
    g_worker = std::async(std::launch::async, Work);
  } catch (const std::system_error&) {  // a machine without room for one more thread
    Work();
  }
  return result;
}

void FinishSaving() {
  if (g_worker.valid()) g_worker.wait();
}

}  // namespace engine
