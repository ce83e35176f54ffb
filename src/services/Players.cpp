#include "services/Players.h"

#include <algorithm>

#include "engine/base/Guid.h"
#include "engine/platform/Crypto.h"
#include "services/Endpoints.h"

namespace services {

namespace {

std::string UrlBase64(const std::string& bytes) {
  std::string text = engine::Base64Encode(bytes);
  std::replace(text.begin(), text.end(), '+', '-');
  std::replace(text.begin(), text.end(), '/', '_');
  return text.substr(0, text.find('='));
}

// What is stored lets nobody in.
std::string Digest(const std::string& secret) { return engine::HexText(engine::Sha1(secret)); }

struct GuestLogin {
  std::string credential;
  JSON_RECORD(GuestLogin, credential)
};
struct Refresh {
  std::string refresh_token;
  JSON_RECORD(Refresh, refresh_token)
};

}  // namespace

std::string IssueAccessToken(Server& server, const std::string& player, int seconds) {
  const std::int64_t now = server.Time();
  // Clients read the middle part. The last one is a secret of this token alone, by which it is known again.
  std::string token =
      UrlBase64(R"({"alg":"none","typ":"JWT"})") + "." +
      UrlBase64(engine::JsonText({{"iss", "lumora_services"}, {"sub", player}, {"iat", now}, {"exp", now + seconds}})) +
      "." + UrlBase64(engine::RandomBytes(24));
  server.GetDatabase().Run("DELETE FROM access_tokens WHERE ends <= ?", {now});
  server.GetDatabase().Run("INSERT INTO access_tokens VALUES (?, ?, ?)", {Digest(token), player, now + seconds});
  return token;
}

std::string PlayerOf(Server& server, const Call& call) {
  constexpr std::string_view kStart = "Bearer ";
  auto header = call.headers.find("Authorization");
  if (header == call.headers.end() || !header->second.starts_with(kStart))
    throw ServiceError(401, "there is no access token");
  auto rows = server.GetDatabase().Run("SELECT player FROM access_tokens WHERE token = ? AND ends > ?",
                                       {Digest(header->second.substr(kStart.size())), server.Time()});
  if (rows.empty()) throw ServiceError(401, "the access token is unknown or has run out");
  return rows[0].Text(0);
}

void AddPlayers(Server& server) {
  auto& database = server.GetDatabase();
  database.Run("CREATE TABLE IF NOT EXISTS access_tokens (token TEXT PRIMARY KEY, player TEXT, ends INTEGER)");
  // Credentials of devices and refresh tokens: whoever shows one is this player.
  database.Run("CREATE TABLE IF NOT EXISTS credentials (secret TEXT PRIMARY KEY, player TEXT)");

  auto playerWith = [&](const std::string& secret) {
    auto rows = database.Run("SELECT player FROM credentials WHERE secret = ?", {Digest(secret)});
    if (rows.empty()) throw ServiceError(401, "nobody has this credential");
    return rows[0].Text(0);
  };
  auto newSecret = [&](const std::string& player) {
    std::string secret = UrlBase64(engine::RandomBytes(24));
    database.Run("INSERT INTO credentials VALUES (?, ?)", {Digest(secret), player});
    return secret;
  };
  // Without a credential a new player begins, and gets one.
  server.On("POST", "/auth/login/guest", [&, playerWith, newSecret](const Call& call) -> Reply {
    std::string shown = call.Body<GuestLogin>().credential;
    std::string player = shown.empty() ? engine::NewGuid() : playerWith(shown);
    return engine::JsonText({{"access_token", IssueAccessToken(server, player)},
                             {"refresh_token", newSecret(player)},
                             {"credential", shown.empty() ? newSecret(player) : ""},
                             {"timestamp", std::to_string(server.Time() * 1000)}});
  });
  server.On("POST", "/auth/refresh", [&, playerWith](const Call& call) -> Reply {
    std::string player = playerWith(call.Body<Refresh>().refresh_token);
    return engine::JsonText({{"access_token", IssueAccessToken(server, player)}});
  });
}

}  // namespace services
