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
  void TriggerPopups();  // those of new levels

  // ---------- the ways on
  // Whoever is quick hears first which levels he has reached, and then goes where he wanted to.
  void GoOn(std::function<void()> way);
  bool IsPlayerBusy() const override;
  int GetReplayCurrencyCost() const;
  void ReplayGame();     // at once: nobody may be there to hear anything
  void TellIfOffline();  // why an event's stage rests
  void OnMenuBack() override { GoToSetup(); }
  void GoToSetup();
  void GoToGoals();
  void GoToStageMastery();
  void GoToLeaderboard();
  void OnMenuBackToLobby();

 private:
  void GoTo(Scenes scene, SceneParameters parameters = {});
  void SetupTopBar();
  void CheckGoalProgress();

  engine::Linked<HUDMenuView> m_HUDMenuView;
  engine::Linked<GameSummaryView> m_summaryView;
  std::string m_completedGoal;  // the first that can be collected
  bool m_showingCoinStore = false;
  bool m_isTellingNews = false;
  std::function<void()> m_wayOn;  // once he has heard all
};
