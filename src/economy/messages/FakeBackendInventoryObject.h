// Stands in for the older inbox's service: a few messages, each in an item of the player who has sent it. An item is
// made when a message needs it.
#pragma once
#include <functional>
#include <memory>

#include "economy/inventory/InventoryController.h"
#include "economy/messages/InboxMessageData.h"

class FakeBackendInventoryObject {
 public:
  FakeBackendInventoryObject(Inventory::InventoryController& inventory, std::function<int()> getTime)
      : m_inventory(inventory), m_getTime(std::move(getTime)) {}

  InboxData FakeQuery();
  std::vector<InboxMessageData> GetUnreadFakeMessages();  // whose time isn't over
  // It stays for a week. When there is no room, the one goes that would have gone first.
  bool FakePost(InboxMessageData message);
  void MarkAsRead(const std::string& messageID);
  void DeleteFakeMessage(const std::string& messageID);

 private:
  static constexpr int maxMessageCount = 20;
  std::shared_ptr<Item> GetInboxItem(int index);  // none without a message
  std::shared_ptr<Item> FindInboxMessageItem(const std::string& messageID);
  std::shared_ptr<Item> GetFreeInboxItem();
  void RunMessageExpiration();

  Inventory::InventoryController& m_inventory;
  const std::function<int()> m_getTime;  // Unix seconds
};
