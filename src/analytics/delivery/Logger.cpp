/*
 * Passes a message on to the engine's log, prefixed, if MinimumLevel is not above the method's
 * level; Debug counts as Info.
 */
#include "analytics/delivery/Logger.h"

#include "engine/base/Log.h"

namespace Tallix {

void Logger::Debug(std::string_view message) {
  if (MinimumLevel <= VexoLogger::Info) engine::LogInfo("Tallix: {}", message);
}
void Logger::Warning(std::string_view message) {
  if (MinimumLevel <= VexoLogger::Warning) engine::LogWarning("Tallix: {}", message);
}
void Logger::Error(std::string_view message) {
  if (MinimumLevel <= VexoLogger::Error) engine::LogError("Tallix: {}", message);
}

}  // namespace Tallix
