// What every player owns. One run of the game at a time may change it: the one that got the latest token, and no
// earlier one, so that a batch which was held up somewhere can't undo newer ones.
//
// A run has its number from its first question on and never gets another: questions are held up as well. One that was
// overtaken stays so, and the game has to start anew to hold the inventory again. What one run has sent is taken in
// that order: a batch that it gave up and sent anew comes too late.
#include <fmt/format.h>

#include "engine/base/Guid.h"
#include "engine/base/OrderedMap.h"
#include "services/Endpoints.h"
#include "services/Players.h"
#include "services/Signature.h"

namespace services {

namespace {

using engine::JsonValue;

struct Batch {
  engine::OrderedMap<std::string, JsonValue> updates;
  std::string token;
  std::vector<std::string> deletes;
  std::vector<std::string> revision_ids;
  JSON_RECORD(Batch, updates, token, deletes, revision_ids)
};

class Inventories {
 public:
  explicit Inventories(Server& server) : m_server(server), m_database(server.GetDatabase()) {
    m_database.Run("CREATE TABLE IF NOT EXISTS inventories (player TEXT PRIMARY KEY, token TEXT, changed_by INTEGER)");
    m_database.Run(
        "CREATE TABLE IF NOT EXISTS items (player TEXT, reference TEXT, traits TEXT,"
        " PRIMARY KEY (player, reference))");
    m_database.Run(
        "CREATE TABLE IF NOT EXISTS revisions (player TEXT, id TEXT, revision TEXT,"
        " PRIMARY KEY (player, id))");
    m_database.Run(
        "CREATE TABLE IF NOT EXISTS runs (player TEXT, caller TEXT, number INTEGER,"
        " PRIMARY KEY (player, caller))");
    if (m_database.Run("SELECT 1 FROM pragma_table_info('runs') WHERE name = 'latest'").empty())
      m_database.Run("ALTER TABLE runs ADD latest INTEGER NOT NULL DEFAULT 0");
  }

  Reply ReadToken(const Call& call) {
    std::string player = PlayerOf(m_server, call);
    m_database.Run(
        "INSERT INTO runs (player, caller, number, latest)"
        " SELECT ?1, ?2, 1 + ifnull(max(number), 0), ?3 FROM runs WHERE player = ?1"
        " ON CONFLICT DO UPDATE SET latest = max(latest, excluded.latest)",
        {player, CallerOf(call), SentAt(call)});
    return engine::JsonText({{"token", Token(player)}});
  }

  Reply CreateToken(const Call& call) {
    std::string player = PlayerOf(m_server, call), token = engine::NewGuid();
    std::int64_t run = RunOf(player, call);
    if (run < ChangedBy(player)) return Refusal("a later run of the game holds this inventory");
    m_database.Run("INSERT OR REPLACE INTO inventories (player, token, changed_by) VALUES (?, ?, ?)",
                   {player, token, run});
    return engine::JsonText({{"token", token}});
  }

  Reply Read(const Call& call) {
    std::string player = PlayerOf(m_server, call);
    JsonValue items = JsonValue::array();
    for (auto& row : m_database.Run("SELECT reference, traits FROM items WHERE player = ? ORDER BY rowid", {player})) {
      JsonValue item = {{"reference", row.Text(0)}};
      item.update(engine::ParseJsonValue(row.Text(1)));
      items.push_back(std::move(item));
    }
    return engine::JsonText({{"token", Token(player)}, {"items", std::move(items)}});
  }

  Reply Change(const Call& call) {
    std::string player = PlayerOf(m_server, call);
    auto batch = call.Body<Batch>();
    // First, since nobody has asked for the token of a player who was deleted on another device.
    if (batch.token.empty() || batch.token != Token(player)) return Refusal("another device holds this inventory");
    std::int64_t run = RunOf(player, call);
    if (run < ChangedBy(player)) return Refusal("a later run of the game holds this inventory");
    for (auto& reference : batch.deletes)
      m_database.Run("DELETE FROM items WHERE player = ? AND reference = ?", {player, reference});
    for (auto& [reference, update] : batch.updates) Update(player, reference, update);
    for (auto& id : batch.revision_ids)
      m_database.Run("DELETE FROM revisions WHERE player = ? AND id = ?", {player, id});
    m_database.Run("UPDATE inventories SET changed_by = ? WHERE player = ?", {run, player});
    return {};
  }

