#pragma once
#include <map>

#include "events/modifiers/GameModifier.h"
#include "refdata/DepotController.h"
#include "refdata/LMDataStoreController.h"

class GameModifiers : public DepotController {
 public:
  explicit GameModifiers(LMDataStoreController* dataStoreController)
      : DepotController(dataStoreController, kRecordName<RDGameModifier>), m_data(dataStoreController) {}
  // None when there is no such record. One that was asked for stays as it is, also when newer data comes.
  std::shared_ptr<const GameModifier> Get(const std::string& reference);

 private:
  LMDataStoreController* const m_data;
  std::map<std::string, std::shared_ptr<const GameModifier>> m_dataCache;
};
