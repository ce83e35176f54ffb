/*
 * Turns a reply about a scoreboard into what a player sees, and reads the text that is posted
 * along with scores.
 */
#include "events/boards/Leaderboard.h"

#include <algorithm>

#include "engine/base/Log.h"

// The order decides when several words occur: "user_team" is User. A source with none of them is
// User, too.
static LeaderboardType TypeOf(const std::string& source) {
  const auto contains = [&](const char* word) { return source.find(word) != std::string::npos; };
  if (contains("user")) return LeaderboardType::User;
  if (contains("team")) return LeaderboardType::Team;
  return contains("club") ? LeaderboardType::Club : LeaderboardType::User;
}

Leaderboard::Leaderboard(const ScoreboardScoreData& data, const ScoreboardDefinition& asked) {
  const ScoreboardDefinition& board = data.leaderboard ? *data.leaderboard : asked;
  LeaderboardName = board.name;
  Type = TypeOf(board.source);
  StartTime = engine::DateTime::FromUnix(board.startTime);
  EndTime = engine::DateTime::FromUnix(board.endTime);
  // Without a board in the reply, the rows stay empty and the name, type and times are those asked
  // for.
  if (!data.leaderboard) return;
  Self = data.selfEntity;
  Top = data.topEntities;
  Above = data.aboveEntities;
  Below = data.belowEntities;
  IsSelfTopRanked = std::ranges::any_of(Top, [&](auto& entity) { return entity.entityId == Self->entityId; });
}

UserScoreboardData UserScoreboardData::Deserialize(const std::string& csvText) {
  if (csvText.empty()) {
    engine::LogError("Invalid user scoreboard data.");
    return {};
  }
  const std::size_t comma = csvText.find(',');
  if (comma == std::string::npos) return {.m_facebookID = csvText, .m_dauberName = ""};
  // In "12345,dauber_gold" there is no second comma, so the length is huge and substr stops at the
  // end. "1,a,b" gives "a".
  return {.m_facebookID = csvText.substr(0, comma),
          .m_dauberName = csvText.substr(comma + 1, csvText.find(',', comma + 1) - comma - 1)};
}
