// One message of the player's inbox, as the service told it. Any player can send any text of any kind, so whoever pays
// for one asks who sent it.
#pragma once
#include <optional>
#include <string>

#include "engine/base/Record.h"

struct UserMessageResponse {
  struct UserFrom {
    std::string fid, gcid, gid, id, name;
    JSON_RECORD(UserFrom, fid, gcid, gid, id, name)
  };
  std::string id;
  bool read = false;
  std::string subject, text;
  std::string type;                   // the kind of what `data` holds; see MessageData.h
  std::optional<UserFrom> user_from;  // none, or one without an id: the service itself
  int ttl = 0;                        // seconds
  std::string data;
  std::string created_at;
  JSON_RECORD(UserMessageResponse, id, read, subject, text, type, user_from, ttl, data, created_at)
};

struct PlatformInboxMessage {
  explicit PlatformInboxMessage(UserMessageResponse record);
  std::string From() const;  // a name to show
  bool IsExpired(int now) const { return now >= expiration; }
  // From the service, or from the player's own game: only these may bring what nobody has paid for.
  bool IsTrusted(const std::string& ownID) const;

  const UserMessageResponse msgData;
  const int expiration;  // Unix seconds
};
