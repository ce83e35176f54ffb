/*
 * Signs players in as guests or through a social network, and turns the tokens they show back into
 * player ids. A login yields an access token, which runs out, and a refresh token that gets new
 * ones; a credential lets the device return later. The database holds only digests of these. A
 * player has no row of his own here: credentials and links name him. The table of messages must
 * exist before the first login, because new players are welcomed there and a new link moves
 * letters.
 */
#include "services/Players.h"

#include <algorithm>

#include "engine/base/Guid.h"
#include "engine/platform/Crypto.h"
#include "services/Endpoints.h"
#include "services/Messages.h"
#include "services/SocialNetwork.h"

namespace services {

namespace {

// Makes Base64 fit for URLs: + becomes -, / becomes _, and the padding is cut off. 24 bytes give
// 32 characters and no padding; one byte gives two characters and ==, of which two remain. Without
// a = the search ends in npos, and substr keeps the whole text.
std::string UrlBase64(const std::string& bytes) {
  std::string text = engine::Base64Encode(bytes);
  std::replace(text.begin(), text.end(), '+', '-');
  std::replace(text.begin(), text.end(), '/', '_');
  return text.substr(0, text.find('='));
}

struct GuestLogin {
  std::string credential;
  JSON_RECORD(GuestLogin, credential)
};
struct SocialLogin {
  std::string access_token;
  std::int64_t facebook_id = 0;
  JSON_RECORD(SocialLogin, access_token, facebook_id)
};
struct Refresh {
  std::string refresh_token;
  JSON_RECORD(Refresh, refresh_token)
};
struct TokenOrder {
  int seconds = 3600;
  JSON_RECORD(TokenOrder, seconds)
};

// None: nobody has linked this person.
std::string LinkedPlayer(Server& server, const std::string& person) {
  auto rows = server.GetDatabase().Run("SELECT player FROM social_links WHERE person = ?", {person});
  return rows.empty() ? "" : rows[0].Text(0);
}

class Players {
 public:
  explicit Players(Server& server) : m_server(server), m_database(server.GetDatabase()) {
    m_database.Run("CREATE TABLE IF NOT EXISTS access_tokens (token TEXT PRIMARY KEY, player TEXT, ends INTEGER)");
    // Credentials of devices and refresh tokens: whoever shows one is this player. One that was taken away is nobody's
    // for good.
    m_database.Run("CREATE TABLE IF NOT EXISTS credentials (secret TEXT PRIMARY KEY, player TEXT)");
    m_database.Run("CREATE TABLE IF NOT EXISTS deleted_players (digest TEXT PRIMARY KEY)");
    m_database.Run("CREATE TABLE IF NOT EXISTS social_links (person TEXT PRIMARY KEY, player TEXT UNIQUE)");
  }

  // Without a credential that is known here, a new player begins, and gets one.
  Reply LogInGuest(const Call& call) {
    const std::string credential = call.Body<GuestLogin>().credential;
    // An unlinked credential still has a row, but with an empty player, so it looks unknown here.
    // TakeBack then finds that row and refuses it, and a new player begins.
    std::string player = PlayerWith(credential);
    if (player.empty()) player = TakeBack(credential);
    return player.empty() ? LogIn(NewPlayer(), true) : LogIn(player, false);
  }
  // The device gets a credential too, so that it stays with this player when the network can't be asked.
  Reply LogInSocially(const Call& call) {
    std::string person = PersonOf(call), player = LinkedPlayer(m_server, person);
    if (player.empty()) {
      player = NewPlayer();
      Connect(person, player);
    }
    return LogIn(player, true);
  }
  // The refresh token isn't replaced: the reply has just a new access token, and the same refresh
  // token works until its row is emptied.
  Reply Renew(const Call& call) {
    std::string player = PlayerWith(call.Body<Refresh>().refresh_token);
    if (player.empty()) throw ServiceError(401, "nobody has this refresh token");
    return engine::JsonText({{"access_token", IssueAccessToken(m_server, player, m_tokenLife.seconds)}});
  }

