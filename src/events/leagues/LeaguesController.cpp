/*
 * Builds the league of the player's club from the reference tables, keeps it until fresh tables
 * arrive, and carries the points he earns to two places. PostScore adds to the club's score on the
 * league service. PostScoreToInternalLeaderboard adds to his share on a scoreboard within the
 * club, which is identified by the season's times, so it may have to ask the service first. Both
 * ways report to analytics, and a club post that arrived marks the cached league dirty. Until
 * OnFreshTables has loaded the saved data, IsReady is false and both methods answer with failure.
 */
#include "events/leagues/LeaguesController.h"

#include "analytics/CasualTallix.h"
#include "analytics/records/ClubRecords.h"
#include "competition/scoreboards/ScoreboardController.h"
#include "core/CasualGame.h"
#include "economy/items/RewardTables.h"
#include "engine/base/Log.h"
#include "engine/platform/Settings.h"
#include "events/alerts/Alerts.h"
#include "refdata/Features.h"

// Callbacks are optional for the posting methods, so an empty one is skipped here.
static void Tell(const LeaguesController::OnDone& onComplete, bool success) {
  if (onComplete) onComplete(success);
}

LeaguesController::LeaguesController(CasualGame& game, CasualDataStoreController* dataStoreController,
                                     std::string baseURL, WebSend webHandler)
    : DepotController(dataStoreController, kRecordName<RDLeague>),
      m_game(game),
      m_leagueService(std::move(webHandler), std::move(baseURL)),
      m_prizes(game, *this) {}

void LeaguesController::Initialize() {
  DepotController::Initialize();
  m_leagueService.Initialize();
}
void LeaguesController::Update(float deltaTime) {
  DepotController::Update(deltaTime);
  // Without this call the service's queued posts would stay where they are.
  m_leagueService.Update(deltaTime);
}
void LeaguesController::Cleanup() {
  DepotController::Cleanup();
  m_leagueService.Cleanup();
}
// Cached leagues hold records of the old tables, so they are dropped and built again by the next
// GetCurrentLeague. Whoever still holds an old League keeps it alive, but later posts mark only
// the cached one dirty.
void LeaguesController::OnFreshTables() {
  m_leagueSavedData = m_game.LoadLeagueData();
  m_cachedLeagues.clear();
  m_cachedLeaderboardKeys.clear();
}

// ---------- which league

bool LeaguesController::IsReady() const {
  if (!m_bInitialized || !m_leagueSavedData) return false;
  const auto leagues = Data().CasualLeagues();
  return leagues && !leagues->GetDocuments().empty();
}

bool LeaguesController::IsEnabled(EntityType entityType) const {
  return entityType == EntityType::Club && m_game.m_features->GetValue("enable_club_leagues");
}

// None if leagues aren't ready or enabled, or if the player has no club; an empty id counts as no
// club.
std::optional<std::string> LeaguesController::GetEntityId(EntityType entityType) const {
  auto club = IsReady() && IsEnabled(entityType) ? m_game.GetClubID() : std::nullopt;
  return club && !club->empty() ? club : std::nullopt;
}

// Only looks, while GetCurrentLeague builds what is missing. Logging a post therefore never
// creates a league.
std::shared_ptr<League> LeaguesController::FindCachedLeague(EntityType entityType) const {
  const auto found = m_cachedLeagues.find(entityType);
  return found == m_cachedLeagues.end() ? nullptr : found->second;
}

std::shared_ptr<League> LeaguesController::GetCurrentLeague(EntityType entityType) {
  if (!IsReady() || !IsEnabled(entityType)) return {};
  auto& league = m_cachedLeagues[entityType];
  // A league that can't be built leaves an empty pointer in the map, so the next call tries again,
  // and FindCachedLeague returns null until one succeeds.
  if (!league) league = GetLeague(m_game.GetLeagueRef(entityType));
  return league;
}

