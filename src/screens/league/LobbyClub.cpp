#include "screens/league/LobbyClub.h"

#include "core/LumoraGame.h"
#include "events/clubs/ClubNews.h"
#include "events/leagues/LeaguesController.h"
#include "screens/base/LMCasualViewController.h"
#include "screens/league/SeasonResultPopup.h"

COMPONENT_FIELDS(LobbyClub, m_topBar)

void LobbyClub::OnFrame(float seconds) {
  constexpr float kCalm = 2;  // long enough for what comes by itself one after the other
  const auto game = LumoraGame::Get();
  if (!game) return;
  if ((m_untilLook -= seconds) <= 0) {
    m_untilLook = ClubNews::LookInterval;
    game->m_clubNews->Look();
  }
  m_calm = PopupView::GetFrontMostPopup() || m_topBar->HasOpened() ? 0 : m_calm + seconds;
  if (m_calm < kCalm || m_isAsking) return;
  m_calm = 0;
  TellResult();
}

void LobbyClub::TellResult() {
  const auto game = LumoraGame::Get();
  const auto result = game->m_clubNews->GetSeasonResult();
  const auto league = result ? game->m_leagues->GetCurrentLeague(EntityType::Club) : nullptr;
  if (!league) return;
  const std::function<void(bool)> tell = engine::Bind(this, [this, result, league](bool success) {
    m_isAsking = false;
    auto* controller = GetObject().GetInParents<LMCasualViewController>();
    if (!success || PopupView::GetFrontMostPopup() || m_topBar->HasOpened() || controller->IsLeaving()) return;
    LumoraGame::Get()->m_clubNews->ForgetSeasonResult();
    SeasonResultPopup::Create(*controller, *result, *league);
  });
  m_isAsking = true;
  // Where the club plays from now on is only told of the one that he is still in, so only then the league is asked.
  SeasonResultPopup::IsOfOwnClub(*result) ? league->QueryLeagueData(tell) : tell(true);
}