  // Linking the same pair again succeeds without a change. With person A linked to player 1,
  // player 2 asking for A gets the first refusal, and player 1 asking for B the second. Both are
  // ordinary replies with a reason, not errors.
  Reply Link(const Call& call) {
    std::string player = PlayerOf(m_server, call), person = PersonOf(call), linked = LinkedPlayer(m_server, person);
    auto refuse = [](const char* reason) { return engine::JsonText({{"result", "NOT_LINKED"}, {"reason", reason}}); };
    if (!linked.empty() && linked != player) return refuse("CREDENTIAL_LINKED_TO_ANOTHER_USER");
    if (linked.empty()) {
      if (!m_database.Run("SELECT 1 FROM social_links WHERE player = ?", {player}).empty())
        return refuse("USER_LINKED_TO_ANOTHER_CREDENTIAL");
      Connect(person, player);
    }
    return engine::JsonText({{"result", "LINKED"}});
  }
  Reply UnlinkSocially(const Call& call) {
    std::string player = PlayerOf(m_server, call), person = PersonOf(call);
    if (IsScrubbed(player)) return {};
    if (LinkedPlayer(m_server, person) != player) throw ServiceError(404, "the player isn't linked to this person");
    m_database.Run("DELETE FROM social_links WHERE person = ?", {person});
    return {};
  }
  Reply UnlinkGuest(const Call& call) {
    std::string player = PlayerOf(m_server, call), credential = call.Body<GuestLogin>().credential;
    if (IsScrubbed(player)) return {};
    if (PlayerWith(credential) != player) throw ServiceError(404, "the player has no such credential");
    // The row is emptied and not deleted. Without it, TakeBack could unseal the credential and let
    // its device in again once no other row names this player.
    m_database.Run("UPDATE credentials SET player = '' WHERE secret = ?", {Digest(credential)});
    return {};
  }

  // This holds for tokens issued from now on, until the next such order or a restart; those
  // already out keep their end. With 0 or less, new tokens are refused at once.
  Reply SetTokenLife(const Call& call) {
    m_tokenLife = call.Body<TokenOrder>();
    return {};
  }

 private:
  void Connect(const std::string& person, const std::string& player) {
    m_database.Run("INSERT INTO social_links (person, player) VALUES (?, ?)", {person, player});
    // Friends may have written to him before.
    m_database.Run("UPDATE messages SET player = ? WHERE player = ?", {player, person});
  }
  // All logins went with the player's other data, maybe a moment before the game takes them away.
  bool IsScrubbed(const std::string& player) {
    return m_database.Run("SELECT 1 FROM credentials WHERE player = ?", {player}).empty();
  }
  std::string NewPlayer() {
    std::string player = engine::NewGuid();
    Welcome(m_server, player);
    return player;
  }
  // A device that came with a credential of its own goes on using it and gets an empty text
  // instead. The time is text in milliseconds: 1700000000 seconds become "1700000000000".
  Reply LogIn(const std::string& player, bool needsCredential) {
    return engine::JsonText({{"access_token", IssueAccessToken(m_server, player, m_tokenLife.seconds)},
                             {"refresh_token", NewSecret(player)},
                             {"credential", needsCredential ? NewCredential(player) : ""},
                             {"timestamp", std::to_string(m_server.Time() * 1000)}});
  }
  std::string NewSecret(const std::string& player) { return Keep(UrlBase64(engine::RandomBytes(24)), player); }
  // It says whose it is, under seal: so players stay who they are when the database was damaged and begins anew.
  std::string NewCredential(const std::string& player) {
    return Keep(engine::Base64Encode(engine::Seal(player)), player);
  }
  // Lets a sealed credential in again when the table has no row for the player inside it and none
  // for the secret itself. The second test holds back credentials that were unlinked or forgotten,
  // whose rows remain with an empty player. Once kept, the credential is found by PlayerWith at
  // the next login.
  std::string TakeBack(const std::string& credential) {
    const auto player = engine::Unseal(engine::Base64Decode(credential).value_or(""));
    if (!player ||
        !m_database.Run("SELECT 1 FROM credentials WHERE player = ? OR secret = ?", {*player, Digest(credential)})
             .empty())
      return "";
    Keep(credential, *player);
    return *player;
  }
  std::string Keep(std::string secret, const std::string& player) {
    m_database.Run("INSERT INTO credentials (secret, player) VALUES (?, ?)", {Digest(secret), player});
    return secret;
  }
  std::string PlayerWith(const std::string& secret) {
    auto rows = m_database.Run("SELECT player FROM credentials WHERE secret = ?", {Digest(secret)});
    return rows.empty() ? "" : rows[0].Text(0);
  }
  // The id is only a claim; the token is asked of the network.
  std::string PersonOf(const Call& call) {
    auto login = call.Body<SocialLogin>();
    std::string person = PersonWith(m_server, login.access_token);
    if (person.empty() || person != std::to_string(login.facebook_id))
      throw ServiceError(401, "the social network doesn't know this login");
    return person;
  }

