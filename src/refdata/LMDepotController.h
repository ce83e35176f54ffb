// The base of this game's services that read tables; see DepotController.h.
#pragma once
#include "refdata/DepotController.h"
#include "refdata/LMDataStoreController.h"

template <class Record>
class LMDepotController : public DepotController {
 public:
  explicit LMDepotController(LMDataStoreController* dataStoreController)
      : DepotController(dataStoreController, kRecordName<Record>) {}

 protected:
  LMDataStoreModel& Data() const { return static_cast<LMDataStoreModel&>(DepotController::Data()); }
};
