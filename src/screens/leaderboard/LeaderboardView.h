// Two boards, of today and of this week, with their players and prizes as tabs; or the one of a collection event, which
// may have clubs, too.
#pragma once
#include "events/boards/PrizedLeaderboard.h"
#include "screens/leaderboard/ClubBoardView.h"
#include "screens/leaderboard/LeaderboardListView.h"
#include "screens/leaderboard/LeaderboardPrizeListView.h"
#include "ui/views/CasualTabbedView.h"

class LumoraGame;

class LeaderboardView : public CasualTabbedView<LMTabButton> {
  COMPONENT(LeaderboardView, CasualView)
  HANDLERS(LeaderboardView, OnGlobalTabClicked, OnClubsTabClicked, OnPrizesTabClicked, OnDailyToggleClicked,
           OnWeeklyToggleClicked, OnRetryClicked)
 public:
  // The daily board comes first. Once one is over, they are asked for again: a new day has begun.
  using FindBoards = std::function<std::vector<PrizedLeaderboard>()>;
  void Setup(LumoraGame& game, FindBoards findBoards);
  void Setup(LumoraGame& game, const std::shared_ptr<CollectionEvent>& event);
  void OnGlobalTabClicked() { SwitchPanel("Global"); }
  void OnClubsTabClicked() { SwitchPanel("Clubs"); }
  void OnPrizesTabClicked() { SwitchPanel("Prizes"); }
  void OnDailyToggleClicked() { ShowPeriod(true); }
  void OnWeeklyToggleClicked() { ShowPeriod(false); }
  void OnRetryClicked() { RefreshLeaderboards(); }

 protected:
  void OnFrame(float seconds) override;

 private:
  void RefreshLeaderboards();
  void ShowPeriod(bool isDaily);
  void BeginAnew();

  engine::Linked<LMTabButton> m_globalTab, m_prizesTab, m_DailyToggle, m_WeeklyToggle;
  engine::Linked<CasualView> m_globalView;
  engine::Linked<LeaderboardListView> m_players;  // in it
  engine::Linked<LeaderboardPrizeListView> m_prizeView;
  engine::Linked<LMText> m_RefreshText;
  engine::Linked<engine::Object> m_waiting, m_missing;  // in place of the players
  engine::Linked<engine::Object> m_periods, m_event;    // one of them
  engine::Linked<LMText> m_eventName;
  engine::Linked<LMTabButton> m_clubsTab;
  engine::Linked<ClubBoardView> m_clubsView;
  engine::Handle<LumoraGame> m_game;
  FindBoards m_findBoards;
  std::vector<PrizedLeaderboard> m_leaderboards;
  std::vector<Leaderboard> m_data;  // what the service said of them
  int m_question = 0;               // the last one
};