// One that isn't whole is none: a tier that lacks would move all others to a wrong place.
std::shared_ptr<League> LeaguesController::GetLeague(const std::string& reference) {
  if (!IsReady()) return {};
  const auto record = Data().CasualLeagues()->Get(reference);
  if (!record || !IsEnabled(record->entityType)) return {};
  std::vector<League::Division> divisions;
  // Runs on across divisions, because the service counts tiers that way: with three tiers in the
  // first division and two in the second, they get 0 to 2 and 3 to 4.
  int index = 0;
  for (auto& divisionReference : record->leagueDivisions) {
    auto& division = divisions.emplace_back();
    division.m_divisionData = Data().LeagueDivisions()->Get(divisionReference);
    if (!division.m_divisionData || division.m_divisionData->leagueTiers.empty()) return {};
    for (auto& tierReference : division.m_divisionData->leagueTiers) {
      const auto tier = Data().LeagueTiers()->Get(tierReference);
      // A missing tier record gives no rewards either, so the one check below covers both.
      auto rewards = tier ? m_game.m_rewardScaleSets->Get(tier->rewardScaleSet) : std::nullopt;
      if (!rewards) return {};
      division.Tiers.push_back({index++, tier, division.m_divisionData, *std::move(rewards)});
    }
  }
  if (divisions.empty()) return {};
  return std::make_shared<League>(*this, record, std::move(divisions),
                                  m_game.m_scaleSets->Get(record->internalScaleSet));
}

// Expects loaded tables, so IsReady has to hold. An unknown id gives an empty reference.
std::string LeaguesController::GetLeagueRefById(const std::string& leagueId) const {
  for (auto& record : Data().CasualLeagues()->GetDocuments())
    if (record->leagueId == leagueId) return record->reference;
  return "";
}

void LeaguesController::RefreshLeagueData(EntityType entityType) {
  if (const auto league = GetCurrentLeague(entityType))
    league->QueryLeagueData([](bool success) {
      if (!success) engine::LogWarning("League refresh failed");
    });
}

int LeaguesController::Now() const { return m_game.GetTime(); }
std::shared_ptr<Alert> LeaguesController::GetAlert(const std::string& reference) const {
  return m_game.m_alerts->Get(reference);
}

// Answers true once for each change of the season's end and remembers that end in the device's
// settings, so the caller has to act on the first true. With nothing remembered yet, even an end
// of 0 counts as new: asked in turn with the ends 0, 500 and 500, it gives true, true and false.
bool LeaguesController::CheckForNewSeasonEndTime() {
  if (!m_leagueSavedData) return false;
  static constexpr const char* kShown = "last_shown_season_time";
  auto& settings = engine::DeviceSettings();
  const std::string season = fmt::format("{}", m_leagueSavedData->m_currSeasonEndTime);
  const bool isNew = !settings.Has(kShown) || settings.GetText(kShown) != season;
  settings.SetText(kShown, season);
  return isNew;
}

// ---------- points for the club

void LeaguesController::PostScore(EntityType entityType, int value, const std::string& source, OnDone onComplete) {
  const auto entityId = GetEntityId(entityType);
  if (!entityId) return Tell(onComplete, false);
  // The delivery is reduced to yes or no, and no key is given. A caller who needs to know a
  // refused post from other failures, or wants to try again, uses PostScoreFor.
  PostScoreFor(
      *entityId, entityType, value, source,
      [onComplete](Delivery delivery) { Tell(onComplete, delivery == Delivery::Arrived); }, "");
}

void LeaguesController::PostScoreFor(const std::string& entityId, EntityType entityType, int value,
                                     const std::string& source, LeagueServiceController::OnPosted onComplete,
                                     const std::string& key) {
  // The game gives entity data by type and not by club id, so it is sent only if the post is for
  // the present club. Points for another club go without it.
  const auto data = entityId == GetEntityId(entityType) ? m_game.GetLeagueEntityData(entityType) : std::nullopt;
  const auto tell = [=, this](Delivery delivery) {
    const bool success = delivery == Delivery::Arrived;
    LogLeaguePost(entityType, source, value, success);
    // Looked up when the answer comes and not when the post is made, since fresh tables may have
    // replaced the league meanwhile. Points that arrived make its standings outdated; a failed
    // post leaves them as they are.
    const auto league = FindCachedLeague(entityType);
    if (success && league) league->SetDirty();
    if (onComplete) onComplete(delivery);
  };
  m_leagueService.PostScore(entityId, data, value, tell, key);
}

