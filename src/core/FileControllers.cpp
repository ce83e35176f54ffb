/*
 * Carries out the file and folder operations on the disk, with std::filesystem for the structure
 * and engine::ReadFile and SaveFile for the contents. Streams live in memory: OpenRead and
 * OpenWrite load the whole file into one, and what is written to it reaches the disk only through
 * SaveStream. Move and Copy refuse a destination that exists.
 */
#include "core/FileControllers.h"

#include <algorithm>
#include <fcntl.h>
#include <filesystem>
#include <sys/stat.h>

#include "engine/platform/Files.h"

namespace fs = std::filesystem;

BaseFileController::Stream BaseFileController::NoStream() {
  Stream none;
  // A fresh stringstream would pass for an empty file; the bad bit makes reads and writes on it
  // fail.
  none.setstate(std::ios::badbit);
  return none;
}

namespace {

void RefuseToReplace(const std::string& path) {
  if (fs::exists(path)) throw engine::FileError("there is already a file " + path);
}

// Made absolute first, since the parent of a bare name such as "save.dat" would otherwise be
// empty.
std::string ParentOf(const std::string& path) { return fs::absolute(path).parent_path().string(); }

std::vector<std::string> List(const std::string& path, bool folders) {
  std::vector<std::string> found;
  if (!fs::is_directory(path)) return found;
  for (auto& entry : fs::directory_iterator(fs::absolute(path)))
    if (folders ? entry.is_directory() : entry.is_regular_file()) found.push_back(entry.path().string());
  // The directory iterator promises no order; sorting gives callers the same list each time.
  std::sort(found.begin(), found.end());
  return found;
}

}  // namespace

// ---------- files

bool FileSystemFileController::Exists(Path path) {
  std::error_code error;
  const auto found = fs::status(path, error);
  // A missing file has a known status and gives false. Throwing when the system can't tell keeps
  // OpenWrite from treating an unreadable file as a new one.
  if (!fs::status_known(found)) throw engine::FileError("can't read " + path + ": " + error.message());
  return fs::exists(found) && !fs::is_directory(found);
}

std::string FileSystemFileController::ReadAllBytes(Path path) {
  if (auto bytes = engine::ReadFile(path)) return *std::move(bytes);
  throw engine::FileError("there is no file " + path);
}

// Turns CR LF into LF and leaves a lone CR alone: "a\r\nb\rc" is saved as "a\nb\rc".
void FileSystemFileController::WriteAllText(Path path, std::string_view text) {
  std::string plain;
  plain.reserve(text.size());
  for (std::size_t i = 0; i < text.size(); ++i)
    if (text[i] != '\r' || i + 1 == text.size() || text[i + 1] != '\n') plain += text[i];
  engine::SaveFile(path, plain);
}

void FileSystemFileController::WriteAllBytes(Path path, std::string_view bytes) { engine::SaveFile(path, bytes); }

FileSystemFileController::Stream FileSystemFileController::OpenRead(Path path) { return Stream(ReadAllBytes(path)); }
// Writing starts at the front, over the old contents: "XY" written to "abcdef" leaves "XYcdef". A
// missing file isn't made until SaveStream.
FileSystemFileController::Stream FileSystemFileController::OpenWrite(Path path) {
  return Stream(Exists(path) ? ReadAllBytes(path) : "");
}
FileSystemFileController::Stream FileSystemFileController::Create(Path path) {
  engine::SaveFile(path, "");
  return {};
}
void FileSystemFileController::SaveStream(const Stream& stream, Path path) { engine::SaveFile(path, stream.view()); }

void FileSystemFileController::Delete(Path path) {
  // Needed because fs::remove would also take an empty folder. A file that is already gone is no
  // error.
  if (fs::is_directory(path)) throw engine::FileError(path + " is a folder");
  fs::remove(path);
}

void FileSystemFileController::Move(Path source, Path destination) {
  // On POSIX systems a rename replaces an existing file without a word.
  RefuseToReplace(destination);
  fs::rename(source, destination);
}

void FileSystemFileController::Copy(Path source, Path destination) {
  RefuseToReplace(destination);
  engine::SaveFile(destination, ReadAllBytes(source));
}

std::string FileSystemFileController::GetParent(Path path) { return ParentOf(path); }

engine::DateTime FileSystemFileController::GetCreationTime(Path path) {
  struct statx facts;
  if (statx(AT_FDCWD, path.c_str(), 0, STATX_BTIME | STATX_MTIME, &facts) != 0) {
    throw engine::FileError("can't tell when " + path + " was made");
  }
  // Not every file system records a birth time. The mask tells whether it was filled in; if not,
  // the last change stands in.
  auto& time = facts.stx_mask & STATX_BTIME ? facts.stx_btime : facts.stx_mtime;
  // Nanoseconds become units of 100: half a second is 500000000 ns, or 5000000 units.
  return engine::DateTime::FromUnix(time.tv_sec) + engine::TimeSpan{time.tv_nsec / 100};
}

std::int64_t FileSystemFileController::GetFileLength(Path path) { return std::int64_t(fs::file_size(path)); }

// ---------- folders

void FileSystemDirectoryController::CreateDirectory(Path path) { fs::create_directories(path); }
bool FileSystemDirectoryController::Exists(Path path) { return fs::is_directory(path); }
BaseDirectoryController::Paths FileSystemDirectoryController::GetFiles(Path path) { return List(path, false); }
BaseDirectoryController::Paths FileSystemDirectoryController::GetDirectories(Path path) { return List(path, true); }
std::string FileSystemDirectoryController::GetParent(Path path) { return ParentOf(path); }

void FileSystemDirectoryController::DeleteDirectory(Path path) {
  // remove_all passes over a missing path in silence and would delete a plain file, so both are
  // refused here.
  if (!Exists(path)) throw engine::FileError("there is no folder " + path);
  fs::remove_all(path);
}
