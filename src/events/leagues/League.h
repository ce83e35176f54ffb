// One league as the player's club sees it: the season, the club's tier, and who leads there.
//
//   auto league = leagues->GetCurrentLeague(EntityType::Club);
//   league->QueryLeagueData([league](bool success) { if (success) ... league->GetSelfTier()->GetDisplayName(); });
//
// A question keeps its league, also when newer tables have replaced it meanwhile.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <vector>

#include "events/leagues/LeaderboardKey.h"
#include "events/leagues/RankedEntity.h"
#include "refdata/rewards/RewardScaleSet.h"

class Alert;
class LeaguesController;

class League : public std::enable_shared_from_this<League> {
 public:
  static constexpr int DEFAULT_CACHE_DURATION_IN_SECONDS = 120;
  using OnDone = std::function<void(bool success)>;

  struct Tier {
    int Index = 0;  // counts through all divisions, as the service does
    std::shared_ptr<const RDLeagueTier> m_tierData;
    std::shared_ptr<const RDLeagueDivision> m_divisionData;
    RewardScaleSet m_rewardScaleSet;  // by the club's rank when the season ends

    std::string GetDisplayName() const;          // "Gold II"
    static std::string ToRomanNumeral(int num);  // up to 10, and nothing beyond
  };
  struct Division {
    std::shared_ptr<const RDLeagueDivision> m_divisionData;
    std::vector<Tier> Tiers;
    int TotalEntities = 0;
    bool IsSelfDivision = false;
  };

  League(LeaguesController& leagueController, std::shared_ptr<const RDLeague> leagueData,
         std::vector<Division> divisions, ScaleSet internalScaleSet)
      : m_leagueData(std::move(leagueData)),
        m_internalScaleSet(std::move(internalScaleSet)),
        m_leagueController(leagueController),
        m_divisions(std::move(divisions)) {}

  const std::shared_ptr<const RDLeague> m_leagueData;
  const ScaleSet m_internalScaleSet;  // what a member gets of the club's prize, by his rank within the club

  // ---------- what the service says, for two minutes and as long as neither season nor club change
  bool IsDataValid() const;
  void QueryLeagueData(OnDone onComplete);
  void SetDirty() { m_isDirty = true; }
  int SelfTierIndex() const { return m_selfTierIndex; }  // -1: unknown
  engine::DateTime StartTime() const;                    // without data it starts after all times
  engine::DateTime EndTime() const;                      // and ends before them
  std::vector<RankedEntity> GetTopEntities() const { return ToRows(m_topEntities, m_leagueData->entityType); }
  RankedEntity GetSelfEntity() const;

  // ---------- tiers
  const Tier* GetTierByIndex(int tierIndex) const;  // none outside the league
  const Tier* GetSelfTier() const { return GetTierByIndex(m_selfTierIndex); }
  std::vector<Division> GetDivisions() const;
  std::optional<Division> GetDivisionByIndex(int tierIndex) const;  // the one that holds the tier
  std::optional<Division> GetSelfDivision() const { return GetDivisionByIndex(m_selfTierIndex); }
  int GetTierCount() const { return int(m_entityCounts.size()); }
  int GetTierEntityCount(int tierIndex) const;
  // How many of a tier go up when the season ends, and how many down; the smallest number when nobody says.
  int GetPromotionCuttoff(int tierIndex) const;
  int GetDemotionCuttoff(int tierIndex) const;
  void QueryTier(int tierIndex, OnDone onComplete);
  std::vector<RankedEntity> GetTopEntitiesByTierIndex(int tierIndex) const;  // after that question

  // ---------- the members of the club among themselves
  void QueryInternalLeaderboardEntities(int maxClubMembers, OnDone onComplete);
  std::vector<RankedEntity> GetTopScoreboardEntities() const;
  std::optional<RankedEntity> GetSelfScoreboardEntity() const;

  int GetLeaguePointsAmount(int numBingos, int investment, float scalar) const;
  int GetLeagueDailyBonus() const;
  std::shared_ptr<Alert> GetHelpAlert() const;

 private:
  // Who asked for the same meanwhile. Whoever comes first has to ask.
  template <class Key>
  struct Waiting {
    std::map<Key, std::vector<OnDone>> lists;
    bool IsFirst(const Key& key, OnDone onComplete);
    void Answer(const Key& key, bool success);
  };
  template <class Row>
  static std::vector<RankedEntity> ToRows(const std::vector<Row>& rows, EntityType type) {
    std::vector<RankedEntity> entities;
    for (auto& row : rows) entities.emplace_back(row, type);
    return entities;
  }
  void ClearQueriedData();
  void SetLeagueServiceData(const std::string& entityId, const LeagueServiceGetLeagueResponse& reply);
  int GetCuttoff(int tierIndex, std::string LeagueServiceTier::*strategy, const char* option) const;

  LeaguesController& m_leagueController;
  const std::vector<Division> m_divisions;
  std::string m_entityId;  // whose data this is
  std::optional<LeagueServiceLeague> m_leagueServiceData;
  int m_selfTierIndex = -1;
  std::optional<LeagueServiceEntity> m_selfEntity;
  std::vector<LeagueServiceEntity> m_topEntities;
  std::vector<int> m_entityCounts;  // of each tier
  std::map<int, std::vector<LeagueServiceEntity>> m_tierEntities;
  std::optional<ContributionBoard> m_contributions;
  int m_lastQueryTime = 0;
  bool m_isDirty = true;
  Waiting<std::string> m_cachedLeagueDataCallbacks, m_cachedScoreboardCallbacks;  // by club
  Waiting<int> m_cachedTierCallbacks;
};
