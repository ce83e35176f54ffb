#pragma once
#include "refdata/DepotController.h"
#include "refdata/LMDataStoreController.h"

// What a new level pays.
class LevelUpBonuses : public DepotController {
 public:
  explicit LevelUpBonuses(LMDataStoreController* dataStoreController)
      : DepotController(dataStoreController, kRecordName<RDLevelUpBonus>), m_data(dataStoreController) {}
  void OnDataUpdated() override { m_LevelUpBonuses = m_data->Data().LevelUpBonuses_2_1; }

  std::string GetBonusRefAtLevel(int level) const;  // of a reward group; empty for none

 private:
  LMDataStoreController* const m_data;
  std::shared_ptr<DepotEntity<RDLevelUpBonus>> m_LevelUpBonuses;  // that of the last update of the data
};
