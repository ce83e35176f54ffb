#include "engine/platform/Settings.h"

#include <memory>

#include "engine/base/Log.h"
#include "engine/platform/Files.h"
#include "engine/platform/SaveLater.h"

namespace engine {

namespace {

// A full disk has no room for what the database puts beside its file, and needs none when nobody else may read it.
void CopyKept(const std::filesystem::path& file, Database& settings) {
  std::error_code error;
  if (!std::filesystem::exists(file, error)) return;
  settings.Run("PRAGMA locking_mode = EXCLUSIVE");
  settings.Run("ATTACH ? AS kept", {file.string()});
  settings.Run("INSERT INTO settings SELECT key, value FROM kept.settings");
  settings.Run("DETACH kept");
}

Database Open(const std::filesystem::path& file) {
  auto prepare = [](Database database) {
    // The first change makes that file anew. A loss of power can't hurt it, so nobody needs to wait for the disk.
    database.Run("PRAGMA synchronous = OFF");
    database.Run("CREATE TABLE IF NOT EXISTS settings (key TEXT PRIMARY KEY, value) WITHOUT ROWID");
    database.Run("PRAGMA user_version = 1");
    database.Run("PRAGMA synchronous = NORMAL");
    return database;
  };
  try {
    return prepare(Database::OpenOrReplace(file));
  } catch (const DatabaseError& error) {
    LogError("can't open the settings, no change will be remembered: {}", error.what());
    Database database = prepare(Database(":memory:"));
    Guard("reading the settings", [&] { CopyKept(file, database); });
    return database;
  }
}

}  // namespace

Settings::Settings(const std::filesystem::path& file) : m_file(file), m_database(Open(file)) {}

bool Settings::Has(std::string_view key) { return !std::holds_alternative<std::nullptr_t>(Get(key)); }

int Settings::GetInt(std::string_view key, int fallback) {
  auto value = Get(key);
  auto* number = std::get_if<std::int64_t>(&value);
  return number ? int(*number) : fallback;
}

std::string Settings::GetText(std::string_view key, std::string_view fallback) {
  auto value = Get(key);
  auto* text = std::get_if<std::string>(&value);
  return text ? *text : std::string(fallback);
}

void Settings::SetInt(std::string_view key, int value) { Set(key, std::int64_t(value)); }
void Settings::SetText(std::string_view key, std::string_view value) { Set(key, std::string(value)); }

// A full disk must not end the game, so a write that fails is reported and the old value stays.
void Settings::Set(std::string_view key, Database::Value value) {
  Guard("can't remember a setting", [&] {
    m_database.Run("INSERT OR REPLACE INTO settings (key, value) VALUES (?, ?)", {std::string(key), std::move(value)});
  });
}
void Settings::DeleteAll() {
  Guard("can't delete the settings", [&] { m_database.Run("DELETE FROM settings"); });
}
// The database writes ahead into a file of its own.
void Settings::FlushLater() {
  KeepLater([file = m_file.string() + "-wal"] { FlushFile(file); });
}

Database::Value Settings::Get(std::string_view key) {
  Database::Value value;
  Guard("can't read a setting", [&] {
    for (auto& row : m_database.Run("SELECT value FROM settings WHERE key = ?", {std::string(key)})) value = row.At(0);
  });
  return value;
}

Settings& DeviceSettings() {
  static std::filesystem::path place;
  static std::unique_ptr<Settings> settings;
  auto wanted = FolderPath(Folder::Settings) / "settings.db";
  if (!settings || place != wanted) {
    settings = std::make_unique<Settings>(wanted);
    place = wanted;
  }
  return *settings;
}

}  // namespace engine
