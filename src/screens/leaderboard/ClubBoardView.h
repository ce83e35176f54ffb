// The clubs in a collection event, with what each place brings the player; or the way into a club.
#pragma once
#include "events/collections/CollectionEvent.h"
#include "screens/league/LeagueRows.h"
#include "ui/views/CasualView.h"

class LumoraGame;

class ClubBoardView : public CasualView {
  COMPONENT(ClubBoardView, CasualView)
  HANDLERS(ClubBoardView, OnClubClicked, OnRetryClicked)
 public:
  void Setup(LumoraGame& game, std::shared_ptr<CollectionEvent> event);
  void OnClubClicked();
  void OnRetryClicked() { AskForClubs(); }

 private:
  void AskForClubs();
  void ShowClubs(const Leaderboard& clubs, const Leaderboard& members);
  void ShowOwnPlace(int rank);  // among the members

  engine::Linked<engine::Object> m_list, m_rows, m_join, m_waiting, m_missing;
  engine::Template m_clubTemplate, m_ownTemplate;
  engine::Linked<engine::Object> m_own;
  engine::Linked<LMText> m_factor, m_place;
  std::shared_ptr<CollectionEvent> m_event;
};
