/*
 * Shows boards with their players and prizes, one period at a time. Setup finds the boards,
 * registers the tabs and asks for the entries; the answer lands in m_data, which runs parallel to
 * m_leaderboards, and ShowPeriod draws the same index of both. OnFrame counts down to the end of
 * the board in sight and lets BeginAnew swap in new boards once one is over.
 */
#include "screens/leaderboard/LeaderboardView.h"

#include "core/LumoraGame.h"
#include "engine/base/Log.h"
#include "events/boards/LeaderboardController.h"
#include "ui/texts/CountDownTimer.h"

COMPONENT_FIELDS(LeaderboardView, m_globalTab, m_prizesTab, m_globalView, m_players, m_prizeView, m_DailyToggle,
                 m_WeeklyToggle, m_RefreshText, m_periods, m_event, m_eventName, m_clubsTab, m_clubsView, m_waiting,
                 m_missing)

void LeaderboardView::Setup(LumoraGame& game, FindBoards findBoards) {
  m_game = &game;
  m_findBoards = std::move(findBoards);
  m_leaderboards = m_findBoards();
  m_players->Setup(game.IsFacebookConnected(), engine::Bind(this, [this] { RefreshLeaderboards(); }));
  RegisterPanel("Global", m_globalView.Get(), m_globalTab.Get(), true);
  RegisterPanel("Prizes", m_prizeView.Get(), m_prizesTab.Get(), false);
  // On a first Setup m_data is still empty, so this shows just the prizes; the players follow with
  // the answer.
  ShowPeriod(true);
  RefreshLeaderboards();
}

void LeaderboardView::Setup(LumoraGame& game, const std::shared_ptr<CollectionEvent>& event) {
  // The event's one board takes place 0, the daily one, which the general Setup puts in focus.
  Setup(game, [event] { return std::vector{event->GetUserLeaderboard()}; });
  m_periods->SetActive(false);
  m_event->SetActive(true);
  m_eventName->SetText(event->m_art->displayName, true);
  if (!event->HasClubLeaderboards() || !game.m_leaderboardController->CanPostToLeaderboards()) return;
  m_clubsView->Setup(game, event);
  RegisterPanel("Clubs", m_clubsView.Get(), m_clubsTab.Get(), false);
}

void LeaderboardView::RefreshLeaderboards() {
  if (!m_game->m_leaderboardController->CanPostToLeaderboards()) return;
  m_missing->SetActive(false);
  m_waiting->SetActive(m_data.empty());
  std::vector<LeaderboardDefinition> definitions;
  for (auto& board : m_leaderboards) definitions.push_back(board.m_leaderboard);
  const std::string userId = m_game->GetUserID();
  m_game->m_leaderboardController->QueryEntriesForLeaderboards(
      definitions, {userId}, engine::Bind(this, [this, userId, question = ++m_question](auto& results) {
        // An answer counts only while its number is the last one given out. If query 3 has left
        // before query 2 answers, 2 no longer equals m_question and the answer is dropped.
        if (question != m_question) return;  // it was asked of yesterday's boards
        m_waiting->SetActive(false);
        const auto found = results.find(userId);
        if (found == results.end() || found->second.size() != m_leaderboards.size()) {
          // Players from an earlier answer stay in sight after a failure; this note appears only
          // when there are none.
          m_missing->SetActive(m_data.empty());
          return engine::LogError("Invalid leaderboard data");
        }
        m_data = found->second;
        ShowPeriod(m_DailyToggle->HasFocus());
      }));
}

void LeaderboardView::ShowPeriod(bool isDaily) {
  m_DailyToggle->SetFocus(isDaily);
  m_WeeklyToggle->SetFocus(!isDaily);
  const std::size_t place = isDaily ? 0 : 1;
  m_prizeView->PopulateRewards(place < m_leaderboards.size() ? m_leaderboards[place].m_rewards : std::nullopt);
  if (place < m_data.size()) m_players->PopulateList(m_data[place], m_game->GetUserID(), PTRDIFF_MAX);
}

void LeaderboardView::BeginAnew() {
  const auto isOver = [now = m_game->GetTime()](const PrizedLeaderboard& board) {
    return board.m_leaderboard.GetScoreboard().endTime <= now;
  };
  if (std::ranges::none_of(m_leaderboards, isOver)) return;
  auto boards = m_findBoards();
  // Boards that are over already aren't taken, or each frame would clear the players and send a
  // new query.
  if (boards.empty() || std::ranges::any_of(boards, isOver)) return;  // an event doesn't come again
  m_leaderboards = std::move(boards);
  // Cleared before ShowPeriod, so that the new prizes don't stand beside the old players.
  m_data.clear();
  m_players->Clear();
  ShowPeriod(m_DailyToggle->HasFocus());
  RefreshLeaderboards();
}

void LeaderboardView::OnFrame(float /*seconds*/) {
  BeginAnew();
  const std::size_t place = m_DailyToggle->HasFocus() ? 0 : 1;
  if (place >= m_leaderboards.size()) return;
  const CountDownTimer timer(engine::DateTime::FromUnix(m_leaderboards[place].m_leaderboard.GetScoreboard().endTime),
                             m_game->m_time);
  m_RefreshText->ShowWords(timer.GetTimerString());
}
