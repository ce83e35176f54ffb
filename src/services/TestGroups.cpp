/*
 * Puts a player or club into at most one group of each test that is enabled, made for its type and
 * passed by all filters, and answers with the list. The route builds an Entity from the path's id
 * and the body's criteria, then takes the tests in the order of the table, with Passes before
 * Join. Join adds to the groups that the filters of later tests read, so that order matters.
 * Nothing is stored: groups are drawn from hashes and come out the same until the tests change.
 */
#include "engine/base/DateTime.h"
#include "engine/platform/Crypto.h"
#include "refdata/records/TornelRecords.h"
#include "refdata/records/Version.h"
#include "services/Endpoints.h"
#include "services/ReferenceTables.h"

namespace services {

namespace {

struct RollQuery {
  std::map<std::string, std::string> filter_criteria;
  JSON_RECORD(RollQuery, filter_criteria)
};

// A number that is always the same for the same text, and as good as drawn otherwise.
unsigned Roll(const std::string& text, unsigned end) {
  unsigned number = 0;
  // The first four bytes, highest first: 0, 0, 1, 2 make 258, and with an end of 10 the result is
  // 8. The end must not be 0.
  for (unsigned char byte : engine::Sha1(text).substr(0, 4)) number = number << 8 | byte;
  return number % end;
}

// One player or club, on the way through the tests.
class Entity {
 public:
  Entity(std::string id, std::map<std::string, std::string> criteria)
      : m_id(std::move(id)), m_criteria(std::move(criteria)) {}

  bool Passes(const ABFilterConfig& filter) const {
    const std::string curry = filter.curry.value_or("");
    auto date = engine::DateTime::Parse(curry);
    // A missing time of creation reads as 0, which is 1970, so such an entity counts as an old
    // one.
    int createdAt = std::atoi(Criterion("created_at_seconds").c_str());
    switch (filter.function) {
      case ABFilterFunctions::NewUserAfterDate:
        return date && createdAt >= date->ToUnix();
      case ABFilterFunctions::UserPredates:
        return date && createdAt < date->ToUnix();
      case ABFilterFunctions::AppVersionGE: {
        auto mine = Version::Parse(Criterion("app_version")), least = Version::Parse(curry);
        // A version that is missing or can't be read fails the filter, on either side.
        return mine && least && *mine >= *least;
      }
      case ABFilterFunctions::InShard:  // one of ten, from 0
        // The id alone is hashed, so an entity is in the same shard for every test.
        return curry == std::to_string(Roll(m_id, 10));
      case ABFilterFunctions::InAbTestGroup:  // "test:group", of a test that stands before this one
        return std::ranges::any_of(m_groups, [&](auto& group) {
          return curry == std::string(group["testName"]) + ":" + std::string(group["groupName"]);
        });
    }
    return false;
  }

  void Join(const RDTornelTest& test) {
    unsigned total = 0;
    for (auto& group : test.abGroups) total += std::max(group.weight, 0);
    // Without any weight there is no group to draw, and Roll would divide by zero.
    if (total == 0) return;
    // The test's name is part of the text, so that one test's draw says nothing about the next.
    // With weights 50, 30 and 20, a place of 65 passes the first group, becomes 15 and falls into
    // the second.
    unsigned place = Roll(test.reference + m_id, total);
    for (auto& group : test.abGroups) {
      // Must treat negative weights as the total above does, or the places would no longer add up.
      // A weight of 0 is never hit.
      unsigned weight = std::max(group.weight, 0);
      if (place < weight) {
        m_groups.push_back({{"testName", test.reference},
                            {"groupName", group.name},
                            {"state", "RUNNING"},
                            {"assignedGroup", group.name}});
        return;
      }
      place -= weight;
    }
  }

  const engine::JsonValue& Groups() const { return m_groups; }

 private:
  std::string Criterion(const std::string& name) const {
    auto found = m_criteria.find(name);
    return found == m_criteria.end() ? "" : found->second;
  }
  std::string m_id;
  std::map<std::string, std::string> m_criteria;
  engine::JsonValue m_groups = engine::JsonValue::array();
};

}  // namespace

void AddTestGroups(Server& server) {
  server.On("POST", "/tornel/assignments/roll_all/entities/{type}/{id}", [&](const Call& call) -> Reply {
    auto type = engine::EnumFromName<TornelEntityType>(call.Field("type"));
    if (!type) throw ServiceError(400, "there are no entities of the type " + call.Field("type"));
    Entity entity(call.Field("id"), call.Body<RollQuery>().filter_criteria);
    auto tables = ReferenceTables(server.GetDatabase()).Select({"TornelTests_2_1"});
    for (auto& entry : tables["TornelTests_2_1"]["entities"]) {
      auto test = engine::FromJson<RDTornelTest>(engine::JsonText(entry["document"]));
      auto passes = [&](auto& filter) { return entity.Passes(filter); };
      // A test without filters takes everybody of its type, as all_of holds for an empty list.
      if (test.enabled && test.entityType == *type && std::ranges::all_of(test.abFilters, passes)) entity.Join(test);
    }
    return engine::JsonText(entity.Groups());
  });
}

}  // namespace services
