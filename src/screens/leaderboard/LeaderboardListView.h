// The players of one board, or the way to become one of them.
#pragma once
#include "screens/leaderboard/LeaderboardEntry.h"
#include "ui/views/CasualView.h"
#include "ui/widgets/LMButton.h"

class LeaderboardListView : public CasualView {
  COMPONENT(LeaderboardListView, CasualView)
  HANDLERS(LeaderboardListView, OnFacebookConnectPressed)
 public:
  void Setup(bool isFacebookConnected, std::function<void()> refreshLeaderboard);
  void PopulateList(const Leaderboard& board, const std::string& userId);
  void Clear();
  void OnFacebookConnectPressed();

 private:
  void AddLeader(const LeaderboardEntity* leader, bool isSelf);
  void ShowConnected(bool isConnected);

  engine::Template m_PlayerEntry, m_EntryTemplate;  // the player's own row, and those of all others
  engine::Linked<engine::Object> m_leaderboardContainer, m_rows, m_connectFacebook;
  engine::Linked<LMButton> m_fbConnectButton;
  std::vector<engine::Handle<LeaderboardEntry>> m_leaders;
  std::function<void()> m_refreshLeaderboard;
};
