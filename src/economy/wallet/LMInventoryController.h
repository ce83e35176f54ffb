// The inventory of this game: raises a signal after every change, and notices when another device took over.
#pragma once
#include "economy/inventory/InventoryController.h"

class SignalsAndStorageController;

class LMInventoryController : public Inventory::InventoryController {
 public:
  using InventoryController::InventoryController;
  using InventoryController::Transaction;
  bool Transaction(const string& reference, int delta, const string& event_name, const string& source_sink,
                   const std::optional<string>& tx_seq) override;
  int GetUserLevel() override;  // 1 while the inventory isn't ready
  // Whether something of this device has given way to what the player did on another one. Told once.
  bool TellWhetherReplaced() { return std::exchange(m_wasReplaced, false); }

  // Made after the inventory, which is ready only then.
  SignalsAndStorageController* m_signalsAndStorageController = nullptr;
  std::function<void()> ShowMutexViolationMessage;  // says "You have signed in on another device", and logs out

 protected:
  void OnSendComplete(bool success, const string& jsonText) override;
  bool parseJson(const string& json, bool fromServer) override;

 private:
  bool m_wasReplaced = false;
};
