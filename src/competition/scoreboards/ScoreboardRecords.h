// What goes to the scoreboard service and comes back. A reply tells null, which empties a field, from what it leaves
// out, which keeps its default.
#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "core/web/WebAnswer.h"
#include "engine/base/DateTime.h"

struct ScoreboardDefinition {
  ScoreboardDefinition() = default;
  ScoreboardDefinition(std::string name, int startTime, int endTime, int expiresAt, std::string source)
      : name(std::move(name)),
        startTime(startTime),
        endTime(endTime),
        expiresAt(expiresAt),
        source(std::move(source)) {}
  ScoreboardDefinition(std::string name, engine::DateTime startTime, engine::DateTime endTime,
                       engine::DateTime expiresAt, std::string source)
      : ScoreboardDefinition(std::move(name), startTime.ToUnix(), endTime.ToUnix(), expiresAt.ToUnix(),
                             std::move(source)) {}

  std::string name = "no_name";       // by which the service knows the board
  int startTime = -1, endTime = -1;   // Unix seconds
  std::optional<int> expiresAt = -1;  // from then on the service may drop it
  int finalValue = 0;
  int numberOfEntities = 0;
  std::string typeId = "TIME";
  std::string source;  // the kind of its owner
  JSON_RECORD(ScoreboardDefinition, name, startTime, endTime, expiresAt, finalValue, numberOfEntities, typeId, source)
};

struct ScoreboardEntity {
  std::optional<std::string> entityId;
  std::optional<std::string> data;  // whatever was posted along with the score
  std::int64_t score = 0;           // each post is an int; a week of them may be more
  int rank = 0;                     // 0 for one who hasn't scored
  JSON_RECORD(ScoreboardEntity, entityId, data, score, rank)
};

// A board as one entity sees it.
struct ScoreboardScoreData {
  std::optional<ScoreboardDefinition> leaderboard = ScoreboardDefinition();
  std::vector<ScoreboardEntity> topEntities, aboveEntities, belowEntities;
  ScoreboardEntity selfEntity;
  JSON_RECORD(ScoreboardScoreData, leaderboard, topEntities, aboveEntities, belowEntities, selfEntity)
};

struct ScoreboardPostScoreData {
  std::optional<ScoreboardDefinition> leaderboard = ScoreboardDefinition();
  ScoreboardEntity entity;
  JSON_RECORD(ScoreboardPostScoreData, leaderboard, entity)
};
struct ScoreboardPostScoreResponse {
  std::vector<ScoreboardPostScoreData> scoreboards;
  Delivery delivery = Delivery::Unknown;
  JSON_RECORD(ScoreboardPostScoreResponse, (scoreboards, "leaderboardsScore"))
};

struct ScoreboardScoreQueryResponse {
  std::optional<std::map<std::string, std::vector<ScoreboardScoreData>>> entityResults;  // by entity id
  JSON_RECORD(ScoreboardScoreQueryResponse, entityResults)
};

// How an entity ended on a board that is over.
struct ScoreboardResult {
  ScoreboardDefinition leaderboard;
  ScoreboardEntity selfEntity;
  JSON_RECORD(ScoreboardResult, leaderboard, selfEntity)
};
struct ScoreboardResultResponse {
  std::vector<ScoreboardResult> leaderboards;
  std::optional<double> lastResultTime;  // Unix seconds: what the next question starts from
  JSON_RECORD(ScoreboardResultResponse, leaderboards, lastResultTime)
};

struct ScoreboardTotalEntitiesData {
  std::vector<ScoreboardDefinition> leaderboards;
  JSON_RECORD(ScoreboardTotalEntitiesData, leaderboards)
};

struct ScoreboardSaveData {
  int m_lastResultTime = 0;
  JSON_RECORD(ScoreboardSaveData, m_lastResultTime)
};
