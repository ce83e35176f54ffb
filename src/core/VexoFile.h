// Files and folders, by full path. What goes wrong on the disk is thrown as std::system_error; a file that isn't there
// reads as none.
#pragma once
#include <fstream>
#include <optional>
#include <string>
#include <vector>

#include "core/Bytes.h"
#include "engine/base/DateTime.h"

class VexoFile {
public:
  static bool Exists(const std::string& filepath);
  static std::optional<std::string> ReadAllText(const std::string& filePath);  // logs when there is no file
  static std::optional<Bytes> ReadAllBytes(const std::string& filePath);
  // Both leave the old file or the new one, whatever happens in between.
  static void WriteAllText(const std::string& filePath, const std::string& text);
  static void WriteAllBytes(const std::string& filePath, const Bytes& bytes);

  static std::ifstream OpenRead(const std::string& filePath);
  static std::fstream OpenWrite(const std::string& filePath);  // what the file holds beyond the written part stays
  static std::fstream Create(const std::string& filePath);     // empties a file that is there

  static void Delete(const std::string& path);
  static void Move(const std::string& source, const std::string& destination);  // neither replaces a file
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
  static std::string GetParent(const std::string& path);
  static void DeleteDirectory(const std::string& path);
};
