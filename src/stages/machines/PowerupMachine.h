#pragma once
#include <memory>
#include <vector>

#include "refdata/records/PowerupRecords.h"

// Draws the power-ups of a round from slots, each of which has some by their weight.
class PowerupMachine {
 public:
  using ActivePowerup = std::shared_ptr<const RDPowerupConfig>;

  class PowerupSlot {
   public:
    void Add(ActivePowerup config, float weight) { m_powerupConfigs.push_back({std::move(config), weight}); }
    ActivePowerup Spin() const;  // none when the slot is empty

   private:
    struct PowerupConfig {
      ActivePowerup config;
      float weight;
    };
    std::vector<PowerupConfig> m_powerupConfigs;
  };

  explicit PowerupMachine(std::vector<PowerupSlot> slots) : m_powerupSlots(std::move(slots)) {}
  // One power-up for every slot that has any.
  std::vector<ActivePowerup> Spin() const;

 private:
  const std::vector<PowerupSlot> m_powerupSlots;
};
