/*
 * Builds modifiers from their records through a cache; a reference without a record gives null.
 */
#include "events/modifiers/GameModifiers.h"

std::shared_ptr<const GameModifier> GameModifiers::Get(const std::string& reference) {
  return m_dataCache.Get(reference, [&] {
    auto record = Data().GameModifiers_2_1->Get(reference);
    return record ? std::make_shared<GameModifier>(std::move(record)) : nullptr;
  });
}
