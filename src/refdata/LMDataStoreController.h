// The reference data of this game.
#pragma once
#include "refdata/CasualDataStoreController.h"
#include "refdata/LMDataStoreModel.h"

class LMDataStoreController : public CasualDataStoreController {
 public:
  explicit LMDataStoreController(Settings settings);
  LMDataStoreModel& Data() const;
};
