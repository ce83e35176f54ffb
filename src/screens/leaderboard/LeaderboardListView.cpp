#include "screens/leaderboard/LeaderboardListView.h"

#include <algorithm>

#include "screens/base/LMCasualViewController.h"

COMPONENT_FIELDS(LeaderboardListView, m_PlayerEntry, m_EntryTemplate, m_leaderboardContainer, m_rows, m_connectFacebook,
                 m_fbConnectButton)

void LeaderboardListView::Setup(bool isFacebookConnected, std::function<void()> refreshLeaderboard) {
  m_refreshLeaderboard = std::move(refreshLeaderboard);
  ShowConnected(isFacebookConnected);
}

void LeaderboardListView::ShowConnected(bool isConnected) {
  m_leaderboardContainer->SetActive(isConnected);
  m_connectFacebook->SetActive(!isConnected);
}

void LeaderboardListView::PopulateList(const Leaderboard& board, const std::string& userId) {
  Clear();
  const auto isSelf = [&](const LeaderboardEntity& leader) { return leader.entityId == userId; };
  if (board.Self && std::ranges::none_of(board.Top, isSelf)) AddLeader(&*board.Self, true);
  for (auto& leader : board.Top) AddLeader(&leader, isSelf(leader));
  if (m_leaders.empty()) AddLeader(nullptr, false);
  LeaderboardEntry::LoadFacebookInfo(m_leaders);
}

void LeaderboardListView::Clear() {
  for (auto& leader : m_leaders)
    if (leader) leader->GetObject().Destroy();
  m_leaders.clear();
}

void LeaderboardListView::AddLeader(const LeaderboardEntity* leader, bool isSelf) {
  const bool isRanked = leader && leader->rank != 0 && !leader->data.value_or("").empty();
  const auto self = isSelf && !isRanked ? LeaderboardEntry::GetSelfWithoutWin() : std::nullopt;
  if (!isRanked) leader = self ? &*self : nullptr;
  auto* row = engine::Object::Copy(*(leader && isSelf ? m_PlayerEntry : m_EntryTemplate), m_rows.Get());
  m_leaders.push_back(row->GetInChildren<LeaderboardEntry>());
  m_leaders.back()->Setup(leader);
}

void LeaderboardListView::OnFacebookConnectPressed() {
  m_fbConnectButton->SetState(false, LMColorPallettes::LMButton_Gray);
  GetObject().GetInParents<LMCasualViewController>()->FacebookConnect(engine::Bind(this, [this](bool success) {
    m_fbConnectButton->SetState(true, LMColorPallettes::LMButton_Blue);
    if (!success) return;
    ShowConnected(true);
    m_refreshLeaderboard();
  }));
}
