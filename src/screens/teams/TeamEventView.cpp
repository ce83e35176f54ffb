#include "screens/teams/TeamEventView.h"

#include <algorithm>

#include "core/LumoraGame.h"
#include "ui/sound/LMSoundController.h"
#include "ui/texts/Translate.h"
#include "ui/widgets/Picture.h"
#include "ui/widgets/RewardAmount.h"

COMPONENT_FIELDS(TeamEventView, m_waiting, m_noTeam, m_own, m_factorTile, m_rows, m_rowTemplate, m_ownRowTemplate,
                 m_result, m_counted, m_brings, m_wonTemplate, m_sign, m_timeText, m_placeText, m_teamText,
                 m_factorText, m_objectiveText, m_goOnText)

void TeamEventView::Setup(LumoraGame& game, std::shared_ptr<TeamLeaderboardEvent> event) {
  m_game = &game;
  m_event = std::move(event);
  m_timer.emplace(m_event->ResourceEndTime(), game.m_time);
}

void TeamEventView::ShowState(State state) {
  m_waiting->SetActive(state == State::Waiting);
  m_noTeam->SetActive(state == State::NoTeam);
  m_rows->SetActive(state == State::Teams);
  m_own->SetActive(state == State::Teams);
}

void TeamEventView::ShowRace(const TeamRace& race, bool isOver) {
  m_team = m_event->GetTeam(race.players.Key());
  if (!m_team) return ShowState(State::NoTeam);
  m_race = race;
  if (isOver) {
    m_timer->UpdateTargetTime(engine::DateTime());
    End();
  }
  for (const int team : PickTeams({{}, {}})) RowOf(team);
  ShowPicture(m_sign, m_team->m_eventTeamData.teamSmallImagePath);
  ShowPlace();
  ShowState(State::Teams);
  AskForBoards();
}

void TeamEventView::End() {
  constexpr int kRace = 1;
  m_isOver = true;
  m_game->audioController->FireSoundEvent(LMSoundEvents::EventKey::OnResult, kRace);
}

void TeamEventView::OnFrame(float seconds) {
  constexpr float kLastPoints = 3;  // seconds, in which they arrive from all players
  if (!m_timer) return;
  const auto left = m_timer->GetRemaining();
  m_timeText->ShowWords(left > engine::TimeSpan() ? CountDownTimer::FormatBriefly(left) : m_timer->GetTimerString());
  if (!m_race) return;
  if (!m_isOver && m_timer->GetSecondsUntilTarget() <= 0) {
    End();
    m_untilNextQuestion = kLastPoints;
    ShowWay();
  }
  if ((m_untilNextQuestion -= seconds) < 0) AskForBoards();
}

// ---------- the boards

void TeamEventView::AskForBoards() {
  constexpr float kBetweenQuestions = 20;  // seconds
  m_untilNextQuestion = kBetweenQuestions;
  const std::string userId = m_game->GetUserID();
  if (m_isOver) m_game->m_leaderboardController->CheckForLeaderboardResults(userId);  // sends his prize
  m_game->m_leaderboardController->QueryEntriesForLeaderboards(
      {m_race->teams, m_race->players}, {userId},
      engine::Bind(this,
                   [this, userId, isOver = m_isOver](auto& results) {
                     const auto found = results.find(userId);
                     if (found == results.end() || found->second.size() != 2) return;  // what is known stays
                     const auto& self = found->second[1].Self;
                     m_place = self ? self->rank : 0;
                     ShowPlace();
                     ShowBoards(found->second[0]);
                     if (!isOver) return;
                     m_event->NoteSeenResult(*m_race, true);
                     ShowResult(found->second[0]);
                   }),
      LeaderboardController::DefaultRows, 0);
}

// As many as there is room for, the best first and the player's own in any case.
std::vector<int> TeamEventView::PickTeams(const Leaderboard& teams) const {
  constexpr std::size_t kMost = 4;
  std::vector<int> order;
  const auto add = [&](const std::optional<EventTeam>& team) {
    if (team && std::ranges::find(order, team->m_teamIndex) == order.end()) order.push_back(team->m_teamIndex);
  };
  for (auto& entity : teams.Top) add(m_event->GetTeam(entity.entityId.value_or("")));
  for (auto& team : m_event->GetTeams()) add(team);
  if (order.size() <= kMost) return order;
  const bool isAmongThem =
      std::find(order.begin(), order.begin() + kMost, m_team->m_teamIndex) != order.begin() + kMost;
  order.resize(kMost);
  if (!isAmongThem) order.back() = m_team->m_teamIndex;
  return order;
}

