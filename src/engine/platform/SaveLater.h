// Saves files while the game goes on, one after the other: a disk may take its time. What lies there already is left
// alone.
//
//   SaveFileLater(path, text);     // the old file or the new one, never a part, as with SaveFile
//   FinishSaving();                // before somebody reads such a file, and before the program ends
//
// Requests to services (WebFetch) leave once all is saved that was to be saved before them: what a service was told,
// the device knows, too, whenever the game ends. What no service is told of is written beside that, in an order of its
// own, and keeps no request waiting:
//
//   auto kept = KeepLater([=] { SaveFile(path, text); });
//
// What takes long to read is read beside both, so that it waits for no disk that writes (core/ReadBeside.h hands over
// what came of it):
//
//   auto read = ReadLater([=] { *record = FromJson<Record>(text); });
#pragma once
#include <filesystem>
#include <functional>
#include <future>
#include <string>

namespace engine {

// All answer whether it succeeded; a failure is logged, too. For the game's thread only.
std::shared_future<bool> SaveFileLater(std::filesystem::path path, std::string bytes);
std::shared_future<bool> KeepLater(std::function<void()> work);
std::shared_future<bool> ReadLater(std::function<void()> work);

// The same for what must not get lost unnoticed: throws at once where there is no room.
std::shared_future<bool> SaveFileSoon(const std::filesystem::path& path, std::string_view bytes);

std::shared_future<bool> GetLastSave();                    // not valid when nothing was saved yet
void FinishSaving();                                       // of either kind, and reading
void FinishSaving(const std::shared_future<bool>& saved);  // of this alone; it may be none

}  // namespace engine
