#pragma once
#include "refdata/LMDepotController.h"
#include "refdata/records/BonusGameRecords.h"

// Boxes that the bonus round opens; everything else uses groups of rewards.
class MysteryBoxItems : public LMDepotController<RDMysteryBoxItem> {
 public:
  using LMDepotController::LMDepotController;
  std::shared_ptr<const RDMysteryBoxItem> GetMysteryBox(const std::string& reference) const {
    return Data().MysteryBoxItems_2_1->Get(reference);
  }
};
