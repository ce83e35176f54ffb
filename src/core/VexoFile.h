// Files and folders, by full path. What goes wrong on the disk is thrown; a file that isn't there reads as none. Bytes
// travel in std::string.
#pragma once
#include <cstdint>
#include <optional>
#include <sstream>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/DateTime.h"

class VexoFile {
 public:
  static bool Exists(const std::string& filepath);
  static std::optional<std::string> ReadAllText(const std::string& filePath);  // logs when there is no file
  static std::optional<std::string> ReadAllBytes(const std::string& filePath);
  // Whatever happens in between, the old file or the new one is there.
  static void WriteAllText(const std::string& filePath, std::string_view text);
  static void WriteAllBytes(const std::string& filePath, std::string_view bytes);

  // For what is written piece by piece. The file changes when the stream is saved, all at once.
  static std::stringstream OpenRead(const std::string& filePath);
  static std::stringstream OpenWrite(const std::string& filePath);  // at the start; what isn't written over stays
  static std::stringstream Create(const std::string& filePath);     // makes the file, or empties the one that is there
  static void SaveStream(const std::stringstream& inputStream, const std::string& path);

  static void Delete(const std::string& path);
  // These two refuse to replace a file.
  static void Move(const std::string& source, const std::string& destination);
  static void Copy(const std::string& source, const std::string& destination);

  static std::string GetParent(const std::string& filePath);
  static engine::DateTime GetCreationTime(const std::string& filename);
  static std::int64_t GetFileLength(const std::string& fileName);
};

class VexoDirectory {
 public:
  static void CreateDirectory(const std::string& directory);
  static bool Exists(const std::string& directory);
  static std::vector<std::string> GetFiles(const std::string& path);  // those directly in the folder, by name
  static std::vector<std::string> GetDirectories(const std::string& path);
  static std::string GetParent(const std::string& path);
  static void DeleteDirectory(const std::string& path);  // with all that is in it
};