// Analytics and GetPostData share these facts. A number that isn't known is -1. Without a league
// that holds for the tier, the season's end and the score. With a league whose own tier is
// unknown, GetSelfTier gives null, so the division stays unset and tier_display_number stays -1.
static CLogLeaguePost::Facts DescribePost(const LeaguesController& leagues, const League* league, EntityType entityType,
                                          const std::string& source, int quantity, bool success) {
  CLogLeaguePost::Facts facts{.amount_collected = quantity,
                              .source = source,
                              .entity_type = std::string(engine::EnumName(entityType)),
                              .entity_id = leagues.GetEntityId(entityType),
                              .success = success,
                              .tier_index = -1,
                              .league_season_end_time = -1,
                              .current_score = -1,
                              .tier_display_number = -1};
  if (!league) return facts;
  facts.league_ref = league->m_leagueData->reference;
  facts.league_id = league->m_leagueData->leagueId;
  facts.tier_index = league->SelfTierIndex();
  facts.season_end_time = league->EndTime();
  facts.league_season_end_time = league->EndTime().ToUnix();
  facts.current_score = league->GetSelfEntity().Score;
  if (const auto* tier = league->GetSelfTier()) {
    facts.division = tier->m_divisionData->displayName;
    facts.tier_display_number = tier->m_tierData->displayNumber;
  }
  return facts;
}

void LeaguesController::LogLeaguePost(EntityType entityType, const std::string& source, int quantity, bool success) {
  const auto league = FindCachedLeague(entityType);
  const auto facts = DescribePost(*this, league.get(), entityType, source, quantity, success);
  m_game.m_tallixController->LogGenericEvent("clubs", "league_post", CLogLeaguePost(facts));
}

engine::JsonValue LeaguesController::GetPostData(EntityType entityType, const std::string& source, int quantity,
                                                 bool success) const {
  const auto league = FindCachedLeague(entityType);
  // Written as JSON text and parsed again, which gives a value whose fields can be removed by
  // name.
  auto data =
      engine::ParseJsonValue(engine::ToJson(DescribePost(*this, league.get(), entityType, source, quantity, success)));
  const auto leaveOut = [&](std::initializer_list<const char*> keys) {
    for (auto* key : keys) data.erase(key);
  };
  leaveOut({"leauge_season_end_time"});
  // tier_index goes with the league and not with the tier: if the league is there but its own tier
  // is unknown, the index is still reported, as -1, while division and tier_display_number are
  // left out.
  if (!league) leaveOut({"league_ref", "league_id", "tier_index", "season_end_time", "current_score"});
  if (!league || !league->GetSelfTier()) leaveOut({"division", "tier_display_number"});
  return data;
}

// ---------- a member's part in them

void LeaguesController::PostScoreToInternalLeaderboard(EntityType entityType, int value, const std::string& source,
                                                       OnDone onComplete, const std::string& key) {
  const auto entityId = GetEntityId(entityType);
  const auto record = entityId ? Data().CasualLeagues()->Get(m_game.GetLeagueRef(entityType)) : nullptr;
  // No club, leagues that aren't ready or enabled, and a missing record all end here, without an
  // entry in the log.
  if (!record) return Tell(onComplete, false);
  const auto known = m_cachedLeaderboardKeys.find(entityType);
  // The key is checked against league, club, type and the present time, so one that was kept from
  // another club or season isn't used for this post. If it still fits, the question to the service
  // is saved.
  if (known != m_cachedLeaderboardKeys.end() && known->second.IsValid(record->leagueId, *entityId, entityType, Now()))
    return PostToBoard(known->second, value, source, onComplete, key);
  // The club's id is copied into the callback, because the player may have changed clubs before
  // the answer comes. The points still go to the club he had when he earned them.
  m_leagueService.QuerySeason(*entityId, record->leagueId, [=, this, id = *entityId](auto& season) {
    // QuerySeason also passes on answers without a league. Without the season's times there is no
    // board to name, so the points aren't sent and the caller gets false.
    if (!season || !season->league) {
      engine::LogError("Error! Query league season failed when posting to internal leaderboard");
      LogInternalLeaderboardPost(entityType, source, value, "query_season_failed", false, nullptr);
      return Tell(onComplete, false);
    }
    const LeaderboardKey board{record->leagueId, id, record->entityType, season->league->curStartTime,
                               season->league->curEndTime};
    // Later posts in the same season find this key and go straight to PostToBoard.
    m_cachedLeaderboardKeys[entityType] = board;
    PostToBoard(board, value, source, onComplete, key);
  });
}

