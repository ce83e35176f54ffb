#include "refdata/records/TornelRecords.h"

#include <fmt/format.h>

#include "engine/base/DateTime.h"
#include "refdata/records/RecordType.h"

JSON_FIELDS(ABGroupConfig, name, (is_default, "default"), weight)
TABLE_RECORD(RDTornelTest, entityType, abGroups, abFilters)

RDTornelTest::RDTornelTest(const std::string& name) : abGroups{{name + "_CONTROL", true}} { reference = name; }

bool ABFilterConfigConverter::IsDateTimeFilterFunction(ABFilterFunctions function) {
  return function == ABFilterFunctions::NewUserAfterDate || function == ABFilterFunctions::UserPredates;
}

std::string ABFilterConfigConverter::GetFormattedDateTimeCurryValue(const std::optional<std::string>& curry) {
  auto date = engine::DateTime::Parse(curry.value_or(""));
  if (!date) return {};
  auto [year, month, day, hour, minute, second, ticks] = date->GetParts();  // a date without a zone stays as it stands
  return fmt::format("{:04}-{:02}-{:02}T{:02}:{:02}:{:02}Z", year, month, day, hour, minute, second);
}

void engine::JsonCodec<ABFilterConfig>::Read(JsonIn& in, ABFilterConfig& out) {
  out = {};
  if (in.TakeNull()) return;
  std::string_view name;
  in.BeginObject();
  while (in.NextMember(name)) {
    if (name == "curry") {
      ReadJson(in, out.curry);
    } else if (name == "function") {
      if (!in.TakeNull()) out.function = EnumFromName<ABFilterFunctions>(in.Text()).value_or(ABFilterFunctions{});
    } else if (in.IsStrict()) {
      in.Fail("there is no such field");
    }
  }
}

void engine::JsonCodec<ABFilterConfig>::Write(std::string& out, const ABFilterConfig& value) {
  out += "{\"function\":";
  WriteJsonText(out, EnumName(value.function));
  out += ",\"curry\":";
  if (ABFilterConfigConverter::IsDateTimeFilterFunction(value.function)) {
    WriteJsonText(out, ABFilterConfigConverter::GetFormattedDateTimeCurryValue(value.curry));
  } else {
    WriteJson(out, value.curry);
  }
  out += '}';
}
