#pragma once
#include "screens/base/LMCasualViewController.h"
#include "screens/leaderboard/LeaderboardView.h"
#include "screens/topbar/HUDMenuView.h"

class LeaderboardViewController : public LMCasualViewController {
  COMPONENT(LeaderboardViewController, LMCasualViewController)
 public:
  void Initialize(CasualSceneController& parentController) override;
  void OnMenuBack() override;  // to where the player came from

 private:
  std::vector<PrizedLeaderboard> FindLeaderboards() const;
  bool IsFromStage() const;  // before or after a round

  engine::Linked<HUDMenuView> m_HUDMenuView;
  engine::Linked<LeaderboardView> m_leaderboardView;
  std::shared_ptr<CollectionEvent> m_event;  // whose board is shown; none: those of a stage, or of all players
};
