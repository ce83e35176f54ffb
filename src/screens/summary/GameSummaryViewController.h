// The ways on from a round's summary, and what has to be done once for every finished round.
#pragma once
#include "screens/base/LMCasualViewController.h"
#include "screens/summary/GameSummaryView.h"
#include "screens/topbar/HUDMenuView.h"

class GameSummaryViewController : public LMCasualViewController {
  COMPONENT(GameSummaryViewController, LMCasualViewController)
  HANDLERS(GameSummaryViewController, GoToStageMastery, GoToLeaderboard)
 public:
  void Initialize(CasualSceneController& parentController) override;

  // ---------- when the summary has been counted, or was skipped
  void RefreshTopBar(bool animate);
  void TriggerPopups();  // those of a new level

  // ---------- the ways on
  int GetReplayCurrencyCost() const;
  void ReplayGame();
  void TellIfOffline();  // why an event's stage rests
  void OnMenuBack() override { GoToSetup(); }
  void GoToSetup();
  void GoToGoals();
  void GoToStageMastery();
  void GoToLeaderboard();
  void OnMenuBackToLobby();

 private:
  void SetupTopBar();
  void CheckGoalProgress();

  engine::Linked<HUDMenuView> m_HUDMenuView;
  engine::Linked<GameSummaryView> m_summaryView;
  bool m_showingCoinStore = false;
};
