// The framework's own way into the log. It filters nothing; the log's level does.
#pragma once
#include <string_view>

class VexoLogger {
 public:
  enum LogLevel { Info = 0, Warning = 1, Error = 2, None = 3 };
  static void Log(std::string_view message, LogLevel errorLevel);  // a warning is written like an information
  static void LogWarning(std::string_view message) { Log(message, Warning); }
  static void LogError(std::string_view message) { Log(message, Error); }
};
