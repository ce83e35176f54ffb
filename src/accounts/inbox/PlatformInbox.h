// The player's inbox: what others sent, what is to be sent, and what was read.
//
//   m_platformInbox->PostMessage({friendId}, "Amara", "Hello", "Good luck!", "", "", {});   // leaves in the next frame
//   m_platformInbox->QueryData([](auto code) { ... });
//   for (auto& message : m_platformInbox->GetUnreadMessages()) ...
#pragma once
#include <functional>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "accounts/inbox/PlatformInboxMessage.h"
#include "core/VexoController.h"
#include "core/WebSend.h"
#include "engine/base/JsonValue.h"

struct WebResponse;

// Or any other code above 0 that the service gave.
enum class PlatformInboxResponseCode : int { OK = 0, Unknown = 500 };

class PlatformInbox : public VexoController {
 public:
  static constexpr int DEFAULT_MESSAGE_TTL = 1209600;  // seconds: 14 days
  using Message = std::shared_ptr<const PlatformInboxMessage>;
  using Messages = std::vector<Message>;
  using OnComplete = std::function<void(PlatformInboxResponseCode code)>;
  // Refused: the service said so, or was never asked. Otherwise the message may have arrived, whatever the code says.
  using OnPosted = std::function<void(PlatformInboxResponseCode code, bool wasRefused)>;
  struct Callbacks {
    std::function<int()> GetTime;  // Unix seconds
    // A notice of a gift; false when it wasn't taken.
    std::function<bool(const PlatformInboxMessage& gift)> ShowGift;
  };

  PlatformInbox(std::string endpoint, WebSend webInterface, Callbacks game);
  void Update(float deltaTime) override;

  void QueryData(OnComplete onComplete = {});
  const Messages& GetMessages() const { return m_cachedData; }  // empty while they are asked for; expired ones, too
  Messages GetUnreadMessages() const;                           // without those that are marked, or about to be
  bool HasUnreadMessages() const;
  // Whether the messages here are all that the service has. Not so while one asks, and after a question without answer.
  bool IsComplete() const { return m_isFilled && !m_queries; }
  bool IsAsking() const { return m_queries > 0; }
  // Queries are numbered in the order in which they are asked. The messages here answer the shown one.
  int GetLastQuery() const { return m_lastQuery; }
  int GetShownQuery() const { return m_shownQuery; }

  void PostMessage(std::vector<std::string> toEntityIDs, const std::string& senderName, const std::string& subject,
                   const std::string& message, const std::string& data, const std::string& dataType,
                   OnPosted onComplete = {}, int ttl = DEFAULT_MESSAGE_TTL);
  // Tells what became of the mark itself, and then asks for the messages anew.
  void MarkMessageAsRead(const std::string& messageID, OnComplete onComplete = {});

  // Called after each successful query.
  void OnMessages(std::function<void()> listener) { m_listeners.push_back(std::move(listener)); }

 private:
  bool IsUnread(const PlatformInboxMessage& message) const;
  void ProcessBatchedMessageRequests();
  bool Fill(const WebResponse& response);
  void ShowGiftToaster() const;

  const std::string m_endpoint;
  const WebSend m_webInterfaceCB;
  const Callbacks m_game;
  engine::JsonValue m_batchedMessageRequests = engine::JsonValue::array();
  std::vector<OnPosted> m_postCompleteCallbacks;  // one for each of them
  Messages m_cachedData;
  std::set<std::string> m_read;  // marked in this run, or about to be; a slow list may still show them
  std::vector<std::function<void()>> m_listeners;
  int m_queries = 0, m_marks = 0;         // under way
  int m_lastQuery = 0, m_shownQuery = 0;  // by their numbers
  bool m_isStale = false;                 // something was marked since the last query
  bool m_isFilled = false;
};
