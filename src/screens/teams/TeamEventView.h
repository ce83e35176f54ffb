// The teams of an event by their rank, with the player's place in his own. It asks for the boards again and again, also
// when the race is over, since the last points may still be on their way.
#pragma once
#include "events/boards/LeaderboardController.h"
#include "events/teams/TeamLeaderboardEvent.h"
#include "screens/teams/TeamResultView.h"
#include "screens/teams/TeamRow.h"
#include "ui/texts/CountDownTimer.h"
#include "ui/views/CasualView.h"
#include "ui/widgets/LMButton.h"

class LumoraGame;

class TeamEventView : public CasualView {
  COMPONENT(TeamEventView, CasualView)
 public:
  enum class State { Waiting, NoTeam, Teams };
  void Setup(LumoraGame& game, std::shared_ptr<TeamLeaderboardEvent> event);
  void ShowState(State state);
  void ShowRace(const TeamRace& race, bool isOver);
  bool IsOver() const { return m_isOver; }
  bool HasPrize() const { return HasPlace() && (!m_result->GetObject().IsRunning() || m_brings->IsRunning()); }

 protected:
  void OnFrame(float seconds) override;

 private:
  bool HasPlace() const { return m_place > 0; }  // in his team
  void End();
  void AskForBoards();
  void ShowBoards(const Leaderboard& teams);
  void ShowPlace();
  void ShowResult(const Leaderboard& teams);
  void ShowWay();  // what counts, or what is left to do
  std::vector<int> PickTeams(const Leaderboard& teams) const;
  TeamRow& RowOf(int team);

  engine::Linked<engine::Object> m_waiting, m_noTeam, m_own, m_factorTile;
  engine::Linked<engine::Object> m_rows;
  engine::Template m_rowTemplate, m_ownRowTemplate;
  engine::Linked<TeamResultView> m_result;             // over the rows, once the race has one
  engine::Linked<engine::Object> m_counted, m_brings;  // then the player's prize has the place of what counts
  engine::Template m_wonTemplate;
  engine::Linked<engine::Image> m_sign;
  engine::Linked<LMText> m_timeText, m_placeText, m_teamText, m_factorText, m_objectiveText, m_goOnText;

  engine::Handle<LumoraGame> m_game;
  std::shared_ptr<TeamLeaderboardEvent> m_event;
  std::optional<EventCountDownTimer> m_timer;
  std::optional<TeamRace> m_race;
  std::optional<EventTeam> m_team;                    // the player's
  std::map<int, engine::Handle<TeamRow>> m_teamRows;  // by the team's index
  float m_untilNextQuestion = 0;
  int m_place = 0;
  bool m_isOver = false;
};
