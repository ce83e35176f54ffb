/*
 * Holds what the league service last told about a season and answers questions about tiers, ranks
 * and points from it. QueryLeagueData comes first, since it stores the season, the player's or
 * club's own tier and the counts; QueryTier and QueryInternalLeaderboardEntities add details when
 * asked. Requests for the same thing share one call to the service through Waiting. New season
 * data discards the details, so they have to be queried again.
 */
#include "events/leagues/League.h"

#include <cmath>
#include <limits>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "events/leagues/LeaguesController.h"

using engine::DateTime;

std::string League::Tier::GetDisplayName() const {
  return m_divisionData->displayName + " " + ToRomanNumeral(m_tierData->displayNumber);
}

std::string League::Tier::ToRomanNumeral(int num) {
  static constexpr const char* kNumerals[] = {"I", "II", "III", "IV", "V", "VI", "VII", "VIII", "IX", "X"};
  // Numbers outside 1 to 10 have no numeral and give an empty text.
  return num >= 1 && num <= 10 ? kNumerals[num - 1] : "";
}

// ---------- who waits

template <class Key>
bool League::Waiting<Key>::IsFirst(const Key& key, OnDone onComplete) {
  // True only for the first caller with a key, who must then send the query and see to it that
  // Answer is called. The others just wait in the list, and without an Answer they and all later
  // callers would wait for good.
  auto& list = lists[key];
  list.push_back(std::move(onComplete));
  return list.size() == 1;
}

// Whoever is told may ask again, so the list goes first.
template <class Key>
void League::Waiting<Key>::Answer(const Key& key, bool success) {
  const auto list = lists.extract(key);
  if (!list) return;
  for (auto& tell : list.mapped()) engine::Guard("league", [&] { tell(success); });
}

// ---------- the season

bool League::IsDataValid() const {
  const auto entityId = m_leagueController.GetEntityId(m_leagueData->entityType);
  const int now = m_leagueController.Now();
  // The data must be of the present entity and of a season that runs now, its end excluded, and
  // must be younger than the cache duration. A change of club therefore makes it invalid at once.
  return !m_isDirty && m_leagueServiceData && entityId && *entityId == m_entityId &&
         m_leagueServiceData->curStartTime <= now && now < m_leagueServiceData->curEndTime &&
         now - m_lastQueryTime < DEFAULT_CACHE_DURATION_IN_SECONDS && GetSelfTier();
}

void League::QueryLeagueData(OnDone onComplete) {
  if (!onComplete) return;
  if (IsDataValid()) return onComplete(true);
  const auto entityId = m_leagueController.GetEntityId(m_leagueData->entityType);
  if (!entityId) return onComplete(false);
  // Waiting goes by entity, so after a change of club a new query is sent even if the old one is
  // still under way.
  if (!m_cachedLeagueDataCallbacks.IsFirst(*entityId, std::move(onComplete))) return;
  // Until the reply comes, the getters show nothing rather than old data.
  ClearQueriedData();
  // The callback shares ownership of the league, which keeps it alive until the reply. This needs
  // the league itself to be held by a shared pointer.
  m_leagueController.Service().QueryLeague(
      *entityId, m_leagueData->leagueId, m_leagueData->numTop,
      [self = shared_from_this(), id = *entityId](const std::optional<LeagueServiceGetLeagueResponse>& reply) {
        // Both parts are read without another check in SetLeagueServiceData, so a reply that lacks
        // one counts as failed.
        const bool isWhole = reply && reply->tierRanks && reply->league;
        if (isWhole) {
          self->SetLeagueServiceData(id, *reply);
        } else {
          engine::LogError("Error! Query league failed or invalid data received.");
        }
        // The callers are told last, when they can already read the new data. They waited under
        // the id that was asked for, which need not be the present one.
        self->m_cachedLeagueDataCallbacks.Answer(id, isWhole);
      });
}

void League::ClearQueriedData() {
  m_entityId.clear();
  m_leagueServiceData.reset();
  m_selfTierIndex = -1;
  m_selfEntity.reset();
  m_topEntities.clear();
  m_entityCounts.clear();
  m_tierEntities.clear();
  // Contributions belong to one club and season, so they go together with the season's data.
  m_contributions.reset();
}

