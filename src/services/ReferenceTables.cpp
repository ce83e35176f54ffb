/*
 * Puts the reference tables together in three layers: the shipped JSON file, the changes kept in
 * refdata_changes, and the values of the caller's test groups. The file is parsed once and shared,
 * while the changes are read anew by each constructor, so an object is a snapshot of the moment it
 * was made. Select lays the layers over a copy of the shipped tables. Change only writes to the
 * database, so objects that already exist don't see it.
 */
#include "services/ReferenceTables.h"

#include <mutex>

#include "engine/platform/Files.h"
#include "refdata/records/RecordType.h"
#include "services/Call.h"

namespace services {

using engine::JsonValue;

namespace {

void MakeTable(engine::Database& database) {
  database.Run(
      "CREATE TABLE IF NOT EXISTS refdata_changes (depot TEXT, reference TEXT, fields TEXT, "
      "PRIMARY KEY (depot, reference))");
}

const RecordType& TypeOf(const std::string& table) {
#define TYPE_(name, Record, ...) {#name, &RecordTypeOf<Record>()},
  static const std::map<std::string_view, const RecordType*> types = {REFDATA_TABLES(TYPE_, TYPE_)};
  const auto found = types.find(table);
  if (found == types.end()) throw ServiceError(400, "there is no table \"" + table + "\"");
  return *found->second;
}

// The reference that is returned points into the array, so it holds only until the next entity is
// added.
JsonValue& FindOrAdd(JsonValue& entities, const std::string& reference) {
  for (auto& entity : entities)
    if (entity["document"]["reference"] == reference) return entity;
  return entities.emplace_back(JsonValue{{"document", {{"reference", reference}}}, {"alt_values", JsonValue::array()}});
}

// They are large, and each of the server's threads would need the memory for them, so that they are read once.
std::shared_ptr<const JsonValue> ReadShipped() {
  static std::mutex s_mutex;
  static std::pair<std::filesystem::path, std::filesystem::file_time_type> s_file;
  static std::shared_ptr<const JsonValue> s_tables;
  std::lock_guard lock(s_mutex);
  const auto path = engine::FindResource("ReferenceData", {".json"}).value_or("");
  std::error_code error;
  // With the error code a missing file doesn't throw here; it is then read as "{}", which is no
  // tables at all.
  const std::pair file(path, std::filesystem::last_write_time(path, error));
  // A new path or write time makes the file be read again. Whoever still holds the old tables
  // keeps them through his shared_ptr.
  if (!s_tables || file != s_file) {
    s_tables = std::make_shared<JsonValue>(engine::ParseJsonValue(engine::ReadFile(path).value_or("{}")));
    s_file = file;
  }
  return s_tables;
}

}  // namespace

ReferenceTables::ReferenceTables(engine::Database& database, TestGroups testGroups)
    : m_shipped(ReadShipped()), m_testGroups(std::move(testGroups)) {
  MakeTable(database);
  // Change deletes and inserts anew, so a record that was changed again moves to the end of this
  // order.
  for (auto& row : database.Run("SELECT depot, reference, fields FROM refdata_changes ORDER BY rowid"))
    m_changes.push_back({row.Text(0), row.Text(1), engine::ParseJsonValue(row.Text(2))});
}

JsonValue ReferenceTables::Select(const std::vector<std::string>& tables) const {
  JsonValue document = JsonValue::object();
  for (auto& name : tables) {
    TypeOf(name);  // refuses a name that no table has
    const auto found = m_shipped->find(name);
    JsonValue& table = document[name];
    // This has to be a copy, because the steps below write into it and the shipped tables are
    // shared between threads.
    table = found == m_shipped->end() ? JsonValue{{"entities", JsonValue::array()}} : *found;
    for (auto& change : m_changes)
      if (change.table == name) FindOrAdd(table["entities"], change.reference)["document"].update(change.fields);
    // This comes after the changes, so the value of a test group wins over a changed field.
    for (auto& entity : table["entities"]) PutTestValues(entity);
  }
  return document;
}

void ReferenceTables::PutTestValues(JsonValue& entity) const {
  // The exchange leaves an empty list behind, so the answer doesn't show which other values there
  // were.
  for (auto& altValue : std::exchange(entity["alt_values"], JsonValue::array())) {
    // With the groups {"bonus": "b"}, "bonus:b" matches and "bonus:a" doesn't. Text without a
    // colon never matches.
    const std::string group = altValue["args"];  // "test:group"
    auto mine = m_testGroups.find(group.substr(0, group.find(':')));
    if (altValue["trigger"] == "InAbTestGroup" && mine != m_testGroups.end() &&
        group == mine->first + ":" + mine->second)
      entity["document"][altValue["attribute"].get<std::string>()] = altValue["value"];
  }
}

void ReferenceTables::Change(engine::Database& database, const std::string& table, const std::string& reference,
                             const JsonValue& fields) {
  const RecordType& type = TypeOf(table);
  MakeTable(database);
  // New fields are laid over those of earlier changes: {"a": 1} and then {"a": 2, "b": 3} are kept
  // as a = 2, b = 3.
  JsonValue all = {{"reference", reference}};
  for (auto& row :
       database.Run("SELECT fields FROM refdata_changes WHERE depot = ? AND reference = ?", {table, reference}))
    all = engine::ParseJsonValue(row.Text(0));
  if (!fields.is_null()) {
    if (!fields.is_object()) throw ServiceError(400, "\"fields\" is no object");
    all.update(fields);
    engine::JsonIn record(engine::JsonText(all), engine::JsonIn::Strict);
    type.read(record);  // refuses a misspelt field
  }
  // The old row goes only after the checks above, so a refused change leaves it as it was. For
  // null this is the whole work.
  database.Run("DELETE FROM refdata_changes WHERE depot = ? AND reference = ?", {table, reference});
  if (fields.is_null()) return;
  database.Run("INSERT INTO refdata_changes (depot, reference, fields) VALUES (?, ?, ?)",
               {table, reference, engine::JsonText(all)});
}

}  // namespace services
