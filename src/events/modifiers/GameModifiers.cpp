#include "events/modifiers/GameModifiers.h"

std::shared_ptr<const GameModifier> GameModifiers::Get(const std::string& reference) {
  if (auto cached = m_dataCache.find(reference); cached != m_dataCache.end()) return cached->second;
  auto record = m_data->Data().GameModifiers_2_1->Get(reference);
  if (!record) return {};
  return m_dataCache[reference] = std::make_shared<GameModifier>(std::move(record));
}
