/*
 * Keeps up to maxMessageCount messages as traits of numbered inventory items. A slot counts as
 * free when its "id" trait is empty, so deleting means emptying that trait, and the item stays.
 * Readers and markers go through GetInboxItem, which passes over free slots; posting takes the
 * slot that GetFreeInboxItem chooses and overwrites what was there.
 */
#include "economy/messages/FakeBackendInventoryObject.h"

#include "core/JSONHelper.h"
#include "core/VexoMath.h"
#include "engine/base/Guid.h"
#include "engine/base/Log.h"

static std::string NameOf(int index) { return "inbox_" + std::to_string(index); }

static InboxMessageData GetMessage(const Item& slot) {
  return {.id = slot.GetTraitString("id"),
          .from = slot.GetTraitString("from"),
          .to = slot.GetTraitString("to"),
          .subject = slot.GetTraitString("subject"),
          .message = slot.GetTraitString("message"),
          .msgType = slot.GetTraitString("msg_type"),
          .data = slot.GetTraitString("data"),
          .expiration = slot.GetTraitInt("expiration"),
          .isRead = slot.GetTraitBool("isRead"),
          .isSeen = slot.GetTraitBool("isSeen")};
}

static void SaveMessage(const InboxMessageData& message, Item& slot) {
  slot.SetItemTrait("id", message.id);
  slot.SetItemTrait("from", message.from);
  slot.SetItemTrait("to", message.to);
  slot.SetItemTrait("subject", message.subject);
  slot.SetItemTrait("message", message.message);
  slot.SetItemTrait("msg_type", message.msgType);
  slot.SetItemTrait("data", message.data);
  slot.SetItemTrait("expiration", message.expiration);
  slot.SetItemTrait("isRead", message.isRead);
  slot.SetItemTrait("isSeen", message.isSeen);
}

std::shared_ptr<Item> FakeBackendInventoryObject::GetInboxItem(int index) {
  // HasItem is asked first, so that merely looking through the slots doesn't make items for the
  // unused ones.
  const auto slot = m_inventory.HasItem(NameOf(index)) ? m_inventory.GetItem(NameOf(index)) : nullptr;
  if (!slot || slot->GetTraitString("id").empty()) return nullptr;
  // A message without a type can't be handled by a reader, so its slot is freed at once and logged
  // only this time.
  if (!slot->GetTraitString("msg_type").empty()) return slot;
  engine::LogError("Error bad type in inbox msg item, deleting item");
  slot->SetItemTrait("id", "");
  return nullptr;
}

// An empty messageID finds nothing, since GetInboxItem never returns a slot with an empty id.
std::shared_ptr<Item> FakeBackendInventoryObject::FindInboxMessageItem(const std::string& messageID) {
  for (int i = 0; i < maxMessageCount; ++i)
    if (auto slot = GetInboxItem(i); slot && slot->GetTraitString("id") == messageID) return slot;
  return nullptr;
}

std::shared_ptr<Item> FakeBackendInventoryObject::GetFreeInboxItem() {
  int first = 0, firstExpiration = INT32_MAX;
  for (int i = 0; i < maxMessageCount; ++i) {
    const auto slot = GetInboxItem(i);
    // A free slot yields a default message with expiration 0, which the next test takes for one
    // whose time is over. So free, read and expired slots need no separate cases.
    const auto message = slot ? GetMessage(*slot) : InboxMessageData();
    if (message.isRead || message.expiration <= m_getTime()) return m_inventory.GetItem(NameOf(i));
    // Reached only by unread messages that are still valid. Of equal expirations the lower slot is
    // kept, because the comparison is strict.
    if (message.expiration < firstExpiration) first = i, firstExpiration = message.expiration;
  }
  return m_inventory.GetItem(NameOf(first));
}

// An earlier form still, of which only the space is given back.
void FakeBackendInventoryObject::RunMessageExpiration() {
  for (int i = 0; i < maxMessageCount; ++i) {
    // The earlier form is a whole message as JSON in a single trait of the same item, apart from
    // the traits that GetMessage reads. Text that can't be parsed is logged and left in place.
    const std::string trait = "inbox_msg_" + std::to_string(i);
    const auto slot = m_inventory.HasItem(NameOf(i)) ? m_inventory.GetItem(NameOf(i)) : nullptr;
    const std::string text = slot ? slot->GetTraitString(trait) : "";
    if (text.empty()) continue;
    const auto message = JSONHelper::Parse<std::optional<InboxMessageData>>(text);
    if (!message) {
      engine::LogError("Bad inbox message: {}", text);
    } else if (message->expiration <= m_getTime()) {
      slot->SetItemTrait(trait, "");
    }
  }
}

// Returns read and expired messages too, as long as their slot hasn't been reused;
// GetUnreadFakeMessages sifts them out.
InboxData FakeBackendInventoryObject::FakeQuery() {
  RunMessageExpiration();
  InboxData inbox;
  for (int i = 0; i < maxMessageCount; ++i)
    if (const auto slot = GetInboxItem(i)) inbox.messages.push_back(GetMessage(*slot));
  return inbox;
}

std::vector<InboxMessageData> FakeBackendInventoryObject::GetUnreadFakeMessages() {
  auto messages = FakeQuery().messages;
  std::erase_if(messages, [this](auto& message) { return message.isRead || message.expiration <= m_getTime(); });
  return messages;
}

bool FakeBackendInventoryObject::FakePost(InboxMessageData message) {
  constexpr int kWeek = 604800;
  const auto slot = GetFreeInboxItem();
  if (!slot) return engine::LogError("Critical failure in Inbox post attempt"), false;
  // The id and expiration are set here, whatever the caller has filled in, because finding,
  // deleting and replacing a message depend on them.
  message.id = engine::NewGuid();
  message.expiration = VexoMath::Sum(m_getTime(), kWeek);
  SaveMessage(message, *slot);
  m_inventory.SendInventory();
  return true;
}

// A read message stays visible to FakeQuery, but its slot may now be taken by the next post. An
// unknown id changes nothing.
void FakeBackendInventoryObject::MarkAsRead(const std::string& messageID) {
  if (const auto slot = FindInboxMessageItem(messageID)) slot->SetItemTrait("isRead", true);
}

void FakeBackendInventoryObject::DeleteFakeMessage(const std::string& messageID) {
  if (const auto slot = FindInboxMessageItem(messageID)) slot->SetItemTrait("id", "");
}
