// Settings by name, as texts or numbers. What is missing or can't be read is answered with the caller's default.
#pragma once
#include <optional>

#include "refdata/LMDepotController.h"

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
class GameSettings : public LMDepotController<RDGameSetting> {
 public:
  using LMDepotController::LMDepotController;
  void OnFreshTables() override { m_GameSettings = Data().GameSettings_2_1; }

  // None only for a record that has no value; the default is for settings without a record.
  std::optional<std::string> GetString(const std::string& reference, const std::string& defaultValue) const;
  int GetInt(const std::string& reference, int defaultValue) const;
  float GetFloat(const std::string& reference, float defaultValue) const;

 private:
  std::shared_ptr<DepotEntity<RDGameSetting>> m_GameSettings;
};
