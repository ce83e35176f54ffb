/*
 * Sends, fetches and marks messages, by web requests when the feature is on and through
 * FakeBackendInventoryObject when it is off. The feature is asked for on each call, so the way can
 * change while the game runs. What GetMessages shows is m_cachedData, which a successful query
 * replaces as a whole. When data is updated with the feature on, unread messages kept locally are
 * posted to the service one by one and deleted here once accepted.
 */
#include "economy/messages/Inbox.h"

#include <algorithm>

#include "core/CasualGame.h"
#include "core/JSONHelper.h"
#include "core/web/WebAnswer.h"
#include "engine/base/Log.h"
#include "refdata/Features.h"

static void Tell(const Inbox::OnComplete& onComplete, bool success) {
  // An absent callback is skipped here, so callers can pass on what they were given without a
  // test.
  if (onComplete) engine::Guard("older inbox", [&] { onComplete(success); });
}

// The inventory is dereferenced here, so the game must have made it before the inbox. The clock
// holds the game by reference, which must outlive this object.
Inbox::Inbox(CasualGame& game, std::string endpoint, WebSend webInterface)
    : m_game(game),
      m_endpoint(std::move(endpoint)),
      m_webInterfaceCB(std::move(webInterface)),
      m_inventoryHack(*game.m_inventory, [&game] { return game.GetTime(); }) {}

void Inbox::OnDataUpdated() {
  if (BackendFeatureEnabled()) PortFakeMessagesToInbox();
}

bool Inbox::BackendFeatureEnabled() const { return m_game.m_features->GetValue("inbox_backend"); }

void Inbox::QueryData(OnComplete onComplete) {
  // Without the service the callback runs before QueryData returns; with it, only when the answer
  // comes.
  if (!BackendFeatureEnabled()) {
    m_cachedData = m_inventoryHack.FakeQuery();
    return Tell(onComplete, true);
  }
  auto request = std::make_shared<WebRequest>(
      m_endpoint + "/get_gifts", engine::Bind(this, [this, onComplete](const WebResponse& response, const WebRequest&) {
        if (!response.Success) engine::LogError("{}", response.GetError());
        auto reply =
            response.Success ? JSONHelper::Parse<std::optional<InboxData>>(response.ResponseText) : std::nullopt;
        // A failed request or an unreadable reply leaves the earlier messages in place and is told
        // as false.
        if (reply) m_cachedData = *std::move(reply);
        Tell(onComplete, reply.has_value());
      }));
  request->sendType = VexoRequestType::GET;
  request->m_parameters["userId"] = m_game.GetUserID();
  m_webInterfaceCB(std::move(request));
}

void Inbox::PostMessage(const std::string& senderName, Ids toEntityIDs, const std::string& subject,
                        const std::string& message, const std::string& msgType, const std::string& data,
                        OnComplete onComplete) {
  if (!BackendFeatureEnabled()) {
    // Only the first recipient is kept locally, and an empty list gives an empty one.
    const bool isPosted = m_inventoryHack.FakePost({.from = m_game.GetUserID(),
                                                    .to = toEntityIDs.empty() ? "" : toEntityIDs.front(),
                                                    .subject = subject,
                                                    .message = message,
                                                    .senderName = senderName,
                                                    .msgType = msgType,
                                                    .data = data});
    // Capturing by reference works only because QueryData calls back before it returns when the
    // feature is off. If it were to answer later, isPosted and onComplete would be gone by then.
    return QueryData([&](bool) { Tell(onComplete, isPosted); });
  }
  auto request = std::make_shared<WebRequest>(
      m_endpoint + "/send_gifts",
      engine::Bind(this, [this, onComplete](const WebResponse& response, const WebRequest&) {
        // The verdict on the sending is taken now, since the response is only a reference and the
        // new query ends later. Whether that query succeeds doesn't change what is told.
        QueryData([onComplete, isSent = IsAccepted(response)](bool) { Tell(onComplete, isSent); });
      }));
  request->m_parameters = {{"creatorID", m_game.GetUserID()},
                           {"toEntityIDs", std::move(toEntityIDs)},
                           {"senderName", senderName},
                           {"subject", subject},
                           {"message", message},
                           {"msgType", msgType},
                           {"data", data}};
  m_webInterfaceCB(std::move(request));
}

void Inbox::MarkMessagesAsRead(const Ids& messageIDs, OnComplete onComplete) {
  if (BackendFeatureEnabled())
    return Mark("/mark_gifts_as_read", messageIDs, &InboxMessageData::isRead, std::move(onComplete));
  // Each id brings its own query and its own callback: three ids call back three times, an empty
  // list not at all.
  for (auto& id : messageIDs) {
    m_inventoryHack.MarkAsRead(id);
    QueryData(onComplete);
  }
}

void Inbox::MarkMessagesAsSeen(const Ids& messageIDs, OnComplete onComplete) {
  Mark("/mark_gifts_as_seen", messageIDs, &InboxMessageData::isSeen, std::move(onComplete));
}

void Inbox::Mark(const char* route, const Ids& messageIDs, Flag flag, OnComplete onComplete) {
  auto request = std::make_shared<WebRequest>(
      m_endpoint + route,
      engine::Bind(this, [this, messageIDs, flag, onComplete](const WebResponse& response, const WebRequest&) {
        const bool isMarked = IsAccepted(response);
        // The cached flags change only after the service has accepted the request, so a failure
        // leaves them as they were. The pointer to member decides whether isRead or isSeen is set.
        for (auto& message : m_cachedData.messages)
          if (isMarked && std::ranges::count(messageIDs, message.id)) message.*flag = true;
        Tell(onComplete, isMarked);
      }));
  request->m_parameters = {{"userId", m_game.GetUserID()}, {"messageIds", messageIDs}};
  m_webInterfaceCB(std::move(request));
}

// ---------- what has stayed here

void Inbox::PortFakeMessagesToInbox() { Port(m_inventoryHack.GetUnreadFakeMessages()); }

// One after the other. What couldn't be sent stays, and is sent after the next load.
void Inbox::Port(std::vector<InboxMessageData> messages) {
  if (messages.empty()) return;
  // Copied before the erase, after which front() would be the following message.
  const InboxMessageData next = messages.front();
  messages.erase(messages.begin());
  PostMessage(next.senderName, {next.to}, next.subject, next.message, next.msgType, next.data,
              [this, id = next.id, messages = std::move(messages)](bool success) {
                // The local copy goes only once the service has accepted the message. Either way
                // the rest goes on: of A, B and C, the answer to A starts Port with B and C.
                if (success) m_inventoryHack.DeleteFakeMessage(id);
                Port(messages);
              });
}
