// What the league service tells of clubs. What else it says, nobody reads.
#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Record.h"

struct LeagueServiceTier {
  int index = 0;  // counts through all divisions of the league
  std::string seasonEndPromote, seasonEndDemote;
  std::map<std::string, std::string> strategyOptions;  // how many of the first and of the last change their tier
  JSON_RECORD(LeagueServiceTier, index, seasonEndPromote, seasonEndDemote, strategyOptions)
};

struct LeagueServiceLeague {
  int curStartTime = 0, curEndTime = 0;  // of one season, in Unix seconds
  std::vector<LeagueServiceTier> tiers;
  JSON_RECORD(LeagueServiceLeague, curStartTime, curEndTime, tiers)
};

struct LeagueServiceEntity {
  std::string entityId;
  std::optional<std::string> entityData;
  std::int64_t point = 0;
  int rank = 0;  // in its tier
  JSON_RECORD(LeagueServiceEntity, entityId, entityData, point, rank)
};

// A tier as one entity sees it.
struct LeagueServiceRank {
  std::optional<LeagueServiceEntity> selfEntity;
  std::vector<LeagueServiceEntity> topEntities;
  int totalEntityNumber = 0;
  JSON_RECORD(LeagueServiceRank, selfEntity, topEntities, totalEntityNumber)
};

struct LeagueServiceGetLeagueResponse {
  int entityTierIndex = 0;
  std::optional<LeagueServiceLeague> league;
  std::optional<std::vector<LeagueServiceRank>> tierRanks;  // one for each tier
  JSON_RECORD(LeagueServiceGetLeagueResponse, entityTierIndex, league, tierRanks)
};

struct LeagueServiceGetTierResponse {
  std::vector<LeagueServiceEntity> topEntities;
  JSON_RECORD(LeagueServiceGetTierResponse, topEntities)
};

// How an entity stands in a season, or stood in the one before.
struct LeagueServiceGetSeasonResponse {
  std::optional<std::string> entityData;
  int latestRank = 0;  // 0: it has no points
  std::int64_t latestScore = 0;
  std::optional<LeagueServiceLeague> league;
  std::optional<LeagueServiceTier> tier;
  JSON_RECORD(LeagueServiceGetSeasonResponse, entityData, latestRank, latestScore, league, tier)
};
