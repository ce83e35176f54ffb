#include "core/VexoFile.h"

#include <algorithm>
#include <fcntl.h>
#include <filesystem>
#include <sys/stat.h>

#include "engine/base/Log.h"
#include "engine/platform/Files.h"

namespace fs = std::filesystem;

namespace {

std::string ReadExisting(const std::string& path) {
  if (auto bytes = engine::ReadFile(path)) return *std::move(bytes);
  throw engine::FileError("there is no file " + path);
}

void RefuseToReplace(const std::string& path) {
  if (fs::exists(path)) throw engine::FileError("there is already a file " + path);
}

// A mark at the start tells the encoding. We write UTF-8 without one, but players edit files too.
std::string ToUtf8(std::string text) {
  if (text.starts_with("\xEF\xBB\xBF")) return text.substr(3);
  bool lowFirst = text.starts_with("\xFF\xFE");
  if (!lowFirst && !text.starts_with("\xFE\xFF")) return text;
  std::u16string units;
  for (std::size_t at = 2; at + 1 < text.size(); at += 2) {
    auto first = static_cast<unsigned char>(text[at]), second = static_cast<unsigned char>(text[at + 1]);
    units += char16_t(lowFirst ? second << 8 | first : first << 8 | second);
  }
  try {
    return fs::path(units).string();  // paths know how to turn one into the other
  } catch (const fs::filesystem_error&) {
    return text;  // damaged, and of no use to whoever reads it
  }
}

std::vector<std::string> List(const std::string& path, bool folders) {
  std::vector<std::string> found;
  if (!fs::is_directory(path)) return found;
  for (auto& entry : fs::directory_iterator(fs::absolute(path)))
    if (folders ? entry.is_directory() : entry.is_regular_file()) found.push_back(entry.path().string());
  std::sort(found.begin(), found.end());
  return found;
}

}  // namespace

bool VexoFile::Exists(const std::string& filepath) { return fs::exists(filepath) && !fs::is_directory(filepath); }

std::optional<std::string> VexoFile::ReadAllText(const std::string& filePath) {
  auto text = ReadAllBytes(filePath);
  if (text) return ToUtf8(*std::move(text));
  engine::LogInfo("No file at {}", filePath);
  return {};
}

std::optional<std::string> VexoFile::ReadAllBytes(const std::string& filePath) {
  if (!Exists(filePath)) return {};
  return engine::ReadFile(filePath);
}

void VexoFile::WriteAllText(const std::string& filePath, std::string_view text) {
  std::string plain;
  plain.reserve(text.size());
  for (std::size_t i = 0; i < text.size(); ++i)
    if (text[i] != '\r' || i + 1 == text.size() || text[i + 1] != '\n') plain += text[i];
  engine::SaveFile(filePath, plain);
}

void VexoFile::WriteAllBytes(const std::string& filePath, std::string_view bytes) { engine::SaveFile(filePath, bytes); }

std::stringstream VexoFile::OpenRead(const std::string& filePath) { return std::stringstream(ReadExisting(filePath)); }

std::stringstream VexoFile::OpenWrite(const std::string& filePath) {
  return std::stringstream(ReadAllBytes(filePath).value_or(""));
}

std::stringstream VexoFile::Create(const std::string& filePath) {
  engine::SaveFile(filePath, "");
  return {};
}

void VexoFile::SaveStream(const std::stringstream& inputStream, const std::string& path) {
  engine::SaveFile(path, inputStream.view());
}

void VexoFile::Delete(const std::string& path) {
  if (fs::is_directory(path)) throw engine::FileError(path + " is a folder");
  fs::remove(path);
}

void VexoFile::Move(const std::string& source, const std::string& destination) {
  RefuseToReplace(destination);
  fs::rename(source, destination);
}

void VexoFile::Copy(const std::string& source, const std::string& destination) {
  RefuseToReplace(destination);
  engine::SaveFile(destination, ReadExisting(source));
}

std::string VexoFile::GetParent(const std::string& filePath) { return fs::absolute(filePath).parent_path().string(); }

engine::DateTime VexoFile::GetCreationTime(const std::string& filename) {
  struct statx facts;
  if (statx(AT_FDCWD, filename.c_str(), 0, STATX_BTIME | STATX_MTIME, &facts) != 0) {
    throw engine::FileError("can't tell when " + filename + " was made");
  }
  auto& time = facts.stx_mask & STATX_BTIME ? facts.stx_btime : facts.stx_mtime;
  return engine::DateTime::FromUnix(time.tv_sec) + engine::TimeSpan{time.tv_nsec / 100};
}

std::int64_t VexoFile::GetFileLength(const std::string& fileName) { return std::int64_t(fs::file_size(fileName)); }

void VexoDirectory::CreateDirectory(const std::string& directory) { fs::create_directories(directory); }
bool VexoDirectory::Exists(const std::string& directory) { return fs::is_directory(directory); }
std::vector<std::string> VexoDirectory::GetFiles(const std::string& path) { return List(path, false); }
std::vector<std::string> VexoDirectory::GetDirectories(const std::string& path) { return List(path, true); }
std::string VexoDirectory::GetParent(const std::string& path) { return VexoFile::GetParent(path); }

void VexoDirectory::DeleteDirectory(const std::string& path) {
  if (!Exists(path)) throw engine::FileError("there is no folder " + path);
  fs::remove_all(path);
}
