// The games that may follow a round.
#pragma once
#include <map>

#include "refdata/DepotController.h"
#include "refdata/LMDataStoreController.h"
#include "refdata/records/BonusGameRecords.h"

class BonusGames : public DepotController {
 public:
  using BonusGame = std::shared_ptr<const RDBonusGame>;
  using BonusGameType = RDBonusGame::BonusGameType;
  explicit BonusGames(LMDataStoreController* dataStoreController)
      : DepotController(dataStoreController, "RDBonusGame"), m_data(dataStoreController) {}
  void OnDataUpdated() override;

  // Of any type. The first answer stands for good, also when it was none.
  BonusGame Get(const std::string& reference);
  // What to play: a stage's type says in which table its reference stands.
  BonusGame GetBonusRoundData(BonusGameType type, const std::string& reference) const;
  static std::string GetBonusGameSceneName(BonusGameType type);  // empty, with an error, for a type without a scene

 private:
  LMDataStoreController* const m_data;
  std::shared_ptr<DepotEntity<RDPrizeWheel>> m_PrizeWheels;  // those of the last update of the data
  std::shared_ptr<DepotEntity<RDFiftyFifty>> m_FiftyFifty;
  std::map<std::string, BonusGame> m_bonusGames;
};
