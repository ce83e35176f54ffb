/*
 * A spin goes through the slots in their order and gathers what each one draws; a slot without
 * entries logs an error and adds nothing.
 */
#include "stages/machines/PowerupMachine.h"

#include "engine/base/Log.h"
#include "engine/base/Random.h"

PowerupMachine::ActivePowerup PowerupMachine::PowerupSlot::Spin() const {
  if (m_powerupConfigs.empty()) {
    engine::LogError("No config found");
    return {};
  }
  float sum = 0;
  for (auto& [config, weight] : m_powerupConfigs) sum += weight;
  // Weights 1 and 3 make a sum of 4: a draw of 2.5 passes the first, leaves 1.5 and takes the
  // second.
  float rest = engine::TheRandom().Float(0, sum);
  for (auto& [config, weight] : m_powerupConfigs) {
    if (rest <= weight) return config;
    rest -= weight;
  }
  return m_powerupConfigs.back().config;  // rounding let the draw pass them all
}

std::vector<PowerupMachine::ActivePowerup> PowerupMachine::Spin() const {
  std::vector<ActivePowerup> powerups;
  for (auto& slot : m_powerupSlots)
    if (auto powerup = slot.Spin()) powerups.push_back(std::move(powerup));
  return powerups;
}
