#include "services/ReferenceTables.h"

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

JsonValue& FindOrAdd(JsonValue& entities, const std::string& reference) {
  for (auto& entity : entities)
    if (entity["document"]["reference"] == reference) return entity;
  return entities.emplace_back(JsonValue{{"document", {{"reference", reference}}}, {"alt_values", JsonValue::array()}});
}

}  // namespace

ReferenceTables::ReferenceTables(engine::Database& database, TestGroups testGroups)
    : m_tables(engine::ParseJsonValue(engine::ReadResource("ReferenceData", {".json"}).value_or("{}"))),
      m_testGroups(std::move(testGroups)) {
  MakeTable(database);
  for (auto& row : database.Run("SELECT depot, reference, fields FROM refdata_changes ORDER BY rowid")) {
    auto& entities = m_tables[row.Text(0)]["entities"];
    FindOrAdd(entities, row.Text(1))["document"].update(engine::ParseJsonValue(row.Text(2)));
  }
}

JsonValue ReferenceTables::Select(const std::vector<std::string>& tables) const {
  JsonValue document = JsonValue::object();
  for (auto& name : tables) {
    TypeOf(name);  // refuses a name that no table has
    auto found = m_tables.find(name);
    document[name] = found == m_tables.end() ? JsonValue{{"entities", JsonValue::array()}} : *found;
    for (auto& entity : document[name]["entities"]) PutTestValues(entity);
  }
  return document;
}

void ReferenceTables::PutTestValues(JsonValue& entity) const {
  for (auto& altValue : std::exchange(entity["alt_values"], JsonValue::array())) {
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
  database.Run("DELETE FROM refdata_changes WHERE depot = ? AND reference = ?", {table, reference});
  if (fields.is_null()) return;
  database.Run("INSERT INTO refdata_changes VALUES (?, ?, ?)", {table, reference, engine::JsonText(all)});
}

}  // namespace services
