/*
 * Takes the middle part out of an access token and parses it as JSON; a text without two dots
 * gives nothing.
 */
#include "accounts/login/AccountReplies.h"

#include <algorithm>

#include "core/JSONHelper.h"
#include "engine/platform/Crypto.h"

std::optional<VexoDecodedJOT> VexoDecodedJOT::Decode(const std::string& access_token) {
  std::size_t start = access_token.find('.');
  std::size_t end = start == std::string::npos ? start : access_token.find('.', start + 1);
  if (end == std::string::npos) return {};
  std::string payload = access_token.substr(start + 1, end - start - 1);
  // Tokens use the URL-safe alphabet without padding, so the usual signs are put back and 6
  // characters are filled up to 8.
  std::replace(payload.begin(), payload.end(), '-', '+');
  std::replace(payload.begin(), payload.end(), '_', '/');
  while (payload.size() % 4) payload += '=';
  return JSONHelper::Parse<std::optional<VexoDecodedJOT>>(engine::Base64Decode(payload));
}
