// What the account service answers.
#pragma once
#include <optional>
#include <string>

#include "engine/base/Record.h"

// What an access token says of itself: three parts, joined by dots, of which the middle one can be read. Numbers may
// come as texts.
struct VexoDecodedJOT {
  std::string iss;
  std::string sub;  // the player
  std::string iat;  // Unix seconds: issued, and run out
  std::string exp;
  JSON_RECORD(VexoDecodedJOT, iss, sub, iat, exp)

  static std::optional<VexoDecodedJOT> Decode(const std::string& access_token);
};

struct VexoAuthLoginResponse {
  std::string access_token;
  std::string refresh_token;
  std::string credential;  // a new one for this device, or empty
  std::string timestamp;   // the server's time, in milliseconds
  JSON_RECORD(VexoAuthLoginResponse, access_token, refresh_token, credential, timestamp)
};

struct VexoAuthRefreshResponse {
  std::string access_token;
  JSON_RECORD(VexoAuthRefreshResponse, access_token)
};

struct VexoLinkResponse {
  std::string result;  // "LINKED" or "NOT_LINKED"
  std::string reason;
  JSON_RECORD(VexoLinkResponse, result, reason)
};
