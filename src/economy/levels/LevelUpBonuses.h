#pragma once
#include "refdata/LMDepotController.h"

// What a new level pays.
class LevelUpBonuses : public LMDepotController<RDLevelUpBonus> {
 public:
  using LMDepotController::LMDepotController;
  void OnFreshTables() override { m_LevelUpBonuses = Data().LevelUpBonuses_2_1; }

  std::string GetBonusRefAtLevel(int level) const;  // of a reward group; empty for none

 private:
  std::shared_ptr<DepotEntity<RDLevelUpBonus>> m_LevelUpBonuses;  // that of the last update of the data
};
