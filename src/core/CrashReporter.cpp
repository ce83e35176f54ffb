#include "core/CrashReporter.h"

#include <algorithm>

#include "engine/base/DateTime.h"
#include "engine/platform/Files.h"

void CrashReporter::Report(std::string_view event) {
  constexpr int kKept = 200;
  auto path = engine::FolderPath(engine::Folder::Persistent) / "crash_reports.txt";
  std::string notes = engine::ReadFile(path).value_or("");
  notes += engine::DeviceUtcNow().ToIso() + " " + std::string(event) + "\n";
  for (auto lines = std::count(notes.begin(), notes.end(), '\n'); lines > kKept; --lines) {
    notes.erase(0, notes.find('\n') + 1);
  }
  engine::SaveFile(path, notes);
}
