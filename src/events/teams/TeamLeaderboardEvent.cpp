/*
 * Runs one team event for one player: it gets his team, names the boards of the iteration and pays
 * the prize. AssignTeam asks the service, and SetTeam stores the answer and builds the race from
 * it; a new iteration clears both. GrantLeaderboardRewards combines the player's rank with that of
 * his team and writes the board's name to the device settings, where GetUnseenResult finds it
 * until NoteSeenResult marks it as seen. The team itself is held in memory only, so each run has
 * to ask for it again.
 */
#include "events/teams/TeamLeaderboardEvent.h"

#include <fmt/format.h>

#include "core/CasualGame.h"
#include "core/web/VexoTimeController.h"
#include "economy/items/RewardTables.h"
#include "engine/platform/Settings.h"
#include "events/boards/LeaderboardPrizes.h"

// What this device remembers of the event for this player. Another one may sign in here.
std::string TeamLeaderboardEvent::SettingOf(const char* what) const {
  return fmt::format("team_event_{}_{}_{}", what, m_reference, m_game.GetUserID());
}

TeamLeaderboardEvent::TeamLeaderboardEvent(CasualGame& game, std::shared_ptr<const RDTeamLeaderboardEvent> record)
    : GameEvent(game, record),
      m_leaderboardEventData(record),
      m_eventTeamConfig(m_game.m_eventTeamConfigs->Get(record->eventTeamConfig)),
      m_missionFilter(m_game.m_missions->CreateMissionFilter(record->mission)),
      m_rewards(m_game.m_rewardScaleSets->Get(record->rewards)),
      m_userScaleSet(m_game.m_scaleSets->Get(record->userScaleSet)) {}

bool TeamLeaderboardEvent::IsResourceActive(bool ignoreLevelGate) {
  // An event whose team record is missing or lists no teams stays inactive, whatever the base
  // class says.
  const bool hasTeams = m_eventTeamConfig && m_eventTeamConfig->TeamCount() > 0;
  return hasTeams && m_game.m_leaderboardController->CanPostToLeaderboards() &&
         GameEvent::IsResourceActive(ignoreLevelGate);
}

bool TeamLeaderboardEvent::IsAvailableOffline() const { return GetTeamForUser() && m_game.m_time->IsTimeAccurate(); }

// ---------- the player's team

void TeamLeaderboardEvent::SetTeam(int index, bool isNew) {
  // Must come before the race is built, because GetUserLeaderboard finds the team by this index.
  // With -1 it finds none, and there is no race.
  m_userTeamIndex = index;
  m_newTeamAssignment = isNew;
  m_race.reset();
  if (const auto players = GetUserLeaderboard()) m_race = TeamRace{GetTeamLeaderboard(), *players};
}
// Last time's team is nobody's now.
void TeamLeaderboardEvent::OnIterationChanged(int, int) { SetTeam(-1, true); }

std::optional<EventTeam> TeamLeaderboardEvent::GetTeam(int index) const {
  return m_eventTeamConfig ? m_eventTeamConfig->GetTeam(index) : std::nullopt;
}
std::optional<EventTeam> TeamLeaderboardEvent::GetTeam(const std::string& name) const {
  return m_eventTeamConfig ? m_eventTeamConfig->GetTeam(name) : std::nullopt;
}
std::optional<EventTeam> TeamLeaderboardEvent::GetTeamForUser() const { return GetTeam(m_userTeamIndex); }

std::vector<EventTeam> TeamLeaderboardEvent::GetTeams() const {
  return m_eventTeamConfig ? m_eventTeamConfig->GetTeams() : std::vector<EventTeam>();
}

void TeamLeaderboardEvent::AssignTeam(std::function<void(bool success)> callback) {
  // RecallTeams passes an empty callback, which would throw when called.
  if (!callback) callback = [](bool) {};
  const int iteration = GetIteration();
  // These two answers come before the method returns, so a caller can't count on its callback
  // running later.
  if (m_userTeamIndex >= 0) return callback(true);
  if (iteration < 0 || !m_eventTeamConfig) return callback(false);
  // The answer may arrive in a later iteration, so the one that was asked for is kept and
  // compared. The response is read only after the test for Ok, the one code that promises a usable
  // index.
  const auto take = [=, this](TeamErrorCode code, const std::optional<TeamResponse>& team) {
    // There may be no such team, and the event may be over by now.
    const bool isAssigned = code == TeamErrorCode::Ok && GetTeam(team->teamIndex) && GetIteration() == iteration;
    if (isAssigned && m_userTeamIndex < 0) SetTeam(team->teamIndex, team->newAssignment);  // of two answers the first
    // A second answer for the same iteration still reports success, though the team of the first
    // one stays.
    callback(isAssigned);
  };
  AskForTeam(iteration, ResourceEndTime().ToUnix(), engine::Bind(this, take));
}

