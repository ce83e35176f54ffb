// The tables as one player gets them: those that ship with the game, with what was changed here since, and with the
// values of the player's test groups in place.
#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/JsonValue.h"
#include "engine/platform/Database.h"

namespace services {

class ReferenceTables {
 public:
  using TestGroups = std::map<std::string, std::string>;  // by the name of the test
  explicit ReferenceTables(engine::Database& database, TestGroups testGroups = {});

  // Every table that is asked for, empty ones too, so that no answer is empty.
  engine::JsonValue Select(const std::vector<std::string>& tables) const;

  // Changes fields of a record, or adds one; null gives the shipped one back.
  static void Change(engine::Database& database, const std::string& table, const std::string& reference,
                     const engine::JsonValue& fields);

 private:
  void PutTestValues(engine::JsonValue& entity) const;

  struct Changed {
    std::string table, reference;
    engine::JsonValue fields;
  };
  std::shared_ptr<const engine::JsonValue> m_shipped;
  std::vector<Changed> m_changes;  // in the order in which they were made
  TestGroups m_testGroups;
};

}  // namespace services
