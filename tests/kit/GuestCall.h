// What a call of a player to the local services carries when nobody but he has made it: his token, and a signature.
//
//   engine::WebFetch fetch({.url = server.Url(path), .body = body, .headers = HeadersOf(server, "eve", path, body)});
#pragma once
#include "engine/platform/Crypto.h"
#include "services/Players.h"

inline engine::OrderedMap<std::string, std::string> HeadersOf(services::Server& server, const std::string& player,
                                                              const std::string& path, const std::string& body) {
  const std::string date = "29 May 2026 01:00:00.000";
  return {{"Content-Type", "application/json"},
          {"Authorization", "Bearer " + services::IssueAccessToken(server, player)},
          {"Vexo-Date", date},
          {"Legacy-Authorization", "VXO me:" + engine::Base64Encode(engine::Sha1(path + date + body + "me"))}};
}
