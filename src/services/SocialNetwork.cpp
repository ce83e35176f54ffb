// The social network's side: who its people are, and what the dialogs of its SDK answer. Everybody here is a friend of
// everybody else. A device that logs in for the first time gets a person of its own.
#include "services/SocialNetwork.h"

#include <fmt/format.h>

#include "engine/platform/Crypto.h"
#include "engine/platform/Files.h"
#include "services/Endpoints.h"
#include "services/Players.h"
#include "services/Regulars.h"

namespace services {

namespace {

using engine::JsonValue;

struct Name {
  const char *first, *last, *portrait;
};
// Add takes these in turn and begins again after the eleventh. The portrait is the name of a
// picture under remote/images, without its ending.
constexpr Name kNames[] = {{"Fern", "Fox", "fox"},         {"Olly", "Owl", "owl"},       {"Pia", "Panda", "panda"},
                           {"Ravi", "Rabbit", "rabbit"},   {"Lea", "Lion", "lion"},      {"Ben", "Bear", "bear"},
                           {"Kim", "Koala", "koala"},      {"Tom", "Tiger", "tiger"},    {"Ida", "Penguin", "penguin"},
                           {"Nino", "Raccoon", "raccoon"}, {"Mia", "Unicorn", "unicorn"}};
// People are numbered upwards from here. In a new database the first four get the ids ending in
// 500 to 503, and the first device to log in gets 504, Lea Lion.
constexpr std::int64_t kFirstId = 100'200'300'400'500;
constexpr int kPeopleAtFirst = 4;

struct Login {
  std::string device;
  std::vector<std::string> permissions;
  JSON_RECORD(Login, device, permissions)
};
// How the login dialog is answered from now on. A person is named by id; none is the device's own.
struct DialogAnswer {
  bool cancel = false;
  std::string person;
  JSON_RECORD(DialogAnswer, cancel, person)
};

// Expects the columns id, first and last in this order, as both queries that use it select them.
// The id leaves as text, like the "user_id" of a login.
JsonValue Describe(const engine::Database::Row& row) {
  return {
      {"id", std::to_string(row.Int(0))}, {"first_name", row.Text(1)}, {"last_name", row.Text(2)}, {"installed", true}};
}

class People {
 public:
  // The tables outlast the process, so the four people are added to a new database only and not
  // again at each start.
  explicit People(Server& server) : m_database(server.GetDatabase()) {
    m_database.Run("CREATE TABLE IF NOT EXISTS people (id INTEGER PRIMARY KEY, first TEXT, last TEXT, portrait TEXT)");
    m_database.Run("CREATE TABLE IF NOT EXISTS people_devices (device TEXT PRIMARY KEY, person INTEGER)");
    m_database.Run("CREATE TABLE IF NOT EXISTS people_tokens (token TEXT PRIMARY KEY, person INTEGER)");
    while (Count() < kPeopleAtFirst) Add();
  }

  // Turns a device into a person and hands out a new token for that person; earlier tokens stay
  // valid.
  Reply LogIn(const Call& call) {
    auto login = call.Body<Login>();
    // This comes before PersonOf, so a cancelled login neither makes a person for a new device nor
    // leaves a token.
    if (m_answer.cancel) return engine::JsonText({{"cancelled", true}});
    std::string person = m_answer.person.empty() ? PersonOf(login.device) : m_answer.person;
    std::string token = engine::HexText(engine::RandomBytes(24));
    // Only the digest is stored, and the token itself goes out once, in this reply. Whoever looks
    // a token up has to put it through Digest first, as Caller and PersonWith do.
    m_database.Run("INSERT INTO people_tokens (token, person) VALUES (?, ?)", {Digest(token), person});
    return engine::JsonText({{"access_token", token}, {"user_id", person}});
  }

  // Replaces the whole answer: a field that the body leaves out isn't carried over from the one
  // before.
  Reply AnswerDialogs(const Call& call) {
    m_answer = call.Body<DialogAnswer>();
    return {};
  }

  Reply ReadSelf(const Call& call) {
    auto caller = Caller(call);
    if (caller.empty()) return Refusal();
    // Starts from the record that others see of this person as well, and adds what only the
    // person's own profile shows.
    JsonValue self = Find(caller);
    self["name"] = fmt::format("{} {}", self["first_name"].get<std::string>(), self["last_name"].get<std::string>());
    self["email"] = fmt::format("{}@example.com", self["id"].get<std::string>());
    self["locale"] = "en_US";
    self["timezone"] = 0;
    self["age_range"] = {{"min", 21}};
    // The profile carries ten friends at most; ReadFriends gives them all.
    self["friends"] = {{"data", Friends(caller, 10)}};
    return engine::JsonText(self);
  }
  Reply ReadFriends(const Call& call) {
    auto caller = Caller(call);
    return caller.empty() ? Refusal() : engine::JsonText({{"data", Friends(caller)}});
  }
  Reply ReadPerson(const Call& call) {
    if (Caller(call).empty()) return Refusal();
    // The id may be that of a regular or of a row in "people"; null means neither knows it.
    auto person = Find(call.Field("id"));
    return person.is_null() ? Refusal("there is nobody with this id") : engine::JsonText(person);
  }
  Reply ReadPicture(const Call& call) {
    if (Caller(call).empty()) return Refusal();
    const std::string portrait = PortraitOf(call.Field("id"));
    // An unknown id has no portrait, and a portrait may have no file; both leave the optional
    // empty and end in the same refusal.
    auto picture = portrait.empty() ? std::nullopt : engine::ReadResource("remote/images/" + portrait, {".png"});
    if (!picture) return Refusal("there is no such picture");
    Reply reply(*std::move(picture));
    reply.type = "image/png";
    return reply;
  }

