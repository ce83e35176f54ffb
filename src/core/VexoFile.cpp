#include "core/VexoFile.h"

#include <filesystem>

#include "engine/base/Log.h"

std::unique_ptr<BaseFileController> VexoFile::fileController = std::make_unique<FileSystemFileController>();
std::unique_ptr<BaseDirectoryController> VexoDirectory::directoryController =
    std::make_unique<FileSystemDirectoryController>();

// A mark at the start tells the encoding. We write UTF-8 without one, but players edit files too.
std::string VexoFile::ToUtf8(std::string text) {
  if (text.starts_with("\xEF\xBB\xBF")) return text.substr(3);
  bool lowFirst = text.starts_with("\xFF\xFE");
  if (!lowFirst && !text.starts_with("\xFE\xFF")) return text;
  std::u16string units;
  for (std::size_t at = 2; at + 1 < text.size(); at += 2) {
    auto first = static_cast<unsigned char>(text[at]), second = static_cast<unsigned char>(text[at + 1]);
    units += char16_t(lowFirst ? second << 8 | first : first << 8 | second);
  }
  try {
    return std::filesystem::path(units).string();  // paths know how to turn one into the other
  } catch (const std::filesystem::filesystem_error&) {
    return text;  // damaged, and of no use to whoever reads it
  }
}

std::optional<std::string> VexoFile::ReadAllText(const std::string& filePath) {
  if (Exists(filePath)) return ToUtf8(OpenRead(filePath).str());
  engine::LogInfo("No file at {}", filePath);
  return {};
}

std::optional<std::string> VexoFile::ReadAllBytes(const std::string& filePath) {
  if (!Exists(filePath)) return {};
  return fileController->ReadAllBytes(filePath);
}
