/*
 * Turns signals into points for the active team events and passes on reported ranks so that prizes
 * are paid. If the team is known, the points go at once to the board of its players and to the
 * board of teams. If it isn't, but the event was visited, they wait in m_unassigned, which Update
 * drives while the game is ready. That outbox hands them to PostOnceAssigned, which gets the team
 * first, or to PostLate when the iteration has changed.
 */
#include "events/teams/TeamLeaderboardEvents.h"

#include "assets/AssetBundleController.h"
#include "core/CasualGame.h"
#include "core/VexoMath.h"
#include "core/web/VexoTimeController.h"

TeamLeaderboardEvents::TeamLeaderboardEvents(CasualGame& game, CasualDataStoreController* dataStoreController)
    : EventDepotController(game, dataStoreController),
      m_unassigned({*game.m_inventory, "race_points", "points"},
                   [this](auto& won, auto tell) { PostOnceAssigned(won, tell); }) {
  game.m_signalsAndStorageController->RegisterListener(this);
  game.m_leaderboardController->AwaitsScores = [this] { return m_unassigned.IsBusy(); };
  game.m_leaderboardController->RegisterListener(
      engine::Bind(this, [this](const LeaderboardDefinition& leaderboard, int rank, const std::string&) {
        // Ranks on the board of teams are skipped, since GrantLeaderboardRewards looks up the
        // team's rank itself, starting from the player's.
        if (leaderboard.Source() != TeamLeaderboardEvent::UserSource) return;
        if (const auto event = Get(leaderboard.ParentReference())) event->GrantLeaderboardRewards(leaderboard, rank);
      }));
}

std::vector<std::shared_ptr<TeamLeaderboardEvent>> TeamLeaderboardEvents::GetAllLeaderboardEvents() {
  if (!m_game.m_leaderboardController->CanPostToLeaderboards()) return {};
  return GetEvents();
}

void TeamLeaderboardEvents::RecallTeams() {
  // Unvisited events are left out, because asking would also give a team to a player who has none
  // yet.
  for (auto& event : GetActiveEvents())
    if (event->WasVisited()) event->AssignTeam({});
}

// While the game loads, nobody may ask for an event: it would be made of older tables, and stay so.
void TeamLeaderboardEvents::Update(float deltaTime) {
  EventDepotController::Update(deltaTime);
  if (m_game.IsGameReady()) m_unassigned.Update(deltaTime);
}

// The hub has nothing to send: that a team is known may take a while.
std::vector<BatchableOperation> TeamLeaderboardEvents::SignalBroadcasted(const Signal& signal) {
  if (!m_game.IsGameReady()) return {};
  for (auto& event : GetActiveEvents()) {
    const int points = event->ProcessSignal(signal);
    if (points <= 0) continue;
    // Without a team, points are kept if the event was visited and dropped if not. The board is
    // stored now, as the event names only boards of its current iteration.
    if (event->GetTeamForUser())
      Post(*event, points);
    else if (event->WasVisited())
      m_unassigned.Add({.event = event->m_reference,
                        .iteration = event->GetIteration(),
                        .points = points,
                        .board = event->GetTeamLeaderboard().GetScoreboard()});
  }
  return {};
}

bool TeamLeaderboardEvents::Points::Join(const Points& more) {
  // Points of different iterations must stay apart, as they belong to different boards. Within
  // one, 30 and 20 become a single entry of 50.
  if (more.event != event || more.iteration != iteration) return false;
  points = VexoMath::Sum(points, more.points);
  return true;
}

void TeamLeaderboardEvents::PostOnceAssigned(const Points& won, const Tell& tell) {
  const auto event = Get(won.event);
  if (!event) return tell(Delivery::Unknown);  // the tables may come the next time
  if (event->GetIteration() != won.iteration) return PostLate(event, won, tell);
  // The lambda holds its own reference to the event, which therefore lives until the answer is
  // there.
  event->AssignTeam(engine::Bind(this, [=, this](bool success) {
    if (success) Post(*event, won.points);
    tell(success ? Delivery::Arrived : Delivery::Unknown);
  }));
}

// The race has ended meanwhile. His points count as long as its boards take any.
void TeamLeaderboardEvents::PostLate(const std::shared_ptr<TeamLeaderboardEvent>& event, const Points& won,
                                     const Tell& tell) {
  // A board without an expiry counts as expired, and so does one that expires in this very second.
  // Asking for team 0 shows that the configuration exists and has teams, which AskForTeam relies
  // on.
  if (won.board.expiresAt.value_or(-1) <= m_game.m_time->UtcNow().ToUnix() || !event->GetTeam(0))
    return tell(Delivery::Refused);
  const auto post = [=, this](TeamErrorCode code, const std::optional<TeamResponse>& answer) {
    const auto team = code == TeamErrorCode::Ok ? event->GetTeam(answer->teamIndex) : std::nullopt;
    // Both boards come from the stored definition, because the event's own methods would name
    // those of the iteration that runs now.
    const LeaderboardDefinition teams(won.board);
    if (team)
      Post(*event, *team, {teams, teams.Beside(team->m_eventTeamData.teamName, TeamLeaderboardEvent::UserSource)},
           won.points);
    // Only a request without a usable answer stays undecided. An invalid index, or a team that the
    // tables don't have, is refused for good.
    tell(team ? Delivery::Arrived : code == TeamErrorCode::Unknown ? Delivery::Unknown : Delivery::Refused);
  };
  event->AskForTeam(won.iteration, won.board.endTime, engine::Bind(this, post));
}

void TeamLeaderboardEvents::Post(TeamLeaderboardEvent& event, int points) {
  const auto team = event.GetTeamForUser();
  const auto players = event.GetUserLeaderboard();
  if (team && players) Post(event, *team, {event.GetTeamLeaderboard(), *players}, points);
}

void TeamLeaderboardEvents::Post(const TeamLeaderboardEvent& event, const EventTeam& team, const TeamRace& race,
                                 int points) {
  const TeamScoreboardData teamData{event.m_leaderboardEventData->eventTeamConfig, team.m_teamIndex};
  auto& boards = *m_game.m_leaderboardController;
  boards.PostEvent(race.players, m_game.GetUserID(), m_game.GetScoreboardUserData(), points);
  // The same points count twice: 30 points go to the player under his user id and to his team
  // under its name. The text posted along lets a reader of the board find the team's record again.
  boards.PostEvent(race.teams, team.m_eventTeamData.teamName, teamData.Serialize(), points);
}

void TeamLeaderboardEvents::DownloadAssetBundles() {
  for (auto& event : GetActiveEvents()) {
    const std::string& bundle = event->m_leaderboardEventData->assetBundle;
    if (!bundle.empty()) m_game.m_assetController->DownloadAssetBundle(bundle);
  }
}
