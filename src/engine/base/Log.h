// The log: three severities, a level that drops what is too chatty, and sinks that tests can read.
#pragma once
#include <fmt/format.h>
#include <functional>
#include <string>
#include <string_view>

namespace engine {

enum class Severity { Error, Warning, Information };

struct LogLine {
  Severity severity;
  std::string text;
};

// 0 keeps errors only, 1 warnings too, 3 everything.
void SetLogLevel(int level);

// The sink takes the lines from now on; the one that had them before comes back. None: the standard error output.
using LogSink = std::function<void(const LogLine&)>;
LogSink SetLogSink(LogSink sink);

void WriteLog(Severity severity, std::string_view text);

template <class... Args>
void LogInfo(fmt::format_string<Args...> format, Args&&... args) {
  WriteLog(Severity::Information, fmt::format(format, std::forward<Args>(args)...));
}
template <class... Args>
void LogWarning(fmt::format_string<Args...> format, Args&&... args) {
  WriteLog(Severity::Warning, fmt::format(format, std::forward<Args>(args)...));
}
template <class... Args>
void LogError(fmt::format_string<Args...> format, Args&&... args) {
  WriteLog(Severity::Error, fmt::format(format, std::forward<Args>(args)...));
}

// Runs a call that must not stop its caller: what it throws becomes an error line that starts with `what`.
// Answers whether the call came through.
template <class Call>
bool Guard(std::string_view what, Call&& call) {
  try {
    call();
    return true;
  } catch (const std::exception& error) {
    LogError("{}: {}", what, error.what());
  } catch (...) {
    LogError("{}: failed with something that is no exception", what);
  }
  return false;
}

}  // namespace engine
