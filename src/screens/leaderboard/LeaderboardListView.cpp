/*
 * Shows either the invitation to connect or the rows of one board. PopulateList builds the rows
 * anew each time, with the player on top if he isn't among the best, and then asks for the names
 * of all of them together. A successful connection swaps the panels and calls the refresh
 * function, so Setup must have stored it before.
 */
#include "screens/leaderboard/LeaderboardListView.h"

#include <algorithm>

#include "screens/base/LMCasualViewController.h"

COMPONENT_FIELDS(LeaderboardListView, m_EntryTemplate, m_PlayerEntry, m_newcomerEntry, m_leaderboardContainer, m_rows,
                 m_connectFacebook, m_fbConnectButton)

void LeaderboardListView::Setup(bool isFacebookConnected, std::function<void()> refreshLeaderboard) {
  m_refreshLeaderboard = std::move(refreshLeaderboard);
  ShowConnected(isFacebookConnected);
}

void LeaderboardListView::ShowConnected(bool isConnected) {
  m_leaderboardContainer->SetActive(isConnected);
  m_connectFacebook->SetActive(!isConnected);
}

void LeaderboardListView::Clear() {
  // Goes from last to first, so that taking one child away doesn't shift the ones still to be
  // destroyed.
  for (int i = m_rows->GetChildCount(); i-- > 0;) m_rows->GetChild(i)->Destroy();
  m_leaders.clear();
}

void LeaderboardListView::PopulateList(const Leaderboard& board, const std::string& userId, std::ptrdiff_t mostRows) {
  Clear();
  const auto isSelf = [&](const LeaderboardEntity& leader) { return leader.entityId == userId; };
  // A board shorter than mostRows is shown whole.
  const auto shown = board.Top.begin() + std::min(mostRows, std::ssize(board.Top));
  // The player's own row uses up one of the places: with five rows and the player at rank 12, the
  // list is he himself and then ranks 1 to 4.
  if (std::none_of(board.Top.begin(), shown, isSelf)) AddLeader(board.Self ? &*board.Self : nullptr, true);
  for (auto leader = board.Top.begin(); leader != shown && std::ssize(m_leaders) < mostRows; ++leader)
    AddLeader(&*leader, isSelf(*leader));
  LeaderboardEntry::LoadFacebookInfo(m_leaders);
}

void LeaderboardListView::AddLeader(const LeaderboardEntity* leader, bool isSelf) {
  // A leader without a rank or without data isn't shown as such. The player then gets a row
  // without a win if he has played before; otherwise the row is the newcomer's.
  const bool isRanked = leader && leader->rank != 0 && !leader->data.value_or("").empty();
  const auto self = isSelf && !isRanked ? LeaderboardEntry::GetSelfWithoutWin() : std::nullopt;
  // Points into the local self, which lives until the end of this method; Setup copies what it
  // needs and keeps no pointer.
  if (!isRanked) leader = self ? &*self : nullptr;
  const auto& look = !leader ? m_newcomerEntry : isSelf ? m_PlayerEntry : m_EntryTemplate;
  m_leaders.push_back(engine::Object::Copy(*look, m_rows.Get())->GetInChildren<LeaderboardEntry>());
  m_leaders.back()->Setup(leader);
}

void LeaderboardListView::OnFacebookConnectPressed() {
  // Off until the answer comes, so that one press starts one connection. A failure only turns the
  // button on again.
  m_fbConnectButton->SetState(false, LMColorPallettes::LMButton_Gray);
  GetObject().GetInParents<LMCasualViewController>()->FacebookConnect(engine::Bind(this, [this](bool success) {
    m_fbConnectButton->SetState(true, LMColorPallettes::LMButton_Blue);
    if (!success) return;
    ShowConnected(true);
    m_refreshLeaderboard();
  }));
}