void TeamLeaderboardEvent::AskForTeam(int iteration, int endTime, TeamsController::OnTeam callback) const {
  // The iteration is part of the id, as in "spring|3", so that the service keeps a separate set of
  // teams for each. The team configuration must exist here: AssignTeam and PostLate both check
  // that before they call.
  m_game.m_teams->GetTeamAssignment({.eventId = m_reference + "|" + std::to_string(iteration),
                                     .endTime = endTime,
                                     .strategy = m_eventTeamConfig->Strategy(),
                                     .teamCount = m_eventTeamConfig->TeamCount(),
                                     .maxEntityCount = m_eventTeamConfig->m_eventTeamConfig->fillInBucketSize},
                                    std::move(callback));
}

static constexpr const char* kWelcomed = "welcomed";

bool TeamLeaderboardEvent::WasVisited() {
  const int iteration = GetIteration();
  // The setting is the one that TakeWelcome writes, so a welcome in an earlier run counts as a
  // visit.
  return m_visited == iteration || engine::DeviceSettings().GetInt(SettingOf(kWelcomed)) == iteration;
}

bool TeamLeaderboardEvent::TakeWelcome() {
  const int iteration = GetIteration();
  const std::string setting = SettingOf(kWelcomed);
  // The exchange marks the iteration even when the setting can't be saved, so a second call in
  // this run is false. If both held 3 and iteration 4 has begun, the exchange returns 3, the
  // setting differs too, and the welcome is given.
  if (std::exchange(m_welcomed, iteration) == iteration || engine::DeviceSettings().GetInt(setting) == iteration)
    return false;
  engine::DeviceSettings().SetInt(setting, iteration);
  return true;
}

// ---------- how it ends

std::optional<TeamRace> TeamLeaderboardEvent::GetUnseenResult() const {
  auto& settings = engine::DeviceSettings();
  const std::string board = settings.GetText(SettingOf("result"));
  // The member hides a result for the rest of this run, the setting in later runs as well.
  if (board.empty() || board == m_seen || board == settings.GetText(SettingOf("seen"))) return {};
  const LeaderboardDefinition players(board, UserSource);
  if (!GetTeam(players.Key())) return {};  // newer tables have other teams
  // Only the players' board was stored; the board of teams is derived from it, so both belong to
  // the race that ended and not to the current iteration.
  return TeamRace{players.Beside(TeamKey, TeamSource), players};
}

void TeamLeaderboardEvent::NoteSeenResult(const TeamRace& race, bool isWhole) {
  m_seen = race.players.Name();
  if (isWhole) engine::DeviceSettings().SetText(SettingOf("seen"), m_seen);
}

// ---------- boards

std::optional<LeaderboardDefinition> TeamLeaderboardEvent::GetUserLeaderboard() {
  const auto team = GetTeamForUser();
  if (!team) return {};
  return LeaderboardDefinition(m_reference, team->m_eventTeamData.teamName, UserSource, &GetSchedule());
}

LeaderboardDefinition TeamLeaderboardEvent::GetTeamLeaderboard() {
  return {m_reference, TeamKey, TeamSource, &GetSchedule()};
}

LeaderboardDefinition TeamLeaderboardEvent::GetLeaderboardForTeam(const EventTeam& team) {
  // The key is the same as for the players' board of that team, and the source alone tells the two
  // apart.
  return {m_reference, team.m_eventTeamData.teamName, TeamSource, &GetSchedule()};
}

std::optional<RewardGroup> TeamLeaderboardEvent::GetPrize(int teamRank, float factor) const {
  const auto prize = m_rewards ? m_rewards->GetForBoundsValue(teamRank) : std::nullopt;
  return prize ? std::optional(prize->CreateScaledClone(factor)) : std::nullopt;
}

void TeamLeaderboardEvent::GrantLeaderboardRewards(const LeaderboardDefinition& leaderboard, int rank) {
  if (leaderboard.Key().empty() || !m_rewards) return;
  // Runs once the team's rank is known. The rank from outside is the player's place within his
  // team and sets only the factor.
  const auto pay = [=, this](int teamRank) {
    const auto prize = GetPrize(teamRank, GetPrizeFactor(rank));
    if (!prize) return;
    PayEventPrize(m_game, leaderboard, *prize, m_leaderboardEventData->eventName,
                  "You Won a Prize From a Team Event Leaderboard!");
    // Written only after a prize was found and paid, so a race that brought nothing never shows up
    // as an unseen result.
    engine::DeviceSettings().SetText(SettingOf("result"), leaderboard.Name());
  };
  // The key of the players' board is the team's name, under which the team is also ranked on the
  // board of teams.
  m_game.m_leaderboardController->FindRank(leaderboard, rank, leaderboard.Beside(TeamKey, TeamSource),
                                           leaderboard.Key(), engine::Bind(this, pay));
}
