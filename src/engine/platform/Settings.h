// Small things that the device remembers by key: numbers and texts. A write can be read at once and survives the end of
// the program; FlushLater also guards it against a loss of power, as soon as the disk has time.
//
//   DeviceSettings().SetInt("graceful_quit", 1);
#pragma once
#include <filesystem>
#include <string>
#include <string_view>

#include "engine/platform/Database.h"

namespace engine {

class Settings {
 public:
  explicit Settings(const std::filesystem::path& file);

  bool Has(std::string_view key);
  // The fallback also answers for a value of the other kind.
  int GetInt(std::string_view key, int fallback = 0);
  std::string GetText(std::string_view key, std::string_view fallback = "");
  void SetInt(std::string_view key, int value);
  void SetText(std::string_view key, std::string_view value);
  void DeleteAll();
  void FlushLater();

 private:
  void Set(std::string_view key, Database::Value value);
  Database::Value Get(std::string_view key);
  std::filesystem::path m_file;
  Database m_database;
};

// The one store of this device, in Folder::Settings.
Settings& DeviceSettings();

}  // namespace engine
