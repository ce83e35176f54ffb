/*
 * Filters lines by level and passes the rest to the sink or to standard error. One mutex guards
 * both settings.
 */
#include "engine/base/Log.h"

#include <cstdio>
#include <mutex>
#include <utility>

namespace engine {
namespace {

std::mutex g_mutex;  // sound and download threads log too
int g_level = 3;
LogSink g_sink;

}  // namespace

void SetLogLevel(int level) {
  std::scoped_lock lock(g_mutex);
  g_level = level;
}

LogSink SetLogSink(LogSink sink) {
  std::scoped_lock lock(g_mutex);
  return std::exchange(g_sink, std::move(sink));
}

void WriteLog(Severity severity, std::string_view text) {
  // Both tables are indexed by Severity and must follow its order. Level 2 lets through the same
  // as 1.
  static constexpr int kNeededLevel[] = {0, 1, 3};
  static constexpr const char* kMark[] = {"error: ", "warning: ", ""};
  // Called as a copy after the lock is released, so a sink may itself log or replace the sink
  // without a deadlock.
  LogSink sink;
  {
    std::scoped_lock lock(g_mutex);
    if (g_level < kNeededLevel[int(severity)]) return;
    sink = g_sink;
  }
  if (sink) {
    sink({severity, std::string(text)});
  } else {
    std::fprintf(stderr, "%s%.*s\n", kMark[int(severity)], int(text.size()), text.data());
  }
}

}  // namespace engine
