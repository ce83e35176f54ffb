#pragma once
#include <memory>

#include "refdata/records/GameModifierRecords.h"

// Changes settings of stages for a while.
class GameModifier {
 public:
  explicit GameModifier(std::shared_ptr<const RDGameModifier> record) : m_gameModifier(std::move(record)) {}
  const std::shared_ptr<const RDGameModifier> m_gameModifier;

  bool ActiveForStage(std::string_view stageReference) const;  // letters count alike, large or small
  int GetModifiedCollectionPoints(int points) const;
};
