// Who invited whom, and whose guests have played long enough. Every player has a code; whoever comes with it belongs to
// him for good, but nobody to himself.
#include <fmt/format.h>

#include "services/Endpoints.h"
#include "services/Players.h"
#include "services/WebPage.h"

namespace services {

namespace {

struct Install {
  std::string code;
  JSON_RECORD(Install, code)
};

// Keeps two tables: referral_codes says which code belongs to which player, and referrals has one
// row for each invited player with his referrer and whether he is done. The player is the primary
// key of both, and the INSERT OR IGNORE statements below rely on that to make repeated calls
// harmless.
class ReferralBook {
 public:
  explicit ReferralBook(Server& server) : m_server(server), m_database(server.GetDatabase()) {
    m_database.Run("CREATE TABLE IF NOT EXISTS referral_codes (player TEXT PRIMARY KEY, code TEXT UNIQUE)");
    m_database.Run(
        "CREATE TABLE IF NOT EXISTS referrals (player TEXT PRIMARY KEY, referrer TEXT, is_complete INTEGER)");
  }

  Reply GiveLink(const Call& call) {
    // The code is derived from the player and not drawn, so asking again gives the same link while
    // the row stays as it is. The answer carries the derived code without reading it back.
    const std::string player = PlayerOf(m_server, call), code = Digest(player).substr(0, 8);
    m_database.Run("INSERT OR IGNORE INTO referral_codes (player, code) VALUES (?, ?)", {player, code});
    return engine::JsonText({{"link", m_server.Url("/referral/join/" + code)}, {"code", code}});
  }
  // The link leads a browser here. Only a code that somebody has gets onto the page.
  Reply ShowInvitation(const Call& call) {
    const BrowserTexts texts(m_database, call);
    const auto rows = m_database.Run("SELECT code FROM referral_codes WHERE code = ?", {call.Field("code")});
    if (rows.empty()) {
      Reply reply = MakeWebPage(texts.Translate("This invitation has gone astray."), "", texts.GetLanguage());
      reply.status = 404;
      return reply;
    }
    // The translation goes in as an argument and not as part of the format, so braces in it would
    // be printed as they are.
    return MakeWebPage(
        texts.Translate("referral_request_message"),
        fmt::format("<p><img src=\"/lumora/images/surprise-box.png\" alt=\"\" width=\"256\"></p><p>{}</p>"
                    "<code>./play --invited-by {}</code>",
                    texts.Translate("Start Lumora for the first time with this command:"), rows[0].Text(0)),
        texts.GetLanguage());
  }
  Reply Count(const Call& call) {
    // A count gives one row even when nobody matches, so rows[0] is there and the answer is 0.
    auto rows =
        m_database.Run("SELECT count(*) FROM referrals WHERE referrer = ? AND is_complete", {PlayerOf(m_server, call)});
    return engine::JsonText({{"completions", rows[0].Int(0)}});
  }
  Reply TakeCode(const Call& call) {
    const std::string player = PlayerOf(m_server, call);
    auto rows = m_database.Run("SELECT player FROM referral_codes WHERE code = ?", {call.Field("code")});
    if (rows.empty()) throw ServiceError(404, "nobody has this code", 404);
    if (rows[0].Text(0) == player) throw ServiceError(409, "this is the player's own code", 409);
    // The first referrer stays: a player who took the code of A and then sends that of B still
    // belongs to A, and gets the same empty answer. A row that is already complete isn't set back
    // to 0 either.
    m_database.Run("INSERT OR IGNORE INTO referrals (player, referrer, is_complete) VALUES (?, ?, 0)",
                   {player, rows[0].Text(0)});
    return {};
  }
  // Once more changes nothing: the first answer may have been lost.
  Reply Complete(const Call& call) {
    const std::string player = PlayerOf(m_server, call);
    // An UPDATE that finds no row would succeed without a word, so the missing invitation has to
    // be noticed first.
    if (m_database.Run("SELECT 1 FROM referrals WHERE player = ?", {player}).empty())
      throw ServiceError(404, "nobody has invited this player", 404);
    m_database.Run("UPDATE referrals SET is_complete = 1 WHERE player = ?", {player});
    return {};
  }

  // What the store tells a new install: the link that led to it.
  Reply TellInstall(const Call&) {
    return engine::JsonText(m_install.code.empty() ? engine::JsonValue::object()
                                                   : engine::JsonValue{{"clickLabel", m_install.code}});
  }
  Reply SetInstall(const Call& call) {
    m_install = call.Body<Install>();
    return {};
  }

 private:
  Server& m_server;
  engine::Database& m_database;
  // Held in memory only and one for all callers, so it is empty after a restart until SetInstall
  // fills it.
  Install m_install;
};

}  // namespace

void AddReferrals(Server& server) {
  // All routes get the same book, since what /control/install sets must be what
  // /referral/api/install tells. Only the invitation page and the install route are open; the
  // latter two methods don't ask for a player.
  auto book = std::make_shared<ReferralBook>(server);
  server.On("GET", "/referral/join/{code}", book, &ReferralBook::ShowInvitation, Server::Access::Open);
  server.On("GET", "/referral/api/referrer/link", book, &ReferralBook::GiveLink);
  server.On("GET", "/referral/api/referrer/completions", book, &ReferralBook::Count);
  server.On("POST", "/referral/api/referee/code/{code}", book, &ReferralBook::TakeCode);
  server.On("POST", "/referral/api/referee/completion", book, &ReferralBook::Complete);
  server.On("GET", "/referral/api/install", book, &ReferralBook::TellInstall, Server::Access::Open);
  server.On("POST", "/control/install", book, &ReferralBook::SetInstall, Server::Access::Control);
}

}  // namespace services