  Reply ReadRevisions(const Call& call) {
    std::string player = PlayerOf(m_server, call);
    JsonValue revisions = JsonValue::array();
    for (auto& row : m_database.Run("SELECT revision FROM revisions WHERE player = ? ORDER BY rowid", {player}))
      revisions.push_back(engine::ParseJsonValue(row.Text(0)));
    return engine::JsonText({{"token", Token(player)}, {"revisions", std::move(revisions)}});
  }

  // What the people behind the service give to a player, or take.
  Reply Revise(const Call& call) {
    auto revision = call.Body();
    std::string id = engine::NewGuid();
    JsonValue stored = {{"id", id}};
    for (auto name : {"item_reference", "value", "reason"}) {
      if (!revision.contains(name)) throw ServiceError(400, fmt::format("the field \"{}\" is missing", name));
      stored[name] = revision[name];
    }
    m_database.Run("INSERT INTO revisions (player, id, revision) VALUES (?, ?, ?)",
                   {revision.value("player", ""), id, engine::JsonText(stored)});
    return engine::JsonText({{"id", id}});
  }

 private:
  std::string Token(const std::string& player) {
    auto rows = m_database.Run("SELECT token FROM inventories WHERE player = ?", {player});
    return rows.empty() ? "" : rows[0].Text(0);
  }
  std::int64_t ChangedBy(const std::string& player) {
    auto rows = m_database.Run("SELECT changed_by FROM inventories WHERE player = ?", {player});
    return rows.empty() ? 0 : rows[0].Int(0);
  }
  std::int64_t RunOf(const std::string& player, const Call& call) {
    auto rows = m_database.Run(
        "UPDATE runs SET latest = ?3 WHERE player = ?1 AND caller = ?2 AND latest <= ?3 RETURNING number",
        {player, CallerOf(call), SentAt(call)});
    if (rows.empty()) throw ServiceError(409, "this comes before the question for the token, or after a later call");
    return rows[0].Int(0);
  }

  // Traits that the update doesn't name stay as they are.
  void Update(const std::string& player, const std::string& reference, const JsonValue& update) {
    if (!update.is_object() || !update.contains("quantity") || !update["quantity"].is_number_integer())
      throw ServiceError(400, fmt::format("the update of \"{}\" has no quantity", reference));
    auto rows = m_database.Run("SELECT traits FROM items WHERE player = ? AND reference = ?", {player, reference});
    JsonValue traits = rows.empty() ? JsonValue::object() : engine::ParseJsonValue(rows[0].Text(0));
    traits.update(update);
    m_database.Run(
        "INSERT INTO items (player, reference, traits) VALUES (?, ?, ?)"
        " ON CONFLICT DO UPDATE SET traits = excluded.traits",
        {player, reference, engine::JsonText(traits)});
  }

  Reply Refusal(const std::string& why) {
    Reply reply(engine::JsonText({{"timestamp", m_server.Time() * 1000}, {"status", "403"}, {"message", why}}));
    reply.status = 403;
    return reply;
  }

  Server& m_server;
  engine::Database& m_database;
};

}  // namespace

void AddInventory(Server& server) {
  auto inventories = std::make_shared<Inventories>(server);
  server.On("GET", "/inventory/token", inventories, &Inventories::ReadToken);
  server.On("POST", "/inventory/token", inventories, &Inventories::CreateToken);
  server.On("GET", "/inventory", inventories, &Inventories::Read);
  server.On("POST", "/inventory", inventories, &Inventories::Change);
  server.On("GET", "/revisions", inventories, &Inventories::ReadRevisions);
  server.On("POST", "/control/revision", inventories, &Inventories::Revise, Server::Access::Control);
}

}  // namespace services
