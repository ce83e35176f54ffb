// What the scoreboard service has answered for one entity, for as long as it may stand.
#pragma once
#include "competition/scoreboards/ScoreboardRecords.h"

// How many rows are asked for: from the first rank on, and around the entity.
struct ScoreboardRows {
  int top = 0, above = 0, below = 0;
  bool operator==(const ScoreboardRows&) const = default;
};

class QueryCache {
 public:
  const ScoreboardScoreData* Get(const std::string& scoreboard, double now, const ScoreboardRows& rows) {
    const auto found = m_cache.find(scoreboard);
    if (found == m_cache.end()) return nullptr;
    if (found->second.expiryTime > now && found->second.rows == rows) return &found->second.scoreData;
    m_cache.erase(found);
    return nullptr;
  }
  void Cache(const std::string& scoreboard, ScoreboardScoreData scoreData, double expiryTime,
             const ScoreboardRows& rows) {
    m_cache.insert_or_assign(scoreboard, CacheEntry{std::move(scoreData), expiryTime, rows});
  }
  void Expire(const std::string& scoreboard) { m_cache.erase(scoreboard); }

 private:
  struct CacheEntry {
    ScoreboardScoreData scoreData;
    double expiryTime;  // Unix seconds
    ScoreboardRows rows;
  };
  std::map<std::string, CacheEntry> m_cache;
};
