#pragma once
#include "screens/base/LMCasualSceneController.h"
#include "screens/base/LMCasualViewController.h"
#include "screens/goals/GoalsView.h"
#include "screens/topbar/HUDMenuView.h"
#include "ui/popups/OkPopup.h"
#include "ui/popups/RewardWindowQueue.h"

class GoalsSceneController : public LMCasualSceneController {
  COMPONENT(GoalsSceneController, LMCasualSceneController)
 public:
  void OnSceneLoaded() override;

 protected:
  std::string GetReportedName() const override;
};

class GoalsViewController : public LMCasualViewController {
  COMPONENT(GoalsViewController, LMCasualViewController)
 public:
  void Initialize(CasualSceneController& parentController) override;
  void OnMenuBack() override;  // to where the player came from
  void RefreshGoalData();
  void ShowPageOf(const std::string& goal) { m_goalsView->ShowPageOf(goal); }
  bool RedeemGoal(const ShownGoal& shown);  // pays it and shows what it brought

 private:
  void ShowRewards();
  void ShowNetworkError();

  engine::Handle<HUDMenuView> m_HUDMenuView;
  engine::Linked<GoalsView> m_goalsView;
  engine::Handle<NetworkErrorPopup> m_networkErrorPopup;
  LMRewardWindowQueue m_rewards{this};
};
