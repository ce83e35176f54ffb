// The league of the player's club: its divisions, their tiers, and the clubs of one tier with what their ranks bring.
#pragma once
#include "screens/league/LeagueRows.h"
#include "ui/views/CasualView.h"
#include "ui/widgets/LMButton.h"

class LumoraGame;

class LeagueView : public CasualView {
  COMPONENT(LeagueView, CasualView)
  HANDLERS(LeagueView, OnRetryClicked)
 public:
  void Setup(LumoraGame& game);
  void OnRetryClicked() { m_league ? ShowTier(m_tier) : AskForLeague(); }

 protected:
  void OnFrame(float seconds) override;

 private:
  void AskForLeague();
  void AskForMembers();
  void ShowDivisions();
  void ShowTabs();
  void ShowTier(int tier);
  void ShowClubs();
  void AddLine(const engine::Template& line, const char* text, int count, int tier);
  void ShowOwnPlace();
  void Fail(bool hasFailed);

  engine::Linked<LMText> m_timeLeft;
  engine::Linked<engine::Object> m_divisions;
  engine::Template m_divisionTemplate;
  engine::Linked<engine::Object> m_own, m_way;  // the player's place, or what brings one
  engine::Linked<LMText> m_factor, m_place;
  engine::Linked<engine::Object> m_board, m_tabs;
  engine::Template m_tabTemplate;
  engine::Linked<engine::Object> m_clubs;
  engine::Template m_clubTemplate, m_ownTemplate, m_riseTemplate, m_fallTemplate;
  engine::Linked<engine::Object> m_waiting, m_retry;
  std::vector<engine::Handle<engine::Object>> m_known;  // what there is to see once the league has answered

  engine::Handle<LumoraGame> m_game;
  std::shared_ptr<League> m_league;  // none before it has answered
  int m_tier = 0;                    // the one in sight
  float m_untilNextLook = 0;         // seconds, once the season is over
  std::vector<engine::Handle<LMTabButton>> m_divisionButtons, m_tierButtons;
  std::vector<engine::Handle<engine::Object>> m_rows;
};
