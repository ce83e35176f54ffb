#pragma once
#include "refdata/DepotController.h"
#include "stages/jackpots/Jackpot.h"

class JackpotsController : public DepotController {
 public:
  JackpotsController(CasualGame& game, CasualDataStoreController* dataStoreController)
      : DepotController(dataStoreController, kRecordName<RDJackpot>), m_game(game) {}
  // A new object on every call; none when there is no such record.
  std::shared_ptr<Jackpot> Get(const std::string& reference) const;

 private:
  CasualGame& m_game;
};
