#include "screens/teams/TeamEventView.h"

#include <algorithm>

#include "core/LumoraGame.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(TeamEventView, m_waiting, m_noTeam, m_own, m_factorTile, m_rows, m_rowTemplate, m_ownRowTemplate,
                 m_sign, m_timeText, m_placeText, m_teamText, m_factorText, m_objectiveText, m_goOnText)

void TeamEventView::Setup(LumoraGame& game, std::shared_ptr<TeamLeaderboardEvent> event) {
  m_game = &game;
  m_event = std::move(event);
  m_timer.emplace(m_event->ResourceEndTime(), game.m_time);
  m_objectiveText->SetText(m_event->m_leaderboardEventData->objectiveDisplayName, true);
}

void TeamEventView::ShowState(State state) {
  m_waiting->SetActive(state == State::Waiting);
  m_noTeam->SetActive(state == State::NoTeam);
  m_rows->SetActive(state == State::Teams);
  m_own->SetActive(state == State::Teams);
}

void TeamEventView::ShowTeams() {
  m_team = m_event->GetTeamForUser();
  const auto players = m_event->GetUserLeaderboard();
  if (!m_team || !players) return ShowState(State::NoTeam);
  m_boards = {m_event->GetTeamLeaderboard(), *players};
  for (auto& team : m_event->GetTeams()) {
    const auto& row = team.m_teamIndex == m_team->m_teamIndex ? m_ownRowTemplate : m_rowTemplate;
    m_teamRows.emplace_back(engine::Object::Copy(*row, m_rows.Get())->Get<TeamRow>());
    m_teamRows.back()->Setup(team);
  }
  ShowPicture(m_sign, m_team->m_eventTeamData.teamSmallImagePath);
  ShowPlace();
  ShowState(State::Teams);
  AskForBoards();
}

void TeamEventView::OnFrame(float seconds) {
  if (!m_timer) return;
  m_timeText->SetText(m_timer->GetTimerString(), false);
  if (m_boards.empty()) return;
  if (!m_isOver && m_timer->GetSecondsUntilTarget() <= 0) ShowEnd();
  if ((m_untilNextQuestion -= seconds) < 0) AskForBoards();
}

// The last points may still be on their way, so the boards are asked for again also then.
void TeamEventView::ShowEnd() {
  m_isOver = true;
  m_untilNextQuestion = 0;
  m_objectiveText->GetObject().GetParent()->SetActive(HasPlace());
  m_objectiveText->SetText("Your prize is on its way to your inbox!", true);
  m_goOnText->SetText(HasPlace() ? "Inbox" : "OK", true);
}

// ---------- the boards

void TeamEventView::AskForBoards() {
  constexpr float kBetweenQuestions = 20;  // seconds
  m_untilNextQuestion = kBetweenQuestions;
  const std::string userId = m_game->GetUserID();
  m_game->m_leaderboardController->QueryEntriesForLeaderboards(
      m_boards, {userId},
      engine::Bind(this,
                   [this, userId](auto& results) {
                     const auto found = results.find(userId);
                     if (found == results.end() || found->second.size() != 2) return;  // what is known stays
                     const auto& self = found->second[1].Self;
                     m_place = self ? self->rank : 0;
                     ShowPlace();
                     ShowBoards(found->second[0]);
                   }),
      LeaderboardController::DefaultRows, 0);
}

void TeamEventView::ShowBoards(const Leaderboard& teams) {
  constexpr float kLeader = 0.92f;  // of the way, so that there is always more of it
  const float factor = HasPlace() ? m_event->GetPrizeFactor(m_place) : 1;
  int position = 0;
  for (auto& entity : teams.Top) {  // the best comes first
    const auto team = m_event->GetTeam(entity.entityId.value_or(""));
    if (!team) continue;
    const float share = float(entity.score) / float(std::max<std::int64_t>(1, teams.Top.front().score));
    auto& row = *m_teamRows[std::size_t(team->m_teamIndex)];
    row.Show({entity.rank, entity.score, kLeader * share, m_event->GetPrize(entity.rank, factor)});
    row.GetObject().SetSiblingIndex(position++);
  }
}

void TeamEventView::ShowPlace() {
  m_placeText->SetText(HasPlace() ? "#" + std::to_string(m_place) : m_team->m_eventTeamData.teamName, !HasPlace());
  m_teamText->SetText(HasPlace() ? "in your team" : "Your Team", true);
  m_factorTile->SetActive(HasPlace());
  if (HasPlace()) m_factorText->SetText(fmt::format("x{:g}", m_event->GetPrizeFactor(m_place)), false);
}
