/*
 * Fetches a player's messages from a web service, keeps the unread ones and sends new ones.
 * Requests leave through the function given to the constructor, and their answers come back to
 * callbacks bound to this object. QueryData empties the kept list and Fill puts the answer in its
 * place. Posts gather until Update sends them as one request. Accepted posts and marks lead to a
 * new query, so the list follows what the service says, while m_read hides marked messages before
 * it has answered.
 */
#include "accounts/inbox/PlatformInbox.h"

#include <algorithm>

#include "accounts/inbox/MessageData.h"
#include "core/JSONHelper.h"
#include "core/web/VexoTimeController.h"
#include "core/web/WebAnswer.h"
#include "core/web/WebRequest.h"
#include "engine/base/Living.h"
#include "engine/base/Log.h"
#include "engine/platform/Url.h"

using Code = PlatformInboxResponseCode;

namespace {

std::shared_ptr<WebRequest> MakeRequest(std::string url, VexoRequestType type, WebRequest::Callback onComplete) {
  auto request = std::make_shared<WebRequest>(std::move(url), std::move(onComplete));
  request->sendType = type;
  return request;
}

// 0 means success to all who ask, so a failure is never told as that.
Code GetResponseCode(const WebResponse& response) {
  const int code = response.GetVexoErrorCode();
  return code > 0 ? Code(code) : Code::Unknown;
}

// In Unix seconds: a message created at 1,000,000 with a ttl of 86,400 expires at 1,086,400. The
// device's present time is the fallback for a date that can't be read.
int Expiration(const UserMessageResponse& record) {
  const auto created = VexoTimeController::SafeDateTimeParse(record.created_at, engine::DeviceUtcNow());
  return (created + engine::TimeSpan::Seconds(record.ttl)).ToUnix();
}

}  // namespace

// The expiration is read from msgData, as the record has been moved away by then. So msgData must
// stay declared before it in the class.
PlatformInboxMessage::PlatformInboxMessage(UserMessageResponse record)
    : msgData(std::move(record)), expiration(Expiration(msgData)) {}

std::string PlatformInboxMessage::From() const {
  if (!msgData.user_from) return "Guest";
  return msgData.user_from->name.empty() ? msgData.user_from->id : msgData.user_from->name;
}

// True without a sender, for a sender without an id and for the player's own id; false for anyone
// else.
bool PlatformInboxMessage::IsTrusted(const std::string& ownID) const {
  return !msgData.user_from || msgData.user_from->id.empty() || msgData.user_from->id == ownID;
}

PlatformInbox::PlatformInbox(std::string endpoint, WebSend webInterface, Callbacks game)
    : m_endpoint(std::move(endpoint)), m_webInterfaceCB(std::move(webInterface)), m_game(std::move(game)) {}

void PlatformInbox::Update(float deltaTime) {
  VexoController::Update(deltaTime);
  ProcessBatchedMessageRequests();
}

// ---------- what came

void PlatformInbox::QueryData(OnComplete onComplete) {
  // Emptied at once, not when the answer comes. Until then, and after a failure, there are no
  // messages, and m_isFilled tells this from an inbox that is really empty.
  m_cachedData.clear();
  m_isFilled = false;
  ++m_queries;
  auto request = MakeRequest(
      m_endpoint + "/messages", VexoRequestType::GET,
      engine::Bind(this, [this, onComplete, query = ++m_lastQuery](const WebResponse& response, const WebRequest&) {
        --m_queries;
        // If queries 1 and 2 are under way and 2 is answered first, m_shownQuery becomes 2. Answer
        // 1 then leaves the list alone but still counts as a success for its caller. If 2 fails, 1
        // may still fill the list.
        const bool isOld = query < m_shownQuery;  // a later answer was quicker, and knows of more
        const bool isFilled = response.Success && (isOld || Fill(response));
        if (isFilled && !isOld) m_shownQuery = query;
        if (isFilled)
          for (auto& tell : m_listeners) engine::Guard("inbox", tell);
        // A reply that came through but that Fill turned down has no error code of its own, hence
        // Unknown.
        const Code code = isFilled ? Code::OK : response.Success ? Code::Unknown : GetResponseCode(response);
        if (onComplete) engine::Guard("inbox", [&] { onComplete(code); });
      }));
  request->m_parameters["show_read"] = false;
  m_webInterfaceCB(std::move(request));
}

// Whoever took a reply without a list for an empty inbox would believe that all was read.
bool PlatformInbox::Fill(const WebResponse& response) {
  const auto reply = JSONHelper::ParseLegacy(response.ResponseText);
  if (!reply.is_object() || !reply.contains("messages") || !reply["messages"].is_array()) return false;
  Messages messages;
  for (auto& entry : reply["messages"]) {
    engine::Guard("message", [&] {  // one that can't be read hides no other
      auto record = engine::FromJson<UserMessageResponse>(engine::JsonText(entry));
      if (!record.read && !record.id.empty())
        messages.push_back(std::make_shared<PlatformInboxMessage>(std::move(record)));
    });
  }
  // Replaced only when all entries are read, and before ShowGiftToaster, which goes through this
  // list.
  m_cachedData = std::move(messages);
  m_isFilled = true;
  ShowGiftToaster();
  return true;
}

