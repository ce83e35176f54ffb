#include "screens/club/ClubView.h"

#include "core/LumoraGame.h"
#include "events/clubs/ClubNews.h"
#include "ui/popups/OkPopup.h"
#include "ui/texts/Translate.h"
#include "ui/views/CasualViewController.h"

COMPONENT_FIELDS(ClubView, m_home, m_finder, m_waiting, m_retry)

void ClubView::Setup(LumoraGame& game, std::function<void()> onInventoryChanged, std::function<void()> onLeague) {
  m_game = &game;
  m_onNewsChanged = onInventoryChanged;
  m_home->Setup(game,
                {engine::Bind(this, [this] { AskForClub(); }), std::move(onInventoryChanged), std::move(onLeague)});
  m_finder->Setup(game, engine::Bind(this, [this] {
                    m_game->m_clubNews->OnClubChosen();
                    ShowClub();
                  }));
}

void ClubView::OnShowStart(Done onShowComplete) {
  AskForClub();
  CasualView::OnShowStart(std::move(onShowComplete));
}

void ClubView::AskForClub() {
  const bool isKnown = m_game->m_clubs->GetClub() != nullptr;
  m_retry->SetActive(false);
  m_waiting->SetActive(!isKnown);
  if (!isKnown) m_home->GetObject().SetActive(false);
  m_finder->GetObject().SetActive(false);
  if (isKnown && !m_home->GetObject().IsActive()) ShowClub();
  m_game->m_clubNews->CheckClub(engine::Bind(this, [this](bool hasAnswered) {
    m_waiting->SetActive(false);
    const bool isKnown = m_game->m_clubs->GetClub() != nullptr;
    m_retry->SetActive(!hasAnswered && !isKnown);
    if (!hasAnswered) return;
    const std::string lost = m_game->m_clubNews->TakeLostClub();
    if (!lost.empty()) {
      auto* controller = GetParentController();
      OkPopup::CreateWithOk(controller, &controller->GetObject(), Translate("You are no longer in {0}.", {lost}), "",
                            {}, "OK");
    }
    ShowClub();
  }));
}

void ClubView::ShowClub() {
  const auto club = m_game->m_clubs->GetClub();
  m_home->GetObject().SetActive(club != nullptr);
  m_finder->GetObject().SetActive(!club);
  club ? m_home->ShowClub(club) : m_finder->ShowClubs();
  m_onNewsChanged();
}