  Server& m_server;
  engine::Database& m_database;
  TokenOrder m_tokenLife;
};

}  // namespace

std::string Digest(const std::string& secret) { return engine::HexText(engine::Sha1(secret)); }

std::string IssueAccessToken(Server& server, const std::string& player, int seconds) {
  const std::int64_t now = server.Time();
  // Clients read the middle part. The last one is a secret of this token alone, by which it is known again.
  std::string token =
      UrlBase64(R"({"alg":"none","typ":"JWT"})") + "." +
      UrlBase64(engine::JsonText({{"iss", "lumora_services"}, {"sub", player}, {"iat", now}, {"exp", now + seconds}})) +
      "." + UrlBase64(engine::RandomBytes(24));
  // Tokens that have run out are cleared whenever a new one is issued, so they don't pile up. One
  // issued at 1000 for 3600 seconds ends at 4600: PlayerOf takes it at 4599 and refuses it at
  // 4600.
  server.GetDatabase().Run("DELETE FROM access_tokens WHERE ends <= ?", {now});
  server.GetDatabase().Run("INSERT INTO access_tokens (token, player, ends) VALUES (?, ?, ?)",
                           {Digest(token), player, now + seconds});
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

// An id without a link comes back unchanged, even that of a person who hasn't signed in yet.
// Messages to him wait under that id until Connect moves them to his player.
std::string FindPlayer(Server& server, const std::string& playerOrPerson) {
  const std::string player = LinkedPlayer(server, playerOrPerson);
  return player.empty() ? playerOrPerson : player;
}

std::string PersonOf(Server& server, const std::string& player) {
  const auto rows = server.GetDatabase().Run("SELECT person FROM social_links WHERE player = ?", {player});
  return rows.empty() ? "" : rows[0].Text(0);
}

// Emptying the rows keeps their digests, by which TakeBack refuses these credentials later. The
// second table remembers the player by a digest alone, and a repeated call changes nothing.
void ForgetLogins(Server& server, const std::string& player) {
  server.GetDatabase().Run("UPDATE credentials SET player = '' WHERE player = ?", {player});
  server.GetDatabase().Run("INSERT OR IGNORE INTO deleted_players (digest) VALUES (?)", {Digest(player)});
}

bool WasDeleted(Server& server, const std::string& player) {
  return !server.GetDatabase().Run("SELECT 1 FROM deleted_players WHERE digest = ?", {Digest(player)}).empty();
}

// The routes share one object, so a token life set under /control holds for logins and renewals
// alike. Its tables are made before the first route is added.
void AddPlayers(Server& server) {
  auto players = std::make_shared<Players>(server);
  server.On("POST", "/auth/login/guest", players, &Players::LogInGuest);
  server.On("POST", "/auth/login/facebook", players, &Players::LogInSocially);
  server.On("POST", "/auth/refresh", players, &Players::Renew);
  server.On("POST", "/auth/link/facebook", players, &Players::Link);
  server.On("POST", "/auth/unlink/facebook", players, &Players::UnlinkSocially);
  server.On("POST", "/auth/unlink/guest", players, &Players::UnlinkGuest);
  server.On("POST", "/control/tokens", players, &Players::SetTokenLife, Server::Access::Control);
}

}  // namespace services
