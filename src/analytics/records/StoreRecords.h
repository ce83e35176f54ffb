// Offers, and what players decide when the coins run out.
#pragma once
#include "analytics/records/CasualTallixData.h"
#include "engine/base/Letters.h"
#include "refdata/records/VexoPaymentProduct.h"

// Records purchases, limited offers and opened windows as keyed fields. LMLogPurchaseState writes
// the result as the lower-cased name of its enum value, so renaming a VexoPurchaseResult value
// changes what is reported; LMLogLTOAction takes its result as finished text.
// CLogSaleItemPurchaseState extends the purchase record with a price in virtual currency.
struct LMLogPurchaseState : CasualTallixData {
  LMLogPurchaseState(const Text& sale_reference, float price, const Text& custom_payload,
                     VexoPurchaseResult purchase_result)
      : CasualTallixData({{"sale_reference", sale_reference},
                          {"price", price},
                          {"custom_payload", custom_payload},
                          {"purchase_result", engine::ToLower(engine::EnumName(purchase_result))}}) {}
};

struct CLogSaleItemPurchaseState : LMLogPurchaseState {
  CLogSaleItemPurchaseState(const Text& saleReference, float price, const Text& customPayload,
                            VexoPurchaseResult purchaseResult, const Text& virtualCurrency, int virtualCost)
      : LMLogPurchaseState(saleReference, price, customPayload, purchaseResult) {
    Add("virtual_currency", virtualCurrency);
    Add("virtual_cost", virtualCost);
  }
};

struct LMLogLTOAction : CasualTallixData {
  LMLogLTOAction(const Text& lto_name, const Text& purchase_result, double price, int duration,
                 const engine::OrderedMap<std::string, int>& items)
      : CasualTallixData(
            {{"lto_name", lto_name}, {"purchase_result", purchase_result}, {"price", price}, {"duration", duration}}) {
    // Flattens the items into numbered pairs in the map's order, beginning with 1 because n is
    // raised before it is used. Coins 500 and tokens 3 become item_1 = coins, amount_1 = 500,
    // item_2 = tokens, amount_2 = 3. An empty map adds no such fields.
    int n = 0;
    for (auto& [item, quantity] : items) {
      std::string number = std::to_string(++n);
      Add("item_" + number, item);
      Add("amount_" + number, quantity);
    }
  }
};

struct LMLogWindowOpen : CasualTallixData {
  explicit LMLogWindowOpen(const Text& windowName) : CasualTallixData({{"selection", windowName}}) {}
};
