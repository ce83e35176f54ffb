#include "refdata/records/VexoPaymentProduct.h"

#include <cstdlib>

#include "engine/base/Guid.h"
#include "engine/base/Letters.h"
#include "engine/base/Log.h"
#include "refdata/records/StoreRecords.h"

std::optional<VexoPurchasePayload> VexoPurchasePayload::Create(const std::string& json) {
  try {
    return engine::FromJson<VexoPurchasePayload>(json);
  } catch (const engine::JsonError&) {
    engine::LogError("Error invalid json to VexoPurchasePayload: {}", json);
    return {};
  }
}

static VexoPurchasePlatform PlatformOf(const std::string& text) {
  using enum VexoPurchasePlatform;
  for (auto platform : {IOS, Android, Amazon, WebGL, Editor})
    if (text == engine::EnumName(platform) || text == std::to_string(int(platform))) return platform;
  for (auto platform : {IOS, Android, Amazon, WebGL})
    if (text == engine::ToLower(engine::EnumName(platform))) return platform;
  return Invalid;
}

std::optional<VexoPaymentProduct> VexoPaymentProduct::CreateFromPurchaseData(const engine::JsonValue& record) {
  // What is no text counts as absent.
  auto text = [&](const char* key) -> std::string {
    auto found = record.is_object() ? record.find(key) : record.end();
    return found != record.end() && found->is_string() ? found->get<std::string>() : "";
  };
  if (text("platform").empty() || text("vendor_id").empty() || text("transaction_id").empty()) return {};
  auto payload = VexoPurchasePayload::Create(text("custom_payload"));
  if (!payload) return {};
  VexoPaymentProduct product{.m_vendorID = engine::ToLower(text("vendor_id")), .m_customPayload = std::move(payload)};
  product.m_platform = PlatformOf(text("platform"));
  product.m_transactionID = text("transaction_id");
  product.m_currencyCode = text("currency_code");
  const std::string cost = text("currency_cost"), type = text("purchase_type");
  product.m_currencyCost = cost.empty() ? -1 : std::strtof(cost.c_str(), nullptr);
  if (type == "non-consumable") product.m_purchaseType = VexoPurchaseType::NonConsumable;
  if (type == "subscription") product.m_purchaseType = VexoPurchaseType::Subscription;
  if (type != "consumable" && type != "non-consumable" && type != "subscription")
    engine::LogWarning("Error, invalid purchase type provided to VexoPaymentProduct");
  return product;
}

VexoPaymentProduct VexoPaymentProduct::CloneForTransaction() const {
  auto product = *this;
  product.m_transactionID = "Vexo_" + engine::NewGuid();
  return product;
}

engine::JsonValue VexoPaymentProduct::GetParameters() const {
  return {{"vendor_id", m_vendorID},
          {"custom_payload", m_customPayload ? engine::JsonValue(m_customPayload->ToJSON()) : engine::JsonValue()},
          {"receipt", m_receipt.empty() ? engine::JsonValue() : engine::JsonValue(m_receipt)},
          {"transaction_id", m_transactionID}};
}
