#include "refdata/join/TableJoiner.h"

#include <fmt/format.h>

#include "refdata/records/AltValue.h"
#include "refdata/records/ItemRecords.h"
#include "refdata/records/RecordType.h"
#include "refdata/records/RewardRecords.h"
#include "refdata/records/ScheduleRecords.h"
#include "refdata/records/TornelRecords.h"

namespace {

constexpr const char* kTestGroup = "test group";

const engine::OrderedMap<std::string, const RecordType*>& Types() {
#define TYPE_(table, Record, ...) {#table, &RecordTypeOf<Record>()},
  static const engine::OrderedMap<std::string, const RecordType*> types = {REFDATA_TABLES(TYPE_, TYPE_)};
  return types;
}

// A slot as it is written by hand: once, with how often it comes again.
struct RepeatedTimeSlot : RDEventSchedule::TimeSlot {
  int everyDays = 0;
  int times = 1;
  JSON_RECORD_FROM(RepeatedTimeSlot, RDEventSchedule::TimeSlot, everyDays, times)
};

engine::JsonValue WriteOut(const engine::JsonValue& timeSlots) {
  std::vector<RDEventSchedule::TimeSlot> slots;
  for (auto& slot :
       engine::FromJson<std::vector<RepeatedTimeSlot>>(engine::JsonText(timeSlots), engine::JsonIn::Strict)) {
    for (int i = 0; i < slot.times; ++i) {
      const auto later = engine::TimeSpan::Days(i * slot.everyDays);
      slots.push_back({slot.startTimestamp + later, slot.endTimestamp + later});
    }
  }
  return engine::ParseJsonValue(engine::ToJson(slots));
}

// The parser counts bytes, and editors lines.
std::string WithLine(const std::string& error, const std::string& text) {
  constexpr std::string_view kPlace = "(at byte ";
  const std::size_t place = error.find(kPlace);
  if (place == error.npos) return error;
  const std::size_t byte = std::stoul(error.substr(place + kPlace.size()));
  return fmt::format("line {}: {}", 1 + std::ranges::count(text.substr(0, byte), '\n'), error);
}

// Who writes tables knows them by their files, not by the classes of their records.
std::string Missing(const std::vector<std::string>& kinds, const std::string& name) {
  static const std::map<std::string, std::string> kFiles{
      {"Art", "picture"}, {"Prefab", "template"}, {"Sound", "sound"}};
  std::vector<std::string> tables;
  for (auto& [table, type] : Types())
    if (std::ranges::find(kinds, type->name) != kinds.end()) tables.push_back(table);
  if (tables.empty()) {
    const auto file = kFiles.find(kinds.front());
    return fmt::format("there is no {} \"{}\"", file == kFiles.end() ? kinds.front() : file->second, name);
  }
  return fmt::format("{} has no row \"{}\"", fmt::join(tables, " or "), name);
}

}  // namespace

void TableJoiner::Add(const std::string& table, std::string text) {
  m_current = table;
  if (!Types().contains(table))
    return m_complaints.push_back(table + ": there is no such table in refdata/records/Tables.h");
  try {
    engine::JsonIn in(text, engine::JsonIn::Strict);
    std::string_view reference;
    in.BeginObject();
    while (in.NextMember(reference)) {
      engine::JsonValue fields;
      ReadJson(in, fields);
      AddRecord(table, std::string(reference), std::move(fields));
    }
  } catch (const engine::JsonError& error) {
    m_complaints.push_back(fmt::format("{}: {}", table, WithLine(error.what(), text)));
  }
}

// Two records of one reference, for two versions of the game, stand under two names and say "reference" themselves.
void TableJoiner::AddRecord(const std::string& table, std::string reference, engine::JsonValue fields) {
  m_current = fmt::format("{}: {}", table, reference);
  auto& type = *Types().at(table);
  engine::JsonValue altValues = engine::JsonValue::array();
  if (auto found = fields.find("alt_values"); found != fields.end()) {
    altValues = *found;
    fields.erase("alt_values");
  }
  if (type.name == kRecordName<RDEventSchedule> && fields.contains("timeSlots")) {
    try {
      fields["timeSlots"] = WriteOut(fields["timeSlots"]);
    } catch (const engine::JsonError& error) {
      m_complaints.push_back(fmt::format("{}: timeSlots{}", m_current, error.what()));
      fields.erase("timeSlots");
    }
  }
  engine::JsonValue document = {{"reference", reference}};
  document.update(fields);
  if (!m_names[std::string(type.name)].insert(document["reference"]).second && !fields.contains("reference"))
    m_complaints.push_back(m_current + ": stands twice");
  Check(type, document);
  CheckTestValues(type, document, altValues);
  m_tables[table].push_back({{"document", std::move(document)}, {"alt_values", std::move(altValues)}});
}

