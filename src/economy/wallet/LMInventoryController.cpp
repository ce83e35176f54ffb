#include "economy/wallet/LMInventoryController.h"

#include <algorithm>

#include "core/JSONHelper.h"
#include "economy/levels/ExpUtils.h"
#include "economy/signals/SignalsAndStorageController.h"
#include "engine/base/Log.h"
#include "refdata/rewards/Currencies.h"

int LMInventoryController::GetUserLevel() { return ExpUtils::CurrentLevel(QuantityOfItem(kExperience)); }

bool LMInventoryController::Transaction(const string& reference, int delta, const string& event_name,
                                        const string& source_sink, const std::optional<string>& tx_seq) {
  const int previousLevel = GetUserLevel();
  const int previousQuantity = QuantityOfItem(reference);
  const bool hasChanged = InventoryController::Transaction(reference, delta, event_name, source_sink, tx_seq);
  // A listener that fails must not end the payment that this change may be a part of.
  auto broadcast = [this](const Signal& signal) {
    if (m_signalsAndStorageController)
      engine::Guard("A listener failed", [&] { m_signalsAndStorageController->BroadcastSignal(signal); });
  };
  if (GetUserLevel() > previousLevel) broadcast(LevelUpSignal(GetUserLevel(), previousLevel));
  broadcast(InventoryUpdatedSignal(reference, QuantityOfItem(reference), previousQuantity));
  return hasChanged;
}

bool LMInventoryController::parseJson(const string& json, bool fromServer) {
  Deltas unsent;
  for (auto& [reference, item] : StoredItems())
    if (fromServer && itemIsDirty(reference)) unsent[reference] = item->Quantity();
  if (!InventoryController::parseJson(json, fromServer)) return false;
  const auto isReplaced = [this](auto& item) { return QuantityOfItem(item.first) != item.second; };
  m_wasReplaced |= !HasBegunOutdated() && std::ranges::any_of(unsent, isReplaced);
  return true;
}

void LMInventoryController::OnSendComplete(bool success, const string& jsonText) {
  auto refusal = JSONHelper::Parse<std::optional<Inventory::InventoryErrorObject>>(jsonText);
  const bool isTakenOver = refusal && refusal->status.find("403") != string::npos;
  if (isTakenOver) DropToken();
  InventoryController::OnSendComplete(success, jsonText);
  if (!isTakenOver) return;
  Save();  // the next start must not take this for the latest inventory, even if the game is killed now
  if (ShowMutexViolationMessage) ShowMutexViolationMessage();
}
