/*
 * Lists the clubs of a collection event with the prizes their places would bring this player.
 * Setup either offers the way into a club or asks for two boards, one of clubs and one of members.
 * The player's rank among the members decides the share by which the prizes of all clubs are
 * scaled.
 */
#include "screens/leaderboard/ClubBoardView.h"

#include <algorithm>
#include <fmt/format.h>

#include "core/LumoraGame.h"
#include "screens/base/LMCasualViewController.h"
#include "ui/texts/Translate.h"

COMPONENT_FIELDS(ClubBoardView, m_list, m_rows, m_join, m_waiting, m_missing, m_clubTemplate, m_ownTemplate, m_own,
                 m_factor, m_place)

void ClubBoardView::Setup(LumoraGame& game, std::shared_ptr<CollectionEvent> event) {
  m_event = std::move(event);
  const bool hasClub = game.GetClubID().has_value();
  m_own->SetActive(false);
  m_missing->SetActive(false);
  m_join->SetActive(!hasClub);
  m_waiting->SetActive(false);
  if (hasClub) AskForClubs();
}

void ClubBoardView::AskForClubs() {
  m_missing->SetActive(false);
  m_waiting->SetActive(true);
  m_event->GetClubLeaderboards(engine::Bind(this, [this](const std::vector<Leaderboard>& boards) {
    m_waiting->SetActive(false);
    // The clubs are expected first and the members second; with fewer than two boards no rows are
    // made.
    m_missing->SetActive(boards.size() < 2);
    if (boards.size() >= 2) ShowClubs(boards[0], boards[1]);
  }));
}

void ClubBoardView::ShowClubs(const Leaderboard& clubs, const Leaderboard& members) {
  // Rank 0 stands for no place. With 12 members in Top, the share is then that of rank 13, while
  // the panel for the own place stays hidden.
  const int rank = members.Self ? members.Self->rank : 0;
  ShowOwnPlace(rank);
  // A player without points sees the prizes for the next free place.
  const float share = m_event->GetClubShare(rank > 0 ? rank : int(members.Top.size()) + 1);
  const auto prizes = m_event->GetClubLeaderboard().m_rewards;
  const auto isOwn = [&](const LeaderboardEntity& club) { return clubs.Self && club.entityId == clubs.Self->entityId; };
  auto rows = clubs.Top;
  // A ranked club outside the top goes first: a club at 57 stands above places 1 to 10. One that
  // is in the top keeps its place there.
  if (clubs.Self && clubs.Self->rank > 0 && std::ranges::none_of(rows, isOwn)) rows.insert(rows.begin(), *clubs.Self);
  for (auto& club : rows) {
    // A place that no prize covers gets a row without one. The others get a scaled clone.
    const auto prize = prizes ? prizes->GetForBoundsValue(club.rank) : std::nullopt;
    engine::Object::Copy(*(isOwn(club) ? m_ownTemplate : m_clubTemplate), m_rows.Get())
        ->GetInChildren<RivalRow>()
        ->Setup({club, EntityType::Club}, prize ? std::optional(prize->CreateScaledClone(share)) : std::nullopt);
  }
}

void ClubBoardView::ShowOwnPlace(int rank) {
  m_own->SetActive(rank > 0);
  if (rank <= 0) return;
  // The format drops needless zeros: 1.5 becomes x1.5, and 2 becomes x2.
  m_factor->ShowWords(fmt::format("x{:g}", m_event->GetClubShare(rank)));
  m_place->ShowWords(TranslateRank(rank));
}

void ClubBoardView::OnClubClicked() {
  if (auto* controller = dynamic_cast<LMCasualViewController*>(GetParentController()))
    controller->LeaveFor(Scenes::UserProfile, {},
                         SceneParameters{{LumoraGame::PARAM_PROFILE_TAB, std::string("Club")}});
}
