/*
 * Opens the league page under a top bar whose back button leads to the club tab of the profile.
 * The view is set up before the base class, and the same way back serves the online-only check.
 */
#include "screens/league/LeagueViewController.h"

#include "core/LumoraGame.h"

COMPONENT_FIELDS(LeagueViewController, m_HUDMenuView, m_leagueView)

void LeagueViewController::Initialize(CasualSceneController& parentController) {
  SetActiveGame(parentController.m_ActiveGame.Get());
  const auto goBack = engine::Bind(this, [this] { OnMenuBack(); });
  m_HUDMenuView->ShowWithBackButton(*this, goBack);
  m_leagueView->Setup(*m_Lumora);
  LMCasualViewController::Initialize(parentController);
  if (CheckGameStatus()) SetViewAsOnlineOnly(goBack);
}

void LeagueViewController::OnMenuBack() {
  LeaveFor(Scenes::UserProfile, {}, SceneParameters{{LumoraGame::PARAM_PROFILE_TAB, std::string("Club")}});
}
