// The older inbox, through which players sent each other messages before there was accounts/inbox. With the feature
// "inbox_backend" it has a service; without it, messages stay with their sender until the feature comes, and the game
// asks for none of them.
#pragma once
#include "core/VexoController.h"
#include "core/WebSend.h"
#include "economy/messages/FakeBackendInventoryObject.h"

class CasualGame;
struct WebRequest;

class Inbox : public VexoController {
 public:
  using Ids = std::vector<std::string>;
  using OnComplete = std::function<void(bool success)>;
  Inbox(CasualGame& game, std::string endpoint, WebSend webInterface);
  void OnDataUpdated() override;  // sends what has stayed here

  bool BackendFeatureEnabled() const;
  void QueryData(OnComplete onComplete = {});
  const std::vector<InboxMessageData>& GetMessages() const { return m_cachedData.messages; }

  // Tells whether it was sent, once the messages are asked for anew.
  void PostMessage(const std::string& senderName, Ids toEntityIDs, const std::string& subject,
                   const std::string& message, const std::string& msgType, const std::string& data,
                   OnComplete onComplete = {});
  void MarkMessagesAsRead(const Ids& messageIDs, OnComplete onComplete = {});  // told for each, without the service
  void MarkMessagesAsSeen(const Ids& messageIDs, OnComplete onComplete = {});
  void PortFakeMessagesToInbox();

 private:
  using Flag = bool InboxMessageData::*;
  void Mark(const char* route, const Ids& messageIDs, Flag flag, OnComplete onComplete);
  void Port(std::vector<InboxMessageData> messages);

  CasualGame& m_game;
  const std::string m_endpoint;
  const WebSend m_webInterfaceCB;
  FakeBackendInventoryObject m_inventoryHack;
  InboxData m_cachedData;
};
