#pragma once
#include "events/boards/LeaderboardController.h"
#include "events/goals/Missions.h"
#include "events/live/GameEvent.h"
#include "events/teams/EventTeams.h"
#include "events/teams/TeamsController.h"
#include "refdata/rewards/RewardScaleSet.h"

// The boards of one iteration of an event. They outlast it.
struct TeamRace {
  LeaderboardDefinition teams, players;  // the latter of the player's team, whose name is their key
};

// An event in which players score for themselves and for the team that they were given.
class TeamLeaderboardEvent : public GameEvent, public engine::Living {
 public:
  static constexpr const char* UserSource = "leaderboard_event_user";
  static constexpr const char* TeamSource = "leaderboard_event_team";
  static constexpr const char* TeamKey = "team";  // of the board on which teams are ranked

  TeamLeaderboardEvent(CasualGame& game, std::shared_ptr<const RDTeamLeaderboardEvent> record);
  const std::shared_ptr<const RDTeamLeaderboardEvent> m_leaderboardEventData;
  const std::string& GetStartNotification() const { return m_leaderboardEventData->startNotification; }
  const std::string& GetEndNotification() const { return m_leaderboardEventData->endNotification; }

  bool IsResourceActive(bool ignoreLevelGate = false) override;  // for those who are on leaderboards at all
  bool IsAvailableOffline() const override;  // for who has a team: his rounds count, and are sent later
  int ProcessSignal(const Signal& signal) const { return m_missionFilter ? m_missionFilter(signal) : 0; }

  // Asks for the player's team. Until he has one he scores nothing, and he needs one for each iteration.
  void AssignTeam(std::function<void(bool success)> callback);
  // The same for an iteration that may be over: then nobody gets a new one.
  void AskForTeam(int iteration, int endTime, TeamsController::OnTeam callback) const;
  bool IsNewAssignment() const { return m_newTeamAssignment; }
  std::optional<EventTeam> GetTeamForUser() const;
  std::vector<EventTeam> GetTeams() const;
  std::optional<EventTeam> GetTeam(int index) const;
  std::optional<EventTeam> GetTeam(const std::string& name) const;

  // Whether the player has seen the event's page since it began: in this run, or on this device with his team.
  bool WasVisited();
  void NoteVisit() { m_visited = GetIteration(); }
  // True once on a device: to tell him of his team. What the service calls new may have been lost on the way.
  bool TakeWelcome();

  // ---------- boards of this iteration
  std::optional<LeaderboardDefinition> GetUserLeaderboard();  // the players of his team; none without one
  LeaderboardDefinition GetTeamLeaderboard();                 // the teams
  LeaderboardDefinition GetLeaderboardForTeam(const EventTeam& team);

  // ---------- how it ends
  std::optional<TeamRace> GetRace() const { return m_race; }  // the one he has a team in, or had when it ended
  // A race that is over and has brought him a prize, until he has seen how it ended.
  std::optional<TeamRace> GetUnseenResult() const;
  void NoteSeenResult(const TeamRace& race, bool isWhole);  // one without scores comes again in the next run
  // What a rank of the team brings, times the factor of the player's rank within it.
  std::optional<RewardGroup> GetPrize(int teamRank, float factor) const;
  float GetPrizeFactor(int rank) const { return m_userScaleSet.GetScalarForBoundsValue(rank, 0); }
  void GrantLeaderboardRewards(const LeaderboardDefinition& leaderboard, int rank);

 protected:
  void OnIterationChanged(int newIteration, int lastIteration) override;

 private:
  void SetTeam(int index, bool isNew);
  std::string SettingOf(const char* what) const;
  const std::optional<EventTeamConfig> m_eventTeamConfig;
  const MissionFilter m_missionFilter;
  const std::optional<RewardScaleSet> m_rewards;  // by the rank of the team
  const ScaleSet m_userScaleSet;                  // by the rank within the team
  int m_userTeamIndex = -1;
  std::optional<TeamRace> m_race;
  bool m_newTeamAssignment = true;
  // Of this run, since a full disk remembers nothing: the page would come again whenever he has closed it.
  int m_visited = -1, m_welcomed = -1;  // the iterations
  std::string m_seen;                   // the player's board
};
