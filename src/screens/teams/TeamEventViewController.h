// Asks for the player's team, and leads on to where he can do something for it.
#pragma once
#include "screens/base/LMCasualViewController.h"
#include "screens/teams/TeamEventView.h"
#include "screens/teams/TeamJoinView.h"
#include "screens/topbar/HUDMenuView.h"

class TeamEventViewController : public LMCasualViewController {
  COMPONENT(TeamEventViewController, LMCasualViewController)
  HANDLERS(TeamEventViewController, AskForTeam, GoOn)
 public:
  void Initialize(CasualSceneController& parentController) override;
  void OnMenuBack() override;  // to the lobby
  void AskForTeam();
  void GoOn();  // to a round, or to the prize

 private:
  std::optional<TeamRace> GetResult() const;
  void OnTeamKnown();

  engine::Linked<HUDMenuView> m_HUDMenuView;
  engine::Linked<engine::Image> m_backgroundImage;
  engine::Linked<LMText> m_headerText;
  engine::Linked<TeamEventView> m_eventView;
  engine::Linked<TeamJoinView> m_joinView;
  std::shared_ptr<TeamLeaderboardEvent> m_event;
};
