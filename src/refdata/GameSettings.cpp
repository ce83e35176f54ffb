/*
 * Finds a setting's record by reference and reads its text, from which the number getters parse
 * their result. Both classes send GetInt and GetFloat through GetString, so the default is applied
 * once, at the end. They differ in where the table comes from: one asks the store on each call,
 * the other uses the pointer it took at the last update.
 */
#include "refdata/GameSettings.h"

#include "engine/base/Log.h"
#include "refdata/NumberText.h"
#include "refdata/records/SettingRecords.h"

std::optional<std::string> Casual::GameSettings::GetString(const std::string& reference) const {
  auto table = Data().CasualGameSettings();
  if (!table) {
    engine::LogInfo("GameSetting: {} Accessed too early!", reference);
    return {};
  }
  auto record = table->Get(reference);
  return record ? record->value : std::nullopt;
}
int Casual::GameSettings::GetInt(const std::string& reference, int defaultValue) const {
  return ParseInt(GetString(reference).value_or("")).value_or(defaultValue);
}
float Casual::GameSettings::GetFloat(const std::string& reference, float defaultValue) const {
  // ParseFloat refuses an empty text, so a missing table, record or value ends in the default as
  // well.
  return ParseFloat(GetString(reference).value_or("")).value_or(defaultValue);
}

std::optional<std::string> GameSettings::GetString(const std::string& reference,
                                                   const std::string& defaultValue) const {
  if (!m_GameSettings) {
    engine::LogError("Invalid game settings data");
    return defaultValue;
  }
  auto record = m_GameSettings->Get(reference);
  return record ? record->value : defaultValue;
}
int GameSettings::GetInt(const std::string& reference, int defaultValue) const {
  return ParseInt(GetString(reference, "").value_or("")).value_or(defaultValue);
}
float GameSettings::GetFloat(const std::string& reference, float defaultValue) const {
  return ParseFloat(GetString(reference, "").value_or("")).value_or(defaultValue);
}