void TableJoiner::Check(const RecordType& type, const engine::JsonValue& document) {
  try {
    engine::JsonIn in(engine::JsonText(document), engine::JsonIn::Strict);
    auto record = type.read(in);
    if (!record) in.Fail("there is no record");
    NoteNames(type, *record);
  } catch (const engine::JsonError& error) {
    m_complaints.push_back(fmt::format("{}: {}", m_current, error.what()));
  }
}

// The players of a test group would trip over a bad value at every start, and nobody else.
void TableJoiner::CheckTestValues(const RecordType& type, const engine::JsonValue& document,
                                  const engine::JsonValue& altValues) {
  const std::string record = m_current;
  try {
    for (auto& altValue :
         engine::FromJson<std::vector<RDAltValue>>(engine::JsonText(altValues), engine::JsonIn::Strict)) {
      m_current = fmt::format("{}: for {}", record, altValue.args);
      Note("alt_values", altValue.args, {kTestGroup});
      engine::JsonValue changed = document;
      changed[altValue.attribute] = engine::ParseJsonValue(altValue.value.text);
      Check(type, changed);
    }
  } catch (const engine::JsonError& error) {
    m_complaints.push_back(fmt::format("{}: alt_values{}", record, error.what()));
  }
}

void TableJoiner::NoteNames(const RecordType& type, const BaseEntityDocument& record) {
  // The record is read once more as it is now, since a default that the file leaves standing may name something too.
  std::string whole;
  type.write(whole, record);
  engine::JsonIn in(std::move(whole));
  in.context = static_cast<ReferenceNotes*>(this);
  type.read(in);

  // Names that stand as plain texts: what they name depends on another field, or on code that knows no tables.
  if (type.name == kRecordName<RDRewardGroup>) {
    for (auto& reward : static_cast<const RDRewardGroup&>(record).Rewards)
      Note("Rewards", reward.ItemName, {kRecordName<RDItem>});
  } else if (type.name == kRecordName<RDTornelTest>) {
    for (auto& group : static_cast<const RDTornelTest&>(record).abGroups)
      m_names[kTestGroup].insert(record.reference + ":" + group.name);
  } else if (type.name == kRecordName<RDEventTicketItem>) {
    auto& ticket = static_cast<const RDEventTicketItem&>(record);
    Note("itemReference", ticket.itemReference, {ticket.eventDepot});
  }
}

void TableJoiner::Note(std::string where, std::string_view reference, std::vector<std::string_view> kinds) {
  m_references.push_back(
      {fmt::format("{}: {}", m_current, where), std::string(reference), {kinds.begin(), kinds.end()}});
}

void TableJoiner::Know(const std::string& kind, std::set<std::string> names) { m_names[kind].merge(names); }

std::vector<std::string> TableJoiner::Complaints() const {
  auto complaints = m_complaints;
  auto exists = [&](const std::string& name, const std::string& kind) {
    auto known = m_names.find(kind);
    if (known == m_names.end())
      return kind == kRecordName<Art> || kind == kRecordName<Prefab> || kind == kRecordName<Sound>;
    const bool isOnServer = name.starts_with("http") || name.starts_with("/");
    return known->second.contains(name) || (kind == kRecordName<Art> && isOnServer);
  };
  for (auto& [from, name, kinds] : m_references) {
    if (std::ranges::any_of(kinds, [&](auto& kind) { return exists(name, kind); })) continue;
    complaints.push_back(from + ": " + Missing(kinds, name));
  }
  return complaints;
}

std::string TableJoiner::Document() const {
  std::string document = "{";
  for (auto& [table, type] : Types()) {
    auto found = m_tables.find(table);
    if (found == m_tables.end()) continue;
    // One record a line: a build's document can be compared with that of the one before.
    document += document.size() > 1 ? ",\n" : "\n";
    document += fmt::format("\"{}\": {{\"entities\": [", table);
    for (std::size_t i = 0; i < found->second.size(); ++i)
      document += (i > 0 ? ",\n" : "\n") + engine::JsonText(found->second[i]);
    document += "]}";
  }
  return document + "}\n";
}
