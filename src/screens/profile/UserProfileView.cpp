#include "screens/profile/UserProfileView.h"

#include "competition/clubs/ClubIcons.h"
#include "core/LumoraGame.h"
#include "events/clubs/ClubNews.h"
#include "refdata/Features.h"
#include "screens/daubers/DauberEquipPopup.h"
#include "screens/profile/UserProfileViewController.h"

COMPONENT_FIELDS(UserProfileView, m_statsTab, m_dauberTab, m_friendTab, m_clubTab, m_statsView, m_dauberView,
                 m_friendsView, m_clubView, m_clubBadge)

void UserProfileView::Setup(LumoraGame& game, UserProfileViewController& controller) {
  m_game = &game;
  m_userProfileViewController = &controller;
  const bool hasNewDaubers = HUDMenuView::HasNewProfileStuff || game.m_dauberSets->IsSetPrizeAvailable();
  RefreshProfileBadge();
  m_statsView->Setup(game);
  RegisterPanel("Profile", m_statsView.Get(), m_statsTab.Get(), !hasNewDaubers);
  m_dauberView->Setup(
      game, engine::Bind(this, [this](const std::shared_ptr<const Dauber>& dauber) { OnDauberSelected(*dauber); }),
      engine::Bind(&controller, [&controller] { controller.OnInventoryChanged(); }));
  RegisterPanel("Dauber", m_dauberView.Get(), m_dauberTab.Get(), hasNewDaubers);
  m_friendsView->Setup(game);
  RegisterPanel("Friends", m_friendsView.Get(), m_friendTab.Get(), false);
  if (game.m_clubIcons->GetAllClubIcons().empty()) return;  // the tables have no clubs
  m_clubView->Setup(game, engine::Bind(&controller, [&controller] { controller.OnInventoryChanged(); }),
                    engine::Bind(&controller, [&controller] { controller.GoToLeague(); }));
  RegisterPanel("Club", m_clubView.Get(), m_clubTab.Get(), false);
}

void UserProfileView::RefreshProfileBadge() {
  HUDMenuView::HasNewProfileStuff = m_game->m_dauberSets->IsSetPrizeAvailable();
}

void UserProfileView::OnFrame(float /*seconds*/) {
  if (m_game) m_clubBadge->SetBadge(m_game->m_clubNews->HasNews(), "!");
}

void UserProfileView::OnDauberSelected(const Dauber& dauber) {
  auto equip = engine::Bind(this, [this, reference = dauber.reference] { EquipDauber(reference); });
  if (m_game->m_features->GetValue("dauberEffectFeature")) {
    auto* controller = m_userProfileViewController.Get();
    DauberEquipPopup::Create(controller, &controller->GetObject(), dauber, equip);
  } else if (dauber.GetQuantity() > 0) {
    equip();
  }
}

void UserProfileView::EquipDauber(const std::string& dauberRef) {
  m_userProfileViewController->OnDauberSelected(dauberRef);
  m_statsView->Refresh();
  m_dauberView->ShowActiveDauber(dauberRef);
}
