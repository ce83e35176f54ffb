/*
 * Works out when a board starts, ends and expires from its name and the reference tables.
 * FindBoardPeriod splits the name: with two bars or more it is owner, key and start, which
 * BoardTables looks up; otherwise it is read as a club's season, for which no table is loaded. A
 * start that doesn't fit the schedule exactly gives no period, so a made-up name finds nothing.
 */
#include "services/BoardPeriods.h"

#include "engine/base/Text.h"
#include "events/boards/LeaderboardDefinition.h"
#include "services/ReferenceTables.h"
#include "services/RegularClubs.h"

namespace services {

namespace {

using engine::JsonValue;

class BoardTables {
 public:
  explicit BoardTables(engine::Database& database)
      : m_tables(ReferenceTables(database).Select({"GlobalLeaderboards_2_2", "CollectionEvents_2_4",
                                                   "TeamLeaderboardEvents_2_2", "Stages_2_1", "Schedules_2_1",
                                                   "RepeatingEventSchedules_2_2"})) {}

  std::optional<BoardPeriod> FindPeriod(const std::string& owner, const std::string& key, int start) const {
    // The first table that knows the owner decides, even if its schedule then gives no period.
    if (const auto* board = Find("GlobalLeaderboards_2_2", owner))
      return FindRepeated(board->value("repeatingSchedule", ""), key, start, "global");
    if (const auto* event = Find("CollectionEvents_2_4", owner))
      return FindPeriod(event->value("eventSchedule", ""), start,
                        key == "user"   ? "collection_user"
                        : key == "club" ? "collection_club"
                                        : "collection_club_user");
    if (const auto* event = Find("TeamLeaderboardEvents_2_2", owner))
      return FindPeriod(event->value("eventSchedule", ""), start,
                        key == "team" ? "leaderboard_event_team" : "leaderboard_event_user");
    if (const auto* stage = Find("Stages_2_1", owner))
      for (auto& board : stage->value("stageLeaderboards", JsonValue::array()))
        if (const auto period = FindRepeated(board.value("leaderboardSchedule", ""), key, start, "stage_user"))
          return period;
    return {};
  }

 private:
  const JsonValue* Find(const char* table, const std::string& reference) const {
    for (auto& entity : m_tables.at(table).at("entities"))
      if (entity.at("document").at("reference") == reference) return &entity.at("document");
    return nullptr;
  }
  template <class Record>
  std::shared_ptr<const Record> Read(const char* table, const std::string& reference) const {
    const auto* record = Find(table, reference);
    return record ? std::make_shared<Record>(engine::FromJson<Record>(engine::JsonText(*record))) : nullptr;
  }
  EventSchedule ReadSchedule(const std::string& reference) const {
    const auto schedule = Read<RDEventSchedule>("Schedules_2_1", reference);
    if (!schedule) return {{}, nullptr};
    return {*schedule, Read<RDRepeatingEventSchedule>("RepeatingEventSchedules_2_2", schedule->repeatingSchedule),
            nullptr};
  }
  std::optional<BoardPeriod> FindRepeated(const std::string& schedule, const std::string& key, int start,
                                          const char* source) const {
    // The key in the board's name must be the name of the repeating schedule, so "daily" can't be
    // used with a weekly one.
    if (LeaderboardDefinition::RepeatingScheduleName(ReadSchedule(schedule)) != key) return {};
    return FindPeriod(schedule, start, source);
  }
  std::optional<BoardPeriod> FindPeriod(const std::string& schedule, int start, const char* source) const {
    const auto begin = engine::DateTime::FromUnix(start);
    // In its first second the one before isn't over.
    const auto slot = ReadSchedule(schedule).GetTimeSlotForDateTime(begin + engine::TimeSpan::Seconds(1));
    // The slot must begin at the very second that was asked for; a start in the middle of a slot
    // is refused.
    if (!slot || slot->m_startTimestamp != begin || !slot->IsValid()) return {};
    return BoardPeriod{start, slot->m_endTimestamp.ToUnix(), LeaderboardDefinition::GetExpiry(*slot).ToUnix(), source};
  }

  const JsonValue m_tables;
};

// The members of a club in one season of a league: "clubs_cup1f0c...Club1780272000".
std::optional<BoardPeriod> FindSeason(const std::string& board) {
  constexpr std::string_view kClub = "Club";
  const std::size_t mark = board.rfind(kClub);
  const auto end = mark == board.npos ? std::nullopt : engine::ReadNumber<int>(board.substr(mark + kClub.size()));
  // The start, one kWeek before the end, may not lie before kFirstMonday, and the end must be
  // whole weeks after it.
  if (!end || *end < kFirstMonday + kWeek || (*end - kFirstMonday) % kWeek != 0) return {};
  const std::int64_t start = *end - kWeek;
  // It expires one more season and 600 seconds after its end. If kWeek is 604800, an end of
  // 1780272000 gives a start of 1779667200 and an expiry of 1780877400. Twice the end is too much
  // for an int, hence the cast.
  return BoardPeriod{start, *end, 2 * std::int64_t(*end) - start + 600, ""};
}

}  // namespace

std::optional<BoardPeriod> FindBoardPeriod(engine::Database& database, const std::string& board) {
  const std::size_t first = board.find('|'), last = board.rfind('|');
  // Both are npos without a bar, and equal with a single one.
  if (first == last) return FindSeason(board);
  const auto start = engine::ReadNumber<int>(board.substr(last + 1));
  if (!start) return {};
  return BoardTables(database).FindPeriod(board.substr(0, first), board.substr(first + 1, last - first - 1), *start);
}

}  // namespace services
