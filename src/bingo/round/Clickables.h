#pragma once
#include "refdata/LMDepotController.h"
#include "refdata/records/PowerupRecords.h"

// Things on the screen of a round that pay when they are tapped.
class Clickables : public LMDepotController<RDClickable> {
 public:
  using LMDepotController::LMDepotController;
  std::shared_ptr<const RDClickable> GetClickable(const std::string& reference) const {
    return Data().Clickables_2_1->Get(reference);
  }
};
