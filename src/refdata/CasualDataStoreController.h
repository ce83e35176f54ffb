// Reference data from three places: the game's own files, the network, and what the device has kept of it.
#pragma once
#include "refdata/CasualDataStoreModel.h"
#include "refdata/DataStoreController.h"

class CasualDataStoreController : public DataStoreController {
 public:
  explicit CasualDataStoreController(Settings settings);  // over a model without tables
  void Initialize() override;
  CasualDataStoreModel& GetBaseStoreData() const;

 protected:
  using DataStoreController::DataStoreController;
};
