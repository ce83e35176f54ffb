// The games that may follow a round.
#pragma once
#include <map>

#include "refdata/LMDepotController.h"
#include "refdata/records/BonusGameRecords.h"

class BonusGames : public LMDepotController<RDBonusGame> {
 public:
  using BonusGame = std::shared_ptr<const RDBonusGame>;
  using BonusGameType = RDBonusGame::BonusGameType;
  using LMDepotController::LMDepotController;
  void OnFreshTables() override;

  // Of any type. The first answer stands for good, also when it was none.
  BonusGame Get(const std::string& reference);
  // What to play: a stage's type says in which table its reference stands.
  BonusGame GetBonusRoundData(BonusGameType type, const std::string& reference) const;
  static std::string GetBonusGameSceneName(BonusGameType type);    // empty, with an error, for a type without a scene
  static std::string GetBonusGameSceneName(const RDStage& stage);  // empty for a stage without a bonus game

 private:
  std::shared_ptr<DepotEntity<RDPrizeWheel>> m_PrizeWheels;  // those of the last update of the data
  std::shared_ptr<DepotEntity<RDFiftyFifty>> m_FiftyFifty;
  std::map<std::string, BonusGame> m_bonusGames;
};
