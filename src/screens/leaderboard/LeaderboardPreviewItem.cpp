/*
 * Shows a board beside a round, or another panel where there is none. Setup only marks the query
 * as due; OnFrame sends it once no score is being posted, and gives up on the board when patience
 * runs out. An answer that comes later still brings the board back.
 */
#include "screens/leaderboard/LeaderboardPreviewItem.h"

#include "core/LumoraGame.h"
#include "events/boards/GlobalLeaderboards.h"
#include "stages/StagesController.h"

COMPONENT_FIELDS(LeaderboardPreviewItem, m_LeaderboardPanel, m_leaderboardAltPanel, m_players)

static constexpr float kPatience = 4;

void LeaderboardPreviewItem::Setup(LumoraGame& game, const StageData& stageData, bool isAfterRound) {
  m_game = &game;
  m_isAfterRound = isAfterRound;
  const bool isEnabled = game.IsOnlineAndTimeValid() && stageData.HasLeaderboards();
  // Also sets the patience to 0, so it must come before the countdown is started below.
  ShowBoard(isEnabled);
  if (!isEnabled) return;
  auto boards = game.m_stages->GetLeaderboards(stageData);
  // A stage without boards of its own falls back on the global ones.
  if (boards.empty()) boards = game.m_globalLeaderboards->GetAll();
  if (!boards.empty()) m_leaderboard = {boards.front().m_leaderboard};
  m_players->Setup(game.IsFacebookConnected(), engine::Bind(this, [this] { RefreshLeaderboards(); }));
  // Without a connection no countdown runs, and the invitation to connect stays.
  m_patience = game.IsFacebookConnected() ? kPatience : 0;
  m_isDue = true;
}

void LeaderboardPreviewItem::ShowBoard(bool hasBoard) {
  m_patience = 0;
  m_LeaderboardPanel->SetActive(hasBoard);
  if (m_leaderboardAltPanel) m_leaderboardAltPanel->SetActive(!hasBoard);
}

void LeaderboardPreviewItem::OnFrame(float seconds) {
  if (m_isDue && !m_game->m_leaderboardController->IsPosting()) {
    m_isDue = false;
    RefreshLeaderboards();
  }
  // Patience above 0 is the sign of a running countdown, so the panels are swapped once, when it
  // is used up.
  if (m_patience > 0 && (m_patience -= seconds) <= 0) ShowBoard(false);  // until there is an answer
}

void LeaderboardPreviewItem::RefreshLeaderboards() {
  const std::string userId = m_game->GetUserID();
  // After a round the cache duration is 0, so that the rows aren't those from before it.
  m_game->m_leaderboardController->QueryEntriesForLeaderboards(
      m_leaderboard, {userId},
      engine::Bind(this,
                   [this, userId](auto& results) {
                     const auto found = results.find(userId);
                     // An answer without a board changes nothing; a countdown still running goes
                     // on and then hides the panel.
                     if (found == results.end() || found->second.empty()) return;
                     // Ends the countdown as well, before the rows are filled.
                     ShowBoard(true);
                     m_players->PopulateList(found->second.front(), userId, mc_nDisplayRows);
                   }),
      LeaderboardController::DefaultRows, m_isAfterRound ? 0 : ScoreboardController::DefaultCacheDuration);
}
