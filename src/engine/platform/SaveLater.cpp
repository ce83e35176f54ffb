#include "engine/platform/SaveLater.h"

#include <utility>

#include "engine/base/Log.h"
#include "engine/platform/Files.h"

namespace engine {
namespace {
std::shared_future<bool> g_last;
}

std::shared_future<bool> SaveFileLater(std::filesystem::path path, std::string bytes) {
  auto save = [before = g_last, path = std::move(path), bytes = std::move(bytes)]() mutable {
    if (auto last = std::exchange(before, {}); last.valid()) last.wait();
    try {
      if (ReadFile(path) != bytes) SaveFile(path, bytes);
      return true;
    } catch (const FileError& error) {
      return LogError("{}", error.what()), false;
    }
  };
  return g_last = std::async(std::launch::async, std::move(save)).share();
}

std::shared_future<bool> GetLastSave() { return g_last; }

void FinishSaving() {
  if (g_last.valid()) g_last.wait();
}

}  // namespace engine
