/*
 * Ties the top bar and the league view together as one page, and sets where the way back from it
 * leads.
 */
#pragma once
#include "screens/base/LMCasualViewController.h"
#include "screens/league/LeagueView.h"
#include "screens/topbar/HUDMenuView.h"

class LeagueViewController : public LMCasualViewController {
  COMPONENT(LeagueViewController, LMCasualViewController)
 public:
  void Initialize(CasualSceneController& parentController) override;
  void OnMenuBack() override;  // to the club's page

 private:
  engine::Linked<HUDMenuView> m_HUDMenuView;
  engine::Linked<LeagueView> m_leagueView;
};