TeamRow& TeamEventView::RowOf(int team) {
  auto& row = m_teamRows[team];
  if (!row) {
    const auto& form = team == m_team->m_teamIndex ? m_ownRowTemplate : m_rowTemplate;
    row = engine::Object::Copy(*form, m_rows.Get())->Get<TeamRow>();
    row->Setup(*m_event->GetTeam(team));
  }
  return *row;
}

static const LeaderboardEntity* FindEntity(const Leaderboard& teams, const EventTeam& team) {
  const auto found =
      std::ranges::find(teams.Top, team.m_eventTeamData.teamName, [](auto& who) { return who.entityId.value_or(""); });
  return found == teams.Top.end() ? nullptr : &*found;
}

void TeamEventView::ShowBoards(const Leaderboard& teams) {
  constexpr float kLeader = 0.92f;  // of the way, so that there is always more of it
  const float factor = HasPlace() ? m_event->GetPrizeFactor(m_place) : 1;
  std::int64_t most = 1;
  for (auto& entity : teams.Top) most = std::max(most, entity.score);
  const std::vector<int> shown = PickTeams(teams);
  for (auto& [team, row] : m_teamRows)
    if (row && std::ranges::find(shown, team) == shown.end()) row->GetObject().Destroy();
  int position = 0;
  for (const int team : shown) {
    auto& row = RowOf(team);
    row.GetObject().SetSiblingIndex(position++);
    const auto* entity = FindEntity(teams, *m_event->GetTeam(team));
    if (!entity) continue;
    const std::int64_t score = std::max<std::int64_t>(0, entity->score);
    row.Show({entity->rank, score, kLeader * float(score) / float(most), m_event->GetPrize(entity->rank, factor)});
  }
}

// Who has no part in it yet, because his points are still on their way or nobody had any, sees the rows.
void TeamEventView::ShowResult(const Leaderboard& teams) {
  TeamFinish own;
  std::vector<TeamFinish> others;
  for (const int index : PickTeams(teams)) {
    TeamFinish finish{*m_event->GetTeam(index)};
    if (const auto* entity = FindEntity(teams, finish.team)) {
      finish.rank = entity->rank;
      finish.score = std::max<std::int64_t>(0, entity->score);
    }
    index == m_team->m_teamIndex ? void(own = finish) : others.push_back(finish);
  }
  if (own.rank < 1) return;
  m_rows->SetActive(false);
  m_result->Show(*m_game, m_event->m_leaderboardEventData->eventName, own, others);
  const auto prize = HasPlace() ? m_event->GetPrize(own.rank, m_event->GetPrizeFactor(m_place)) : std::nullopt;
  auto rewards = prize ? prize->GetRewards() : std::vector<Reward>();
  std::erase_if(rewards, [](auto& reward) { return reward.QuantityMax < 1; });
  m_brings->SetActive(!rewards.empty());
  RewardAmount::ShowAll(*m_brings, m_wonTemplate, rewards);
  ShowWay();
}

void TeamEventView::ShowPlace() {
  m_placeText->SetText(HasPlace() ? TranslateRank(m_place) : m_team->m_eventTeamData.teamName, !HasPlace());
  m_teamText->SetText(HasPlace() ? "in your team" : "Your Team", true);
  constexpr float kBesideFactor = 264, kAlone = 450;  // so wide
  const float factor = HasPlace() ? m_event->GetPrizeFactor(m_place) : 1;
  auto& place = *m_placeText->GetObject().GetRect();
  place.SetSizeDelta({factor != 1 ? kBesideFactor : kAlone, place.GetHeight()});
  m_factorTile->SetActive(factor != 1);
  m_factorText->ShowWords(fmt::format("x{:g}", factor));
  ShowWay();
}

void TeamEventView::ShowWay() {
  m_counted->SetActive(!m_result->GetObject().IsRunning() && (!m_isOver || HasPlace()));
  m_objectiveText->SetText(
      m_isOver ? "Your prize is on its way to your inbox!" : m_event->m_leaderboardEventData->objectiveDisplayName,
      true);
  m_goOnText->SetText(!m_isOver ? "Play" : HasPrize() ? "Inbox" : "OK", true);
}
