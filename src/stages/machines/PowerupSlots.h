#pragma once

#include "refdata/LMDepotController.h"
#include "stages/machines/PowerupMachine.h"

class PowerupSlots : public LMDepotController<RDPowerupSlot> {
 public:
  using LMDepotController::LMDepotController;
  // A machine is built once and stays as it is, also when newer data comes. None when there is no such record.
  std::shared_ptr<const PowerupMachine> Get(const std::string& reference);
  PowerupMachine::ActivePowerup GetConfig(const std::string& reference) const {
    return Data().PowerupConfigs_2_1->Get(reference);
  }
  // Without the tiles that lead to them no bonus game can be won.
  bool HasBonusTiles() const { return GetConfig("BonusRoundTile") != nullptr; }

 private:
  std::shared_ptr<const PowerupMachine> Build(const std::string& reference) const;
  Kept<const PowerupMachine, ForGood> m_machineCache;
};
