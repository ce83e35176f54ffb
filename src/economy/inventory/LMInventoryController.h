// The inventory of this game: tells everybody about each change, and notices when another device took the account over.
#pragma once
#include "economy/inventory/InventoryController.h"

class LMInventoryController : public Inventory::InventoryController {
 public:
  using InventoryController::InventoryController;
  using InventoryController::Transaction;
  bool Transaction(const string& reference, int delta, const string& event_name, const string& source_sink,
                   const std::optional<string>& tx_seq) override;
  int GetUserLevel() override;  // of the experience; 1 while the inventory isn't ready

  std::function<void()> ShowMutexViolationMessage;  // "You have signed in on another device", and logs out

 protected:
  void OnSendComplete(bool success, const string& jsonText) override;
};
