// For a game that runs inside a web page, which has no disk: files lie in memory, and texts go to the page, which keeps
// them until the next visit.
//
//   VexoFile::fileController = std::make_unique<WebFileController>(keepInPage);
//   VexoDirectory::directoryController = std::make_unique<WebDirectoryController>();
#pragma once
#include <functional>
#include <map>

#include "core/FileControllers.h"

class WebFileController : public BaseFileController {
 public:
  using KeepInPage = std::function<void(const std::string& path, std::string_view text)>;
  explicit WebFileController(KeepInPage keepInPage = {}) : m_keepInPage(std::move(keepInPage)) {}

  bool Exists(Path path) override { return memoryFileSystem.contains(path); }
  std::int64_t GetFileLength(Path path) override;
  Stream OpenRead(Path path) override;
  Stream OpenWrite(Path) override { return {}; }  // belongs to no file until it is saved
  void SaveStream(const Stream& stream, Path path) override { memoryFileSystem[path] = stream.str(); }
  Stream Create(Path path) override;
  void Delete(Path path) override { memoryFileSystem.erase(path); }
  std::string GetParent(Path path) override;
  void Move(Path source, Path destination) override;
  void Copy(Path source, Path destination) override;
  void WriteAllBytes(Path path, std::string_view bytes) override { memoryFileSystem[path] = bytes; }
  void WriteAllText(Path path, std::string_view text) override;

  static std::map<std::string, std::string> memoryFileSystem;  // bytes by path

 private:
  const KeepInPage m_keepInPage;
};

// Folders are only parts of the names of files.
class WebDirectoryController : public BaseDirectoryController {
 public:
  bool Exists(Path path) override;
  Paths GetFiles(Path path) override;
  Paths GetDirectories(Path path) override;
  std::string GetParent(Path path) override { return WebFileController().GetParent(path); }
  void DeleteDirectory(Path path) override;
};
