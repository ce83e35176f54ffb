#pragma once
#include "refdata/DepotController.h"
#include "refdata/LMDataStoreController.h"
#include "refdata/records/PowerupRecords.h"

// Things on the screen of a round that pay when they are tapped.
class Clickables : public DepotController {
 public:
  explicit Clickables(LMDataStoreController* dataStoreController)
      : DepotController(dataStoreController, kRecordName<RDClickable>), m_data(dataStoreController) {}
  std::shared_ptr<const RDClickable> GetClickable(const std::string& reference) const {
    return m_data->Data().Clickables_2_1->Get(reference);
  }

 private:
  LMDataStoreController* const m_data;
};
