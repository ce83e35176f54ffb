/*
 * Builds a machine from three tables: its record names slots, a slot's record names
 * configurations, and their probabilities become the weights of the draw. A reference that leads
 * nowhere is logged and skipped, and the rest of the machine is still built.
 */
#include "stages/machines/PowerupSlots.h"

#include "engine/base/Log.h"

std::shared_ptr<const PowerupMachine> PowerupSlots::Get(const std::string& reference) {
  return m_machineCache.Get(reference, [&] { return Build(reference); });
}

std::shared_ptr<const PowerupMachine> PowerupSlots::Build(const std::string& reference) const {
  auto& data = Data();
  const auto machine = data.PowerupMachines_2_1->Get(reference);
  if (!machine) return {};

  std::vector<PowerupMachine::PowerupSlot> slots;
  for (auto& slotReference : machine->slots) {
    const auto record = data.PowerupSlots_2_1->Get(slotReference);
    if (!record) {
      engine::LogError("Power-up machine {} has no slot {}", reference, slotReference);
      continue;
    }
    // Added before its entries are looked up, so a slot whose configurations are all missing stays
    // in the machine, empty.
    auto& slot = slots.emplace_back();
    for (auto& entry : record->powerupReferences) {
      if (auto config = data.PowerupConfigs_2_1->Get(entry.configReference)) {
        // The probabilities needn't add up to 1, since the draw runs over their sum.
        slot.Add(std::move(config), entry.probability);
      } else {
        engine::LogInfo("Power-up slot {} goes without {}, which is hidden", slotReference, entry.configReference);
      }
    }
  }
  return std::make_shared<PowerupMachine>(std::move(slots));
}
