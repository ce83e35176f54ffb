#pragma once
#include "refdata/DepotController.h"

// The A/B tests that there are. The service assigns the groups, so the device only carries the table.
class TornelTests : public DepotController {
 public:
  explicit TornelTests(CasualDataStoreController* dataStoreController)
      : DepotController(dataStoreController, kRecordName<RDTornelTest>) {}
};