void League::SetLeagueServiceData(const std::string& entityId, const LeagueServiceGetLeagueResponse& reply) {
  ClearQueriedData();
  m_entityId = entityId;
  m_leagueServiceData = reply.league;
  m_selfTierIndex = reply.entityTierIndex;
  // The service lists the tiers in order, so the position in this list is the tier index.
  for (auto& tier : *reply.tierRanks) m_entityCounts.push_back(tier.totalEntityNumber);
  // An index outside the tiers leaves the own entity unset, and GetSelfEntity then makes up a row
  // for it.
  if (m_selfTierIndex >= 0 && m_selfTierIndex < GetTierCount()) {
    auto& own = (*reply.tierRanks)[std::size_t(m_selfTierIndex)];
    m_selfEntity = own.selfEntity;
    m_topEntities = own.topEntities;
  }
  m_lastQueryTime = m_leagueController.Now();
  m_isDirty = false;
}

DateTime League::StartTime() const {
  // Without data the start is the latest possible time and the end the earliest, so no moment
  // falls within the season.
  return m_leagueServiceData ? DateTime::FromUnix(m_leagueServiceData->curStartTime) : DateTime::Max();
}
DateTime League::EndTime() const {
  return m_leagueServiceData ? DateTime::FromUnix(m_leagueServiceData->curEndTime) : DateTime::Min();
}

RankedEntity League::GetSelfEntity() const {
  const EntityType type = m_leagueData->entityType;
  return m_selfEntity ? RankedEntity(*m_selfEntity, type) : RankedEntity(-1, 0, m_entityId, {}, type);
}

// ---------- tiers

const League::Tier* League::GetTierByIndex(int tierIndex) const {
  for (auto& division : m_divisions)
    for (auto& tier : division.Tiers)
      if (tier.Index == tierIndex) return &tier;
  return nullptr;
}

std::vector<League::Division> League::GetDivisions() const {
  // The totals are added to a copy; in the member they would grow with every call.
  auto divisions = m_divisions;
  for (auto& division : divisions) {
    for (auto& tier : division.Tiers) {
      division.TotalEntities += GetTierEntityCount(tier.Index);
      division.IsSelfDivision |= tier.Index == m_selfTierIndex;
    }
  }
  return divisions;
}

std::optional<League::Division> League::GetDivisionByIndex(int tierIndex) const {
  // The division is returned by value, since the list it comes from lives only for this loop.
  for (auto& division : GetDivisions())
    if (std::ranges::find(division.Tiers, tierIndex, &Tier::Index) != division.Tiers.end()) return division;
  return {};
}

int League::GetTierEntityCount(int tierIndex) const {
  return tierIndex >= 0 && tierIndex < GetTierCount() ? m_entityCounts[std::size_t(tierIndex)] : 0;
}

// The member pointer picks the field for promotion or demotion, so both go through the same
// checks. An option with the text "10" gives 10. The lowest int means that there is no cutoff: no
// data, an unknown tier, another strategy, or an option that is missing or not a number.
int League::GetCuttoff(int tierIndex, std::string LeagueServiceTier::*strategy, const char* option) const {
  constexpr int kNone = std::numeric_limits<int>::min();
  if (!m_leagueServiceData || tierIndex < 0 || tierIndex >= int(m_leagueServiceData->tiers.size())) return kNone;
  auto& tier = m_leagueServiceData->tiers[std::size_t(tierIndex)];
  const auto found = tier.strategyOptions.find(option);
  if (tier.*strategy != "RANK_STRATEGY" || found == tier.strategyOptions.end()) return kNone;
  return engine::ReadNumber<int>(found->second).value_or(kNone);
}
int League::GetPromotionCuttoff(int tierIndex) const {
  return GetCuttoff(tierIndex, &LeagueServiceTier::seasonEndPromote, "RANK_STRATEGY_TOP");
}
int League::GetDemotionCuttoff(int tierIndex) const {
  return GetCuttoff(tierIndex, &LeagueServiceTier::seasonEndDemote, "RANK_STRATEGY_BOTTOM");
}

