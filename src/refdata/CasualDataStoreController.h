// Reference data from three places: the game's own files, the network, and what the device has kept of it.
#pragma once
#include "refdata/CasualDataStoreModel.h"
#include "refdata/DataStoreController.h"

class CasualDataStoreController : public DataStoreController {
 public:
  explicit CasualDataStoreController(Settings settings);  // over a model without tables
  void Initialize() override;
  CasualDataStoreModel& GetBaseStoreData() const;
  // At the start of the game: fresh tables from the network, or else those that the device has kept, or else those that
  // ship with the game. True only for fresh ones.
  void QueryReferenceData(OnComplete onComplete);

 protected:
  using DataStoreController::DataStoreController;
};
