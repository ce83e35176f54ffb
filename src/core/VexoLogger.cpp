/*
 * Maps the framework's log levels onto the engine's two severities; None matches neither test and
 * writes nothing.
 */
#include "core/VexoLogger.h"

#include "engine/base/Log.h"

void VexoLogger::Log(std::string_view message, LogLevel errorLevel) {
  if (errorLevel == Info || errorLevel == Warning) engine::WriteLog(engine::Severity::Information, message);
  if (errorLevel == Error) engine::WriteLog(engine::Severity::Error, message);
}