 private:
  std::int64_t Count() { return m_database.Run("SELECT count(*) FROM people")[0].Int(0); }
  std::string Add() {
    // The count serves as the next number, which holds only while no row of "people" is ever
    // deleted. With a gap, the next id would be one that is taken, and the primary key would
    // refuse it.
    std::int64_t number = Count();
    auto& name = kNames[std::size_t(number) % std::size(kNames)];
    m_database.Run("INSERT INTO people (id, first, last, portrait) VALUES (?, ?, ?, ?)",
                   {kFirstId + number, name.first, name.last, name.portrait});
    return std::to_string(kFirstId + number);
  }
  std::string PersonOf(const std::string& device) {
    auto rows = m_database.Run("SELECT person FROM people_devices WHERE device = ?", {device});
    if (!rows.empty()) return std::to_string(rows[0].Int(0));
    // The person has to exist first, for the device's row to hold the new id. From then on the
    // device finds that row and gets the same person at each login.
    std::string person = Add();
    m_database.Run("INSERT INTO people_devices (device, person) VALUES (?, ?)", {device, person});
    return person;
  }

  // The id of whoever the "access_token" belongs to, or an empty string if the field is missing or
  // the token unknown. The graph's routes are open to the server, so each of their handlers has to
  // ask this first.
  std::string Caller(const Call& call) {
    auto token = call.fields.find("access_token");
    if (token == call.fields.end()) return "";
    auto rows = m_database.Run("SELECT person FROM people_tokens WHERE token = ?", {Digest(token->second)});
    return rows.empty() ? "" : std::to_string(rows[0].Int(0));
  }
  std::string PortraitOf(const std::string& id) {
    // Regulars come before the table, in the same order as in FindPerson, so that name and picture
    // belong to the same one.
    if (auto* who = FindRegular(id)) return who->portrait;
    auto rows = m_database.Run("SELECT portrait FROM people WHERE id = ?", {id});
    return rows.empty() ? "" : rows[0].Text(0);
  }
  JsonValue Find(const std::string& id) { return FindPerson(m_database, id); }
  JsonValue Friends(const std::string& person, int most = -1) {  // -1: all
    JsonValue friends = JsonValue::array();
    // SQLite takes a negative LIMIT as no limit. Only rows of "people" are read here, so a regular
    // whom FindRegular knows can be looked up by id without being listed as a friend.
    for (auto& row : m_database.Run("SELECT id, first, last FROM people WHERE id != ? LIMIT ?", {person, most}))
      friends.push_back(Describe(row));
    return friends;
  }
  // Builds the reply instead of throwing a ServiceError, so that the reason sits in
  // "error.message" of a JSON body.
  static Reply Refusal(const char* why = "the access token is missing or unknown") {
    Reply reply(engine::JsonText({{"error", {{"message", why}}}}));
    reply.status = 400;
    return reply;
  }

  engine::Database& m_database;
  // One answer for all devices, kept in memory only: after a restart each device is its own person
  // again.
  DialogAnswer m_answer;
};

}  // namespace

// Reads the table that the constructor of People creates, so AddSocialNetwork has to run before
// the first call.
std::string PersonWith(Server& server, const std::string& socialToken) {
  auto rows = server.GetDatabase().Run("SELECT person FROM people_tokens WHERE token = ?", {Digest(socialToken)});
  return rows.empty() ? "" : std::to_string(rows[0].Int(0));
}

JsonValue FindPerson(engine::Database& database, const std::string& id) {
  // A regular needs no row in "people". The fields must stay the same as in Describe, since
  // callers can't tell which of the two answered.
  if (auto* who = FindRegular(id))
    return {{"id", id}, {"first_name", who->first}, {"last_name", who->last}, {"installed", true}};
  const auto rows = database.Run("SELECT id, first, last FROM people WHERE id = ?", {id});
  return rows.empty() ? JsonValue() : Describe(rows[0]);
}

void AddSocialNetwork(Server& server) {
  // All six routes share this one object; that is how an answer set through /control/social
  // reaches the next /social/login.
  auto people = std::make_shared<People>(server);
  server.On("POST", "/social/login", people, &People::LogIn, Server::Access::Open);
  server.On("GET", "/social/graph/me", people, &People::ReadSelf, Server::Access::Open);
  server.On("GET", "/social/graph/me/friends", people, &People::ReadFriends, Server::Access::Open);
  server.On("GET", "/social/graph/{id}", people, &People::ReadPerson, Server::Access::Open);
  server.On("GET", "/social/graph/{id}/picture", people, &People::ReadPicture, Server::Access::Open);
  server.On("POST", "/control/social", people, &People::AnswerDialogs, Server::Access::Control);

  // Events are acknowledged and dropped; nothing of them is stored.
  auto accept = [](const Call&) -> Reply { return {}; };
  server.On("POST", "/social/events", accept, Server::Access::Open);
  // Says that the request went to everybody it names, though none is delivered or kept. Without
  // "to" the list is empty.
  server.On(
      "POST", "/social/apprequests",
      [](const Call& call) -> Reply {
        return engine::JsonText({{"to", call.Body().value("to", JsonValue::array())}});
      },
      Server::Access::Open);
}

}  // namespace services