void LeaguesController::PostToBoard(const LeaderboardKey& board, int value, const std::string& source,
                                    OnDone onComplete, const std::string& key) {
  m_prizes.NotePlayed(board);  // before it counts: a reply may be lost
  const auto definition = board.GetScoreboardDefinition();
  // Works on copies of the definition and the type, since board may refer to an entry of
  // m_cachedLeaderboardKeys that is replaced or cleared before the reply. Success is read from the
  // delivery; the plain bool is ignored.
  const auto tell = [=, this, type = board.m_leagueEntityType](bool, auto& posted) {
    const bool success = posted.delivery == Delivery::Arrived;
    LogInternalLeaderboardPost(type, source, value, "post_complete", success, &definition);
    Tell(onComplete, success);
  };
  m_game.m_scoreboards->PostEvent({definition}, m_game.GetUserID(), "", value, engine::Bind(this, tell), false, {},
                                  key);
}

// board is null if the season question failed and no scoreboard was reached. Its name then stays
// unset, its times stay -1, and status tells how far the post got.
void LeaguesController::LogInternalLeaderboardPost(EntityType entityType, const std::string& source, int quantity,
                                                   const char* status, bool success,
                                                   const ScoreboardDefinition* board) {
  CLogLeagueScoreboardPost::Facts facts{.amount_collected = quantity,
                                        .source = source,
                                        .entity_type = std::string(engine::EnumName(entityType)),
                                        .entity_id = GetEntityId(entityType),
                                        .success = success,
                                        .scoreboard_start_time = -1,
                                        .scoreboard_end_time = -1,
                                        .scoreboard_expires_at = -1,
                                        .status = status};
  if (const auto league = FindCachedLeague(entityType)) {
    facts.league_ref = league->m_leagueData->reference;
    facts.league_id = league->m_leagueData->leagueId;
  }
  if (board) {
    facts.scoreboard_name = board->name;
    facts.scoreboard_start_time = board->startTime;
    facts.scoreboard_end_time = board->endTime;
    // A board without an expiry is logged with -1, just like a missing board.
    facts.scoreboard_expires_at = board->expiresAt.value_or(-1);
  }
  m_game.m_tallixController->LogGenericEvent("clubs", "league_internal_post", CLogLeagueScoreboardPost(facts));
}

// onComplete is called without a check, so it has to be set. It gets none, at once, if leagues
// aren't ready or enabled, and none later if the query fails.
void LeaguesController::QueryInternalLeaderboard(const LeaderboardKey& key, int numTop, OnContributions onComplete) {
  if (!IsReady() || !IsEnabled(key.m_leagueEntityType)) return onComplete({});
  const std::string userId = m_game.GetUserID();
  m_game.m_scoreboards->QueryScoreboards(
      {key.GetScoreboardDefinition()}, {userId}, {.top = numTop},
      engine::Bind(this,
                   [=](bool success, const ScoreboardScoreQueryResponse& response) {
                     if (!success) return onComplete({});
                     // This is the answer if no result fits the key: the player at rank -1 and an
                     // empty top list. So a board without entries can be told from a failed
                     // question, which gives none.
                     ContributionBoard board{.self = {.entityId = userId, .rank = -1}, .top = {}};
                     for (auto& scores : response.entityResults->at(userId)) {
                       // A result may lack its leaderboard or belong to another one. The first
                       // that bears the key's name is taken.
                       if (!scores.leaderboard || scores.leaderboard->name != key.GetKeyString()) continue;
                       board = {scores.selfEntity, scores.topEntities};
                       break;
                     }
                     onComplete(board);
                   }),
      0);
}
