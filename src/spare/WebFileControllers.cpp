/*
 * Keeps files as byte strings in one static map from path to content, which every
 * WebFileController and the folder controller share. Streams stand apart from the map: what is
 * written to one gets in only through SaveStream. Texts take another way, out to the page's
 * callback, so WriteAllText makes no entry that Exists or OpenRead could find.
 */
#include "spare/WebFileControllers.h"

#include "engine/base/Log.h"
#include "engine/platform/Files.h"

std::map<std::string, std::string> WebFileController::memoryFileSystem;

std::int64_t WebFileController::GetFileLength(Path path) {
  const auto file = memoryFileSystem.find(path);
  return file == memoryFileSystem.end() ? 0 : std::int64_t(file->second.size());
}

WebFileController::Stream WebFileController::OpenRead(Path path) {
  if (const auto file = memoryFileSystem.find(path); file != memoryFileSystem.end()) return Stream(file->second);
  engine::LogInfo("VexoFile:OpenRead File not found [{}]", path);
  return NoStream();
}

WebFileController::Stream WebFileController::Create(Path path) {
  if (memoryFileSystem.try_emplace(path).second) return {};
  engine::LogInfo("VexoFile:Create Error, File already exists {}", path);
  return NoStream();
}

// A slash at the end is dropped first, so "a/b/" and "a/b" both give "a". A path with any forward
// slash is cut at forward slashes only, and a bare name gives an empty parent.
std::string WebFileController::GetParent(Path path) {
  std::string parent = path;
  if (parent.ends_with('/') || parent.ends_with('\\')) parent.pop_back();
  const char separator = parent.find('/') == parent.npos ? '\\' : '/';
  const auto end = parent.rfind(separator);
  return parent.substr(0, end == parent.npos ? 0 : end);
}

void WebFileController::Move(Path source, Path destination) {
  auto file = memoryFileSystem.extract(source);
  // Unlike Copy, which lets a missing source pass silently, Move throws.
  if (file.empty()) throw engine::FileError("VexoFile:Move File not found [" + source + "]");
  memoryFileSystem[destination] = std::move(file.mapped());
}

void WebFileController::Copy(Path source, Path destination) {
  if (const auto file = memoryFileSystem.find(source); file != memoryFileSystem.end())
    memoryFileSystem[destination] = file->second;
}

void WebFileController::WriteAllText(Path path, std::string_view text) {
  if (m_keepInPage) m_keepInPage(path, text);
}

// ---------- folders

bool WebDirectoryController::Exists(Path) {
  engine::LogInfo("Exists not implemented for WebDirectoryController");
  return false;
}

BaseDirectoryController::Paths WebDirectoryController::GetFiles(Path path) {
  Paths files;
  // Lists direct children only: for "save" it takes "save/a.txt" but not "save/old/b.txt", whose
  // last slash ends "save/old".
  for (auto& [file, bytes] : WebFileController::memoryFileSystem)
    if (const auto end = file.rfind('/'); end != file.npos && file.substr(0, end) == path) files.push_back(file);
  return files;
}

BaseDirectoryController::Paths WebDirectoryController::GetDirectories(Path) {
  engine::LogInfo("GetDirectories not supported on MemoryFileSys");
  return {};
}

void WebDirectoryController::DeleteDirectory(Path path) {
  std::erase_if(WebFileController::memoryFileSystem,
                [&](auto& file) { return file.first.find(path) != std::string::npos; });
}
