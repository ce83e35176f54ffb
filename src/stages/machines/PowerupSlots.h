#pragma once
#include <map>

#include "refdata/DepotController.h"
#include "refdata/LMDataStoreController.h"
#include "stages/machines/PowerupMachine.h"

class PowerupSlots : public DepotController {
 public:
  explicit PowerupSlots(LMDataStoreController* dataStoreController)
      : DepotController(dataStoreController, kRecordName<RDPowerupSlot>), m_data(dataStoreController) {}
  // A machine is built once and stays as it is, also when newer data comes. None when there is no such record.
  std::shared_ptr<const PowerupMachine> Get(const std::string& reference);
  PowerupMachine::ActivePowerup GetConfig(const std::string& reference) const {
    return m_data->Data().PowerupConfigs_2_1->Get(reference);
  }
  // Without the tiles that lead to them no bonus game can be won.
  bool HasBonusTiles() const { return GetConfig("BonusRoundTile") != nullptr; }

 private:
  LMDataStoreController* const m_data;
  std::map<std::string, std::shared_ptr<const PowerupMachine>> m_machineCache;
};
