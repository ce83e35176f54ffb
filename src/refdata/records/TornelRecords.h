// The definitions of the A/B tests. The service evaluates them; the device only carries them.
#pragma once
#include <optional>

#include "refdata/records/BaseEntityDocument.h"

enum class TornelEntityType : std::int32_t { USER, CLUB };
JSON_ENUM(TornelEntityType, USER, CLUB)

enum class ABFilterFunctions : std::int32_t { NewUserAfterDate, InShard, AppVersionGE, UserPredates, InAbTestGroup };
JSON_ENUM(ABFilterFunctions, NewUserAfterDate, InShard, AppVersionGE, UserPredates, InAbTestGroup)

struct ABFilterConfig {
  ABFilterFunctions function = ABFilterFunctions::NewUserAfterDate;
  std::optional<std::string> curry;  // the function's argument; a date for the two functions that compare dates
};
struct ABFilterConfigConverter {
  static bool IsDateTimeFilterFunction(ABFilterFunctions function);
  static std::string GetFormattedDateTimeCurryValue(const std::optional<std::string>& curry);  // empty if it's no date
};
// The function travels by name; one that is unknown reads as the first.
template <>
struct engine::JsonCodec<ABFilterConfig> {
  static void Read(JsonIn& in, ABFilterConfig& out);
  static void Write(std::string& out, const ABFilterConfig& value);
};

struct ABGroupConfig {
  std::string name;
  bool is_default = false;
  int weight = 1;
  JSON_LISTED
};

struct RDTornelTest : BaseEntityDocument {
  RDTornelTest() = default;
  explicit RDTornelTest(const std::string& reference);  // with a default group for those who see no change

  TornelEntityType entityType = TornelEntityType::USER;
  std::vector<ABGroupConfig> abGroups;
  std::vector<ABFilterConfig> abFilters;
  JSON_LISTED_FROM(BaseEntityDocument)
};
