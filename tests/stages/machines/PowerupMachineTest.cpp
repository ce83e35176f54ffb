#include <gtest/gtest.h>

#include "kit/CapturedLog.h"
#include "kit/ScriptedDraws.h"
#include "stages/machines/PowerupMachine.h"

static PowerupMachine::ActivePowerup MakePowerup(const char* reference) {
  auto config = std::make_shared<RDPowerupConfig>();
  config->reference = reference;
  return config;
}

TEST(PowerupMachine, DrawsOnePowerupForEverySlotByWeight) {
  PowerupMachine::PowerupSlot slot, empty;
  slot.Add(MakePowerup("a"), 1);
  slot.Add(MakePowerup("b"), 1);
  slot.Add(MakePowerup("c"), 2);
  const PowerupMachine machine({slot, empty, slot, slot, slot});

  CapturedLog log;
  ScriptedDraws draws{1, 1.5, 2.5, 4};
  std::string drawn;
  for (auto& powerup : machine.Spin()) drawn += powerup->reference;
  EXPECT_EQ(drawn, "abcc");
  EXPECT_EQ(log.Take(), std::vector<std::string>{"error: No config found"});
}
