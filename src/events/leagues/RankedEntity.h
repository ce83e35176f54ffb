#pragma once
#include "competition/scoreboards/ScoreboardRecords.h"
#include "events/leagues/LeagueServiceRecords.h"
#include "refdata/records/CompetitionRecords.h"

// A row to show, wherever it comes from.
struct RankedEntity {
  RankedEntity(int rank, std::int64_t score, std::string id, std::optional<std::string> data, EntityType type)
      : Rank(rank), Score(score), Id(std::move(id)), Data(std::move(data)), Type(type) {}
  RankedEntity(const ScoreboardEntity& other, EntityType type)
      : RankedEntity(other.rank, other.score, other.entityId.value_or(""), other.data, type) {}
  RankedEntity(const LeagueServiceEntity& other, EntityType type)
      : RankedEntity(other.rank, other.point, other.entityId, other.entityData, type) {}

  int Rank;  // -1 for one who has none
  std::int64_t Score;
  std::string Id;
  std::optional<std::string> Data;  // whatever was posted along with the score
  EntityType Type;
};
