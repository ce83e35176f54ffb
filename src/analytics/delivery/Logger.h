// The log of the analytics. Unlike the framework's it knows warnings, and has a level of its own.
#pragma once
#include <string_view>

#include "core/VexoLogger.h"

namespace Tallix {

struct Logger {
  static inline VexoLogger::LogLevel MinimumLevel = VexoLogger::Info;
  static void Debug(std::string_view message);
  static void Warning(std::string_view message);
  static void Error(std::string_view message);
};

}  // namespace Tallix
