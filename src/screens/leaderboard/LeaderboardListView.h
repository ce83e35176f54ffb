// The players of one board, or the way to become one of them.
#pragma once
#include "screens/leaderboard/LeaderboardEntry.h"
#include "ui/widgets/LMButton.h"

class LeaderboardListView : public engine::Component {
  COMPONENT(LeaderboardListView, engine::Component)
  HANDLERS(LeaderboardListView, OnFacebookConnectPressed)
 public:
  void Setup(bool isFacebookConnected, std::function<void()> refreshLeaderboard);
  // The best so many; the player comes first where he isn't among them.
  void PopulateList(const Leaderboard& board, const std::string& userId, std::ptrdiff_t mostRows);
  void Clear();
  void OnFacebookConnectPressed();

 private:
  void AddLeader(const LeaderboardEntity* leader, bool isSelf);
  void ShowConnected(bool isConnected);

  engine::Template m_EntryTemplate, m_PlayerEntry, m_newcomerEntry;  // others, the player, and who has yet to play
  engine::Linked<engine::Object> m_leaderboardContainer, m_rows, m_connectFacebook;
  engine::Linked<LMButton> m_fbConnectButton;
  std::vector<engine::Handle<LeaderboardEntry>> m_leaders;
  std::function<void()> m_refreshLeaderboard;
};
