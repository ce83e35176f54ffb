// Files and folders, by full path. What goes wrong on the disk is thrown; a file that isn't there reads as none. Bytes
// travel in std::string.
#pragma once
#include <memory>
#include <optional>

#include "core/FileControllers.h"

class VexoFile {
 public:
  static bool Exists(const std::string& filepath) { return fileController->Exists(filepath); }
  static std::optional<std::string> ReadAllText(const std::string& filePath);  // logs when there is no file
  static std::optional<std::string> ReadAllBytes(const std::string& filePath);
  static std::string ToUtf8(std::string text);  // as ReadAllText does
  // Whatever happens in between, the old file or the new one is there.
  static void WriteAllText(const std::string& filePath, std::string_view text) {
    fileController->WriteAllText(filePath, text);
  }
  static void WriteAllBytes(const std::string& filePath, std::string_view bytes) {
    fileController->WriteAllBytes(filePath, bytes);
  }

  // For what is written piece by piece. The file changes when the stream is saved, all at once.
  using Stream = BaseFileController::Stream;
  static Stream OpenRead(const std::string& filePath) { return fileController->OpenRead(filePath); }
  static Stream OpenWrite(const std::string& filePath) {  // at the start; what isn't written over stays
    return fileController->OpenWrite(filePath);
  }
  static Stream Create(const std::string& filePath) {  // makes the file, or empties the one that is there
    return fileController->Create(filePath);
  }
  static void SaveStream(const Stream& inputStream, const std::string& path) {
    fileController->SaveStream(inputStream, path);
  }

  static void Delete(const std::string& path) { fileController->Delete(path); }
  // These two refuse to replace a file.
  static void Move(const std::string& source, const std::string& destination) {
    fileController->Move(source, destination);
  }
  static void Copy(const std::string& source, const std::string& destination) {
    fileController->Copy(source, destination);
  }

  static std::string GetParent(const std::string& filePath) { return fileController->GetParent(filePath); }
  static engine::DateTime GetCreationTime(const std::string& filename) {
    return fileController->GetCreationTime(filename);
  }
  static std::int64_t GetFileLength(const std::string& fileName) { return fileController->GetFileLength(fileName); }

  static std::unique_ptr<BaseFileController> fileController;  // the disk, unless somebody puts another in its place
};

class VexoDirectory {
 public:
  static void CreateDirectory(const std::string& directory) { directoryController->CreateDirectory(directory); }
  static bool Exists(const std::string& directory) { return directoryController->Exists(directory); }
  // Those directly in the folder, by name.
  static std::vector<std::string> GetFiles(const std::string& path) { return directoryController->GetFiles(path); }
  static std::vector<std::string> GetDirectories(const std::string& path) {
    return directoryController->GetDirectories(path);
  }
  static std::string GetParent(const std::string& path) { return directoryController->GetParent(path); }
  static void DeleteDirectory(const std::string& path) {
    directoryController->DeleteDirectory(path);
  }  // with its files

  static std::unique_ptr<BaseDirectoryController> directoryController;
};
