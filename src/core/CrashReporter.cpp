/*
 * Adds a line with the UTC time to crash_reports.txt by reading the whole file, dropping the
 * oldest lines beyond 200 and writing it back, all in a task handed to KeepLater.
 */
#include "core/CrashReporter.h"

#include <algorithm>

#include "engine/base/DateTime.h"
#include "engine/platform/Files.h"
#include "engine/platform/SaveLater.h"

void CrashReporter::Report(std::string_view event) {
  // Stamped here and not in the task, so that the line tells when the event was reported.
  const std::string note = engine::DeviceUtcNow().ToIso() + " " + std::string(event) + "\n";
  engine::KeepLater([note, path = engine::FolderPath(engine::Folder::Persistent) / "crash_reports.txt"] {
    constexpr int kKept = 200;
    std::string notes = engine::ReadFile(path).value_or("") + note;
    for (auto lines = std::ranges::count(notes, '\n'); lines > kKept; --lines) notes.erase(0, notes.find('\n') + 1);
    engine::SaveFile(path, notes);
  });
}
