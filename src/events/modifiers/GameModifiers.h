#pragma once

#include "events/modifiers/GameModifier.h"
#include "refdata/LMDepotController.h"

class GameModifiers : public LMDepotController<RDGameModifier> {
 public:
  using LMDepotController::LMDepotController;
  // None when there is no such record. One that was asked for stays as it is, also when newer data comes.
  std::shared_ptr<const GameModifier> Get(const std::string& reference);

 private:
  Kept<const GameModifier, ForGood> m_dataCache;
};
