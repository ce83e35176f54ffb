// Messages of the older inbox, as its service and its items hold them.
#pragma once
#include <string>
#include <vector>

#include "engine/base/Record.h"

struct InboxMessageData {
  std::string id;
  std::string from, to;  // user ids
  std::string subject, message;
  std::string senderName;
  std::string msgType;  // the kind of the data
  std::string data;
  int expiration = 0;  // Unix seconds
  bool isRead = false, isSeen = false;
  JSON_RECORD(InboxMessageData, id, from, to, subject, message, senderName, msgType, data, expiration, isRead, isSeen)
};

struct InboxData {
  std::vector<InboxMessageData> messages;
  JSON_RECORD(InboxData, messages)
};
