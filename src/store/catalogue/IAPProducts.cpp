/*
 * Serves single product records and a list of all sellable ones in the payment provider's form.
 * When there is no table, a lookup gives null and the list is empty.
 */
#include "store/catalogue/IAPProducts.h"

#include "engine/base/Letters.h"
#include "engine/base/Log.h"

std::shared_ptr<const RDIAPProduct> IAPProducts::Get(const std::string& reference) const {
  auto table = Data().IAPProducts();
  return table ? table->Get(reference) : nullptr;
}

std::vector<VexoPaymentProduct> IAPProducts::GetAllIAPProducts() const {
  std::vector<VexoPaymentProduct> products;
  auto table = Data().IAPProducts();
  if (!table) return products;
  for (auto& record : table->GetDocuments()) {
    // One record without an ID is left out, and the others still reach the list.
    if (record->vendorID.empty()) {
      engine::LogWarning("IAP product without vendor ID: {}", record->reference);
      continue;
    }
    // The ID leaves in lower case, so a comparison with the record's own vendorID has to ignore
    // case.
    products.push_back({.m_vendorID = engine::ToLower(record->vendorID),
                        .m_currencyCode = record->currencyCode,
                        .m_currencyCost = record->currencyCost,
                        .m_purchaseType = record->purchaseType});
  }
  return products;
}
