/*
 * Answers three POST routes over the reference tables: one compares checksums, one hands out the
 * tables, and one changes a record. The first two build a new ReferenceTables for each call from
 * the database and the caller's test groups, so a change made through /control/tables shows in the
 * next answer. The checksum is worked out from the same Select that fills /refdata, which is what
 * makes the two comparable.
 */
#include "engine/platform/Crypto.h"
#include "services/Endpoints.h"
#include "services/ReferenceTables.h"

namespace services {

namespace {

struct DepotSet {
  std::string depot_set_id;
  std::string checksum;
  std::vector<std::string> depots;
  JSON_RECORD(DepotSet, depot_set_id, checksum, depots)
};
struct ChecksumQuery {
  std::vector<DepotSet> depot_sets;
  ReferenceTables::TestGroups alt_value_criteria;
  JSON_RECORD(ChecksumQuery, depot_sets, alt_value_criteria)
};
struct DataQuery {
  std::vector<std::string> depots;
  ReferenceTables::TestGroups alt_value_drivers;
  JSON_RECORD(DataQuery, depots, alt_value_drivers)
};
struct ChangeOrder {
  std::string table;
  std::string reference;
  engine::JsonValue fields;
  JSON_RECORD(ChangeOrder, table, reference, fields)
};

}  // namespace

void AddReferenceData(Server& server) {
  server.On("POST", "/refdata/compare_checksums", [&](const Call& call) -> Reply {
    auto query = call.Body<ChecksumQuery>();
    ReferenceTables tables(server.GetDatabase(), query.alt_value_criteria);
    engine::JsonValue statuses = engine::JsonValue::array();
    for (auto& set : query.depot_sets) {
      // The sum is taken over the JSON text of the whole set, as /refdata would send it for the
      // same depots and test groups. Another way of writing that text would change the checksums.
      std::string checksum = engine::HexText(engine::Sha1(engine::JsonText(tables.Select(set.depots))));
      statuses.push_back(
          {{"depot_set_id", set.depot_set_id}, {"checksum", checksum}, {"needs_update", checksum != set.checksum}});
    }
    return engine::JsonText({{"depot_set_statuses", statuses}});
  });
  server.On("POST", "/refdata", [&](const Call& call) -> Reply {
    auto query = call.Body<DataQuery>();
    return engine::JsonText(ReferenceTables(server.GetDatabase(), query.alt_value_drivers).Select(query.depots));
  });
  server.On(
      "POST", "/control/tables",
      [&](const Call& call) -> Reply {
        auto order = call.Body<ChangeOrder>();
        ReferenceTables::Change(server.GetDatabase(), order.table, order.reference, order.fields);
        return {};
      },
      Server::Access::Control);
}

}  // namespace services
