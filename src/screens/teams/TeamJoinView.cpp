/*
 * Shows the boats of an event side by side, then lets the player's come forward. Show fills the
 * pictures and hides the news, and ComeForward starts two tweens for each boat: one to its place
 * in the scene and one to its full size. When the player's boat has grown, its tween calls Reveal,
 * which brings the news into sight with a sound.
 */
#include "screens/teams/TeamJoinView.h"

#include "accounts/login/VexoAuth.h"
#include "accounts/social/FacebookGraph.h"
#include "core/LumoraGame.h"
#include "core/VexoTimer.h"
#include "events/teams/TeamLeaderboardEvent.h"
#include "ui/sound/LMSoundController.h"
#include "ui/tweens/VexoAnim.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(TeamJoinView, m_own, m_others, m_face, m_title, m_go, m_name, m_confetti)

// Seconds in which all boats are equal, and in which the player's comes forward.
static constexpr float kTogether = 1, kForward = 0.6f;

void TeamJoinView::Show(LumoraGame& game, const TeamLeaderboardEvent& event) {
  // Without a team nothing is touched, and the view stays as it was.
  const auto own = event.GetTeamForUser();
  if (!own) return;
  ShowPicture(m_own, own->m_eventTeamData.teamLargeImagePath);
  m_name->SetText(own->m_eventTeamData.teamName, true);
  std::size_t shown = 0;
  // Teams beyond the number of places are left out. With two places and five other teams, the
  // first two in the event's order are seen.
  for (auto& team : event.GetTeams())
    if (team.m_teamIndex != own->m_teamIndex && shown < m_others.size())
      ShowPicture(m_others[shown++], team.m_eventTeamData.teamLargeImagePath);
  // Places that no team has filled are hidden, so that no picture from the scene is left in them.
  for (; shown < m_others.size(); ++shown) m_others[shown]->GetObject().SetActive(false);
  ShowNews(false);
  GetObject().SetActive(true);
  m_face->Show(game.m_authenticator->FacebookID());
  ComeForward();
}

// The scene says where each boat comes to in the end.
void TeamJoinView::ComeForward() {
  constexpr float kWidth = 420, kBetween = 560;
  const auto move = [](const engine::Handle<engine::Image>& boat, float side, std::function<void()> onComplete) {
    auto& rect = *boat->GetObject().GetRect();
    // The target has to be read before the boat is put aside, as the scene's position is kept
    // nowhere else.
    const engine::Vec2 target = rect.GetAnchoredPosition();
    // This brings each boat to the same width at first: one that is 600 wide begins at 420 / 600 =
    // 0.7 and grows to 1.
    const float scale = kWidth / rect.GetWidth();
    rect.SetAnchoredPosition({side * kBetween, target.y});
    VexoAnim::Get()->AnchoredTranslate(&boat->GetObject(), target, kForward,
                                       {.startDelay = kTogether, .curveType = VexoAnimEaseType::EaseInOutQuad});
    VexoAnim::Get()->Scale(
        &boat->GetObject(), {scale, scale, 1}, {1, 1, 1}, kForward,
        {.onComplete = std::move(onComplete), .startDelay = kTogether, .curveType = VexoAnimEaseType::EaseInOutQuad});
  };
  for (std::size_t i = 0; i < m_others.size(); ++i) move(m_others[i], i % 2 ? 1.f : -1.f, {});
  // Only the player's boat gets a callback, so the news is revealed once and not for each boat.
  move(m_own, 0, engine::Bind(this, [this] { Reveal(); }));
}

void TeamJoinView::Reveal() {
  ShowNews(true);
  if (auto* sounds = LumoraGame::Get()->audioController)
    sounds->FireSoundEvent(LMSoundEvents::EventKey::OnRewardPopupShow);
}

void TeamJoinView::ShowNews(bool isShown) {
  for (auto* part : {&m_face->GetObject(), m_title.Get(), m_go.Get(), &m_name->GetObject(), m_confetti.Get()})
    part->SetActive(isShown);
}
