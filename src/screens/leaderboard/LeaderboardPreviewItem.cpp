#include "screens/leaderboard/LeaderboardPreviewItem.h"

#include <algorithm>

#include "core/LumoraGame.h"
#include "events/boards/GlobalLeaderboards.h"
#include "screens/base/LMCasualViewController.h"
#include "stages/StagesController.h"

COMPONENT_FIELDS(LeaderboardPreviewItem, m_LeaderboardPanel, m_leaderboardAltPanel, m_leaderboardFBPanel,
                 m_fbConnectButton, m_rows, m_entryTemplate, m_highightedEntryTemplate)

void LeaderboardPreviewItem::Setup(LumoraGame& game, const StageData& stageData, bool isAfterRound) {
  m_game = &game;
  m_isAfterRound = isAfterRound;
  const bool isEnabled = game.IsOnlineAndTimeValid() && stageData.HasLeaderboards();
  if (m_leaderboardAltPanel) m_leaderboardAltPanel->SetActive(!isEnabled);
  m_LeaderboardPanel->SetActive(isEnabled);
  m_leaderboardFBPanel->SetActive(false);
  if (!isEnabled) return;
  auto boards = game.m_stages->GetLeaderboards(stageData);
  if (boards.empty()) boards = game.m_globalLeaderboards->GetAll();
  if (!boards.empty()) m_leaderboard = {boards.front().m_leaderboard};
  ShowConnected(game.IsFacebookConnected());
  m_isDue = true;
}

void LeaderboardPreviewItem::OnFrame(float /*seconds*/) {
  if (!m_isDue || m_game->m_scoreboards->IsPosting()) return;
  m_isDue = false;
  RefreshLeaderboards();
}

void LeaderboardPreviewItem::ShowConnected(bool isConnected) {
  m_leaderboardFBPanel->SetActive(!isConnected);
  m_rows->SetActive(isConnected);
}

void LeaderboardPreviewItem::RefreshLeaderboards() {
  const std::string userId = m_game->GetUserID();
  m_game->m_leaderboardController->QueryEntriesForLeaderboards(
      m_leaderboard, {userId},
      engine::Bind(this,
                   [this, userId](auto& results) {
                     const auto found = results.find(userId);
                     if (found != results.end() && !found->second.empty())
                       ShowLeaderboard(found->second.front(), userId);
                   }),
      LeaderboardController::DefaultRows, m_isAfterRound ? 0 : ScoreboardController::DefaultCacheDuration);
}

void LeaderboardPreviewItem::ShowLeaderboard(const Leaderboard& board, const std::string& userId) {
  for (auto& entry : m_entries)
    if (entry) entry->GetObject().Destroy();
  m_entries.clear();
  const auto isSelf = [&](const LeaderboardEntity& leader) { return leader.entityId == userId; };
  const auto shown = std::min<std::ptrdiff_t>(mc_nDisplayRows, std::ssize(board.Top));
  const bool isAmongThem = std::any_of(board.Top.begin(), board.Top.begin() + shown, isSelf);
  if (!isAmongThem) AddEntry(board.Self ? &*board.Self : nullptr, true);
  for (auto& leader : board.Top) {
    if (std::ssize(m_entries) == mc_nDisplayRows) break;
    AddEntry(&leader, isSelf(leader));
  }
  LeaderboardEntry::LoadFacebookInfo(m_entries);
}

void LeaderboardPreviewItem::AddEntry(const LeaderboardEntity* leader, bool isSelf) {
  const bool isRanked = leader && leader->rank != 0 && leader->data;
  const auto self = isSelf && !isRanked ? LeaderboardEntry::GetSelfWithoutWin() : std::nullopt;
  if (!isRanked) leader = self ? &*self : nullptr;
  auto* row = engine::Object::Copy(*(isSelf ? m_highightedEntryTemplate : m_entryTemplate), m_rows.Get());
  m_entries.push_back(row->GetInChildren<LeaderboardEntry>());
  m_entries.back()->Setup(leader);
}

void LeaderboardPreviewItem::OnFacebookConnectPressed() {
  m_fbConnectButton->SetState(false, LMColorPallettes::LMButton_Gray);
  GetObject().GetInParents<LMCasualViewController>()->FacebookConnect(engine::Bind(this, [this](bool success) {
    m_fbConnectButton->SetState(true, LMColorPallettes::LMButton_Blue);
    if (!success) return;
    ShowConnected(true);
    RefreshLeaderboards();
  }));
}
