// Settings by name, as texts or numbers. What is missing or can't be read is answered with the caller's default.
#pragma once
#include <optional>

#include "refdata/DepotController.h"
#include "refdata/LMDataStoreController.h"

namespace Casual {

// The framework's: always up to date.
class GameSettings : public DepotController {
 public:
  explicit GameSettings(CasualDataStoreController* dataStoreController)
      : DepotController(dataStoreController, kRecordName<RDGameSetting>) {}
  std::optional<std::string> GetString(const std::string& reference) const;
  int GetInt(const std::string& reference, int defaultValue) const;
  float GetFloat(const std::string& reference, float defaultValue) const;
};

}  // namespace Casual

// The game's: keeps the table of the last update, so that no setting changes while players play.
class GameSettings : public DepotController {
 public:
  explicit GameSettings(LMDataStoreController* dataStoreController)
      : DepotController(dataStoreController, kRecordName<RDGameSetting>), m_data(dataStoreController) {}
  void OnDataUpdated() override { m_GameSettings = m_data->Data().GameSettings_2_1; }

  // None only for a record that has no value; the default is for settings without a record.
  std::optional<std::string> GetString(const std::string& reference, const std::string& defaultValue) const;
  int GetInt(const std::string& reference, int defaultValue) const;
  float GetFloat(const std::string& reference, float defaultValue) const;

 private:
  LMDataStoreController* const m_data;
  std::shared_ptr<DepotEntity<RDGameSetting>> m_GameSettings;
};