// Offers the gifts in their order until the game accepts one, so at most one is shown for each
// filling.
void PlatformInbox::ShowGiftToaster() const {
  if (!m_game.ShowGift) return;
  for (auto& message : m_cachedData)
    if (message->msgData.type == GiftMessageData::dataType && m_game.ShowGift(*message)) return;
}

PlatformInbox::Messages PlatformInbox::GetUnreadMessages() const {
  Messages unread;
  for (auto& message : m_cachedData)
    if (IsUnread(*message)) unread.push_back(message);
  return unread;
}

bool PlatformInbox::HasUnreadMessages() const {
  return std::ranges::any_of(m_cachedData, [this](auto& message) { return IsUnread(*message); });
}

// Asked anew each time, as a message can expire while it lies in the list.
bool PlatformInbox::IsUnread(const PlatformInboxMessage& message) const {
  return !message.IsExpired(m_game.GetTime()) && !m_read.contains(message.msgData.id);
}

void PlatformInbox::MarkMessageAsRead(const std::string& messageID, OnComplete onComplete) {
  // The id becomes a part of the path. If no address can be made with it, the caller hears Unknown
  // at once and nothing is sent or hidden.
  const auto url = engine::UrlOf(m_endpoint, {"messages", messageID, "read"});
  if (!url) {
    engine::LogError("A message can't be called \"{}\"", messageID);
    return onComplete ? onComplete(Code::Unknown) : void();
  }
  auto request = MakeRequest(*url, VexoRequestType::POST,
                             engine::Bind(this, [=, this](const WebResponse& response, const WebRequest&) {
                               const bool isMarked = IsAccepted(response);
                               // The service didn't take it, so the message shows as unread again.
                               if (!isMarked) m_read.erase(messageID);
                               const Code code = isMarked ? Code::OK : GetResponseCode(response);
                               if (onComplete) engine::Guard("inbox", [&] { onComplete(code); });
                               m_isStale |= isMarked;
                               // Only the last answer under way goes on, and only if at least one
                               // mark was accepted. With three marks of which two succeed, the
                               // third answer brings m_marks to 0, finds m_isStale set, clears it
                               // and queries once. A callback above that marks another message
                               // raises m_marks first, so the query waits for that one as well.
                               if (--m_marks || !std::exchange(m_isStale, false)) return;
                               QueryData();  // once, when many were marked together
                             }));
  request->m_parameters["messageId"] = messageID;
  // Hidden and counted before the request goes out, so that even an answer during the call finds
  // both in place to undo.
  m_read.insert(messageID);
  ++m_marks;
  m_webInterfaceCB(std::move(request));
}

// ---------- what goes

void PlatformInbox::PostMessage(std::vector<std::string> toEntityIDs, const std::string& senderName,
                                const std::string& subject, const std::string& message, const std::string& data,
                                const std::string& dataType, OnPosted onComplete, int ttl) {
  // Only queues; nothing is sent before the next Update. An empty sender name goes out as null.
  m_batchedMessageRequests.push_back(
      {{"sender_name", senderName.empty() ? engine::JsonValue() : engine::JsonValue(senderName)},
       {"user_ids_to", std::move(toEntityIDs)},
       {"type", dataType},
       {"message", message},
       {"subject", subject},
       {"data", data},
       {"ttl", ttl}});
  m_postCompleteCallbacks.push_back(std::move(onComplete));
}

void PlatformInbox::ProcessBatchedMessageRequests() {
  if (m_batchedMessageRequests.empty()) return;
  // A callback may post again, and wait for that post's answer in the same list.
  auto tellAll = [callbacks = std::exchange(m_postCompleteCallbacks, {})](Code code, bool wasRefused) {
    // Posts sent together share one answer, so each callback hears the same result.
    for (auto& tell : callbacks)
      if (tell) engine::Guard("Error executing inbox callback", [&] { tell(code, wasRefused); });
  };
  auto request = MakeRequest(m_endpoint + "/messages/bulk", VexoRequestType::POST,
                             engine::Bind(this, [this, tellAll](const WebResponse& response, const WebRequest&) {
                               // Callers hear of an accepted post only after the list has been
                               // fetched again. The code is then that of the query: an error with
                               // wasRefused false can mean that the post itself arrived.
                               if (IsAccepted(response))
                                 return QueryData([tellAll](Code code) { tellAll(code, false); });
                               // A page of somebody else's says that the request never came to the service.
                               const bool wasRefused = response.Success || response.ErrorData || !response.ResponseText;
                               // The posts have left the queue by now and aren't sent again;
                               // whoever wants another try must post anew.
                               tellAll(GetResponseCode(response), wasRefused);
                             }));
  // Leaves an empty array behind, so that posts made from now on form the next batch.
  request->m_parameters["messages"] = std::exchange(m_batchedMessageRequests, engine::JsonValue::array());
  m_webInterfaceCB(std::move(request));
}
