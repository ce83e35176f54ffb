#pragma once
#include "refdata/DepotController.h"
#include "refdata/LMDataStoreController.h"
#include "refdata/records/BonusGameRecords.h"

// Boxes that the bonus round opens; everything else uses groups of rewards.
class MysteryBoxItems : public DepotController {
 public:
  explicit MysteryBoxItems(LMDataStoreController* dataStoreController)
      : DepotController(dataStoreController, kRecordName<RDMysteryBoxItem>), m_data(dataStoreController) {}
  std::shared_ptr<const RDMysteryBoxItem> GetMysteryBox(const std::string& reference) const {
    return m_data->Data().MysteryBoxItems_2_1->Get(reference);
  }

 private:
  LMDataStoreController* const m_data;
};