void League::QueryTier(int tierIndex, OnDone onComplete) {
  if (!onComplete) return;
  // A tier that was fetched is kept until the season's data is cleared; it has no age limit of its
  // own.
  if (m_tierEntities.contains(tierIndex)) return onComplete(true);
  const auto entityId = m_leagueController.GetEntityId(m_leagueData->entityType);
  if (!entityId) return onComplete(false);
  if (!m_cachedTierCallbacks.IsFirst(tierIndex, std::move(onComplete))) return;
  m_leagueController.Service().QueryTier(
      *entityId, m_leagueData->leagueId, tierIndex, m_leagueData->numTop,
      [self = shared_from_this(), tierIndex](const std::optional<LeagueServiceGetTierResponse>& reply) {
        if (reply) {
          self->m_tierEntities[tierIndex] = reply->topEntities;
        } else {
          engine::LogError("Error! Query tier failed or invalid data received.");
        }
        // After a failure nothing is stored for the tier, so the next call asks the service again.
        self->m_cachedTierCallbacks.Answer(tierIndex, reply.has_value());
      });
}

std::vector<RankedEntity> League::GetTopEntitiesByTierIndex(int tierIndex) const {
  const auto found = m_tierEntities.find(tierIndex);
  if (found == m_tierEntities.end()) return {};
  return ToRows(found->second, m_leagueData->entityType);
}

// ---------- the members of the club

void League::QueryInternalLeaderboardEntities(int maxClubMembers, OnDone onComplete) {
  if (!onComplete) return;
  // The board's key is made of the entity and the season's times, so valid data is required here
  // and isn't fetched.
  if (!IsDataValid()) return onComplete(false);
  if (m_contributions) return onComplete(true);
  if (!m_cachedScoreboardCallbacks.IsFirst(m_entityId, std::move(onComplete))) return;
  const LeaderboardKey key{m_leagueData->leagueId, m_entityId, m_leagueData->entityType,
                           m_leagueServiceData->curStartTime, m_leagueServiceData->curEndTime};
  m_leagueController.QueryInternalLeaderboard(
      key, maxClubMembers, [self = shared_from_this(), id = m_entityId](const std::optional<ContributionBoard>& board) {
        // An answer that comes after the season's data was cleared is refused as well, because the
        // id is empty then.
        const bool isOwn = board && id == self->m_entityId;  // the player may have changed his club meanwhile
        if (isOwn) self->m_contributions = board;
        self->m_cachedScoreboardCallbacks.Answer(id, isOwn);
      });
}

std::vector<RankedEntity> League::GetTopScoreboardEntities() const {
  return m_contributions ? ToRows(m_contributions->top, EntityType::User) : std::vector<RankedEntity>();
}
std::optional<RankedEntity> League::GetSelfScoreboardEntity() const {
  return m_contributions ? std::optional(RankedEntity(m_contributions->self, EntityType::User)) : std::nullopt;
}

// ---------- what it brings

int League::GetLeaguePointsAmount(int numBingos, int investment, float scalar) const {
  const RDLeague& league = *m_leagueData;
  const float multipliers[] = {league.singleBingoMultiplier, league.doubleBingoMultiplier, league.tripleBingoMultiplier,
                               league.quadrupleBingoMultiplier};
  // The cost is compared with the bare investment, before the scalar. The limits on the bingos
  // also keep the index within the four multipliers.
  if (investment < league.leaguePointsUnlockCost || numBingos < 1 || numBingos > 4) return 0;
  // An investment of 25 with a scalar of 1.5 and a multiplier of 1.5 makes 56.25, which gives 56
  // points.
  return engine::TruncateToInt(std::floor(float(investment) * scalar * multipliers[numBingos - 1]));
}

int League::GetLeagueDailyBonus() const {
  // The bonus is 0 when the league has none, and also while the own tier isn't known.
  const Tier* own = m_leagueData->hasDailyBonus ? GetSelfTier() : nullptr;
  return own ? own->m_tierData->dailyBonus : 0;
}

std::shared_ptr<Alert> League::GetHelpAlert() const {
  return m_leagueController.GetAlert(m_leagueData->helpAlertReference);
}
