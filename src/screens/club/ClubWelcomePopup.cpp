#include "screens/club/ClubWelcomePopup.h"

#include "accounts/login/VexoAuth.h"
#include "accounts/social/People.h"
#include "analytics/UserAnalyticsController.h"
#include "competition/clubs/ClubIcons.h"
#include "core/LumoraGame.h"
#include "core/VexoTimer.h"
#include "engine/motion/Animator.h"
#include "screens/club/ClubRows.h"
#include "ui/sound/LMSoundController.h"
#include "ui/texts/OthersWords.h"
#include "ui/tweens/VexoAnim.h"
#include "ui/views/CasualViewController.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(ClubWelcomePopup, m_sign, m_picture, m_name, m_face, m_crown, m_confetti, m_faces, m_animals)

ClubWelcomePopup* ClubWelcomePopup::Create(CasualViewController& controller, std::shared_ptr<Club> club,
                                           engine::Object& place) {
  auto* popup = PopupView::Create<ClubWelcomePopup>("ClubWelcomePopup", &controller, &controller.GetObject());
  if (!popup) return nullptr;
  popup->m_club = std::move(club);
  popup->Setup(place);
  popup->Show();
  return popup;
}

void ClubWelcomePopup::Setup(engine::Object& place) {
  const auto game = LumoraGame::Get();
  m_place = &place;
  m_place->SetActive(false);  // until the sign arrives there
  const auto icon = game->m_clubIcons->GetFromImage(m_club->GetIconSpritePath());
  ShowPicture(m_picture, icon ? icon->GetLargeImagePath() : m_club->GetIconSpritePath());
  ShowOthersWords(*m_name, m_club->Name());
  m_crown->SetActive(m_club->OwnerID() == game->GetUserID());
  m_face->Show(game->m_authenticator->FacebookID());
}

void ClubWelcomePopup::OnShowStart(Done onShowComplete) {
  PopupView::OnShowStart(std::move(onShowComplete));
  if (auto* sounds = LumoraGame::Get()->audioController)
    sounds->FireSoundEvent(LMSoundEvents::EventKey::OnRewardPopupShow);
}

void ClubWelcomePopup::OnShowFinished(Done onShowComplete) {
  constexpr float kLanding = 0.5f;  // of the sign
  PopupView::OnShowFinished(std::move(onShowComplete));
  VexoTimer::SetTimeout(this, kLanding, [this] {
    m_confetti->Play();
    m_club->GetClubMembers(engine::Bind(this, [this](ClubResponseCode, auto& members) { ShowMembers(members); }));
  });
}

void ClubWelcomePopup::ShowMembers(const std::vector<ClubMemberData>& members) {
  constexpr float kBetween = 0.1f;  // seconds
  const auto game = LumoraGame::Get();
  std::vector<std::string> ids;
  for (auto& member : members) {
    if (member.userId == game->GetUserID() || ids.size() == m_faces.size()) continue;
    ShowAnimal(*m_animals[ids.size()], member.userId);
    VexoTimer::SetTimeout(this, kBetween * float(ids.size()), [face = m_faces[ids.size()]] {
      face->GetObject().Get<engine::Animator>()->SetBool("Visible", true);
    });
    ids.push_back(member.userId);
  }
  if (ids.empty()) return;
  game->m_userAnalyticsController->QueryUserProfile(
      ids, engine::Bind(this, [this, ids](bool, auto& profiles) {
        for (std::size_t i = 0; i < ids.size(); ++i) m_faces[i]->Show(FindPerson(profiles, ids[i]).m_id.value_or(""));
      }));
}

void ClubWelcomePopup::ClosePopup() {
  constexpr float kFlight = 0.6f;
  if (GetState() == ViewState::Hiding) return;
  if (m_place) {
    const auto place = m_place->GetRect()->GetRect();
    const auto middle = m_place->ToWorld({place.Center().x, place.Center().y, 0});
    const float share = place.width / m_sign->GetRect()->GetWidth();
    const VexoAnim::Options options{.curveType = VexoAnimEaseType::EaseInOutQuad};
    VexoAnim::Get()->TranslateTo(m_sign.Get(), m_sign->GetParent()->ToLocal(middle).Flat(), kFlight, options);
    VexoAnim::Get()->Scale(m_sign.Get(), {1, 1, 1}, {share, share, 1}, kFlight, options);
  }
  Hide();
}

void ClubWelcomePopup::OnHideFinished(Done onHideComplete) {
  if (m_place) m_place->SetActive(true);
  PopupView::OnHideFinished(std::move(onHideComplete));
}
