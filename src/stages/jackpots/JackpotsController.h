#pragma once
#include "refdata/DepotController.h"
#include "stages/jackpots/Jackpot.h"

class JackpotsController : public DepotController {
 public:
  explicit JackpotsController(CasualDataStoreController* dataStoreController)
      : DepotController(dataStoreController, kRecordName<RDJackpot>) {}
  // A new object on every call; none when there is no such record.
  std::shared_ptr<Jackpot> Get(const std::string& reference) const;
};
