#pragma once
#include <vector>

#include "refdata/DepotController.h"
#include "refdata/records/StoreRecords.h"
#include "refdata/records/VexoPaymentProduct.h"

// What the platform's store sells, each at its price. Many things of the game may share one.
class IAPProducts : public DepotController {
 public:
  explicit IAPProducts(CasualDataStoreController* dataStoreController)
      : DepotController(dataStoreController, kRecordName<RDIAPProduct>) {}
  std::shared_ptr<const RDIAPProduct> Get(const std::string& reference) const;
  std::vector<VexoPaymentProduct> GetAllIAPProducts() const;  // as the payment provider takes them
};
