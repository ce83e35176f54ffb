/*
 * Tells how the player's team has finished, and can be told again with newer numbers. Show writes
 * the texts and scores each time, but only the first call lets the boat sail in through ComeIn,
 * whose tween ends in Reveal. Reveal shows the laurel and the parts that fit the rank;
 * m_isRevealed keeps its hop from being played twice. A later Show goes straight to Reveal, or
 * leaves it to the tween that is still running.
 */
#include "screens/teams/TeamResultView.h"

#include "accounts/login/VexoAuth.h"
#include "core/LumoraGame.h"
#include "ui/texts/TextHelper.h"
#include "ui/texts/Translate.h"
#include "ui/tweens/VexoAnim.h"
#include "ui/widgets/OfRank.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(TeamScore, m_medal, m_medals, m_score)
COMPONENT_FIELDS(TeamResultView, m_topBar, m_boat, m_laurel, m_laurels, m_scores, m_face, m_others, m_title, m_name,
                 m_ofWinner, m_ofOthers)

void TeamScore::Show(const TeamFinish& finish) {
  ShowOfRank(*m_medal, m_medals, finish.rank);
  m_score->ShowWords(TextHelper::AddThousandsSeperators(finish.score));
}

void TeamResultView::Show(const LumoraGame& game, const std::string& event, const TeamFinish& own,
                          const std::vector<TeamFinish>& others) {
  // Kept in a field, since Reveal reads it later. A rank that changes while the boat sails is
  // therefore the one that is revealed.
  m_rank = own.rank;
  m_title->SetText(event, true);
  m_name->ShowWords(m_rank == 1 ? Translate("Your Team Won!") : Translate("{0} Place!", {TranslateRank(m_rank)}));
  for (auto& score : m_scores) score->Show(own);
  ShowOthers(others);
  // The boat has arrived already, so only what depends on the rank is renewed.
  if (m_isRevealed) return Reveal();
  if (GetObject().IsRunning()) return;  // still on the way
  ShowPicture(m_boat, own.team.m_eventTeamData.teamLargeImagePath);
  // Nothing in this class brings the top bar back.
  m_topBar->SetAlpha(0);
  m_topBar->SetTouchable(false);
  GetObject().SetActive(true);
  m_face->Show(game.m_authenticator->FacebookID());
  ComeIn();
}

// The better one on the right. Three need more room.
void TeamResultView::ShowOthers(const std::vector<TeamFinish>& others) {
  constexpr float kSmall = 0.8f, kBetweenSmall = 240;
  for (std::size_t i = 0; i < m_others.size(); ++i) {
    auto& place = *m_others[i];
    place.SetActive(i < others.size());
    if (i >= others.size()) continue;
    ShowPicture(place.FindChild("Boat")->Get<engine::Image>(), others[i].team.m_eventTeamData.teamLargeImagePath);
    place.FindChild("Score")->Get<TeamScore>()->Show(others[i]);
    // The first place always stays as the scene has it, and so do the others unless every place is
    // taken. With three places and three teams, the second and third shrink to 0.8, and the second
    // moves to 240 right of the third. It is reckoned from the third, which doesn't move, so a
    // repeated call ends in the same layout.
    if (i == 0 || others.size() < m_others.size()) continue;
    place.SetScale({kSmall, kSmall, 1});
    if (i != 1) continue;
    const engine::Vec2 last = m_others.back()->GetRect()->GetAnchoredPosition();
    place.GetRect()->SetAnchoredPosition({last.x + kBetweenSmall, last.y});
  }
}

void TeamResultView::ComeIn() {
  constexpr float kFrom = -1300, kSailing = 0.6f;
  auto& boat = m_boat->GetObject();
  // Read before the boat is moved out to the left, since this is where it has to arrive.
  const engine::Vec2 target = boat.GetRect()->GetAnchoredPosition();
  boat.GetRect()->SetAnchoredPosition({kFrom, target.y});
  VexoAnim::Get()->AnchoredTranslate(
      &boat, target, kSailing,
      {.onComplete = engine::Bind(this, [this] { Reveal(); }), .curveType = VexoAnimEaseType::EaseOutQuad});
}

void TeamResultView::Reveal() {
  constexpr float kHeight = 46, kHopping = 0.34f, kFalling = 0.4f;
  ShowOfRank(*m_laurel, m_laurels, m_rank);
  m_name->GetObject().SetActive(true);
  for (auto& part : m_ofWinner) part->SetActive(m_rank == 1);
  for (auto& part : m_ofOthers) part->SetActive(m_rank != 1);
  // What stands above is done at every call, what follows only at the first.
  if (std::exchange(m_isRevealed, true)) return;
  auto& boat = m_boat->GetObject();
  const engine::Vec2 place = boat.GetRect()->GetAnchoredPosition();
  // The path ends where it began, so the hop of 46 leaves the boat in its place.
  VexoAnim::Get()->AnchoredTranslatePath(
      &boat, {{place.x, place.y, 0}, {place.x, place.y + kHeight, 0}, {place.x, place.y, 0}}, kHopping,
      {.curveType = VexoAnimEaseType::EaseInOutQuad});
  VexoAnim::Get()->Scale(&m_laurel->GetObject(), {2.4f, 2.4f, 1}, {1, 1, 1}, kFalling,
                         {.curveType = VexoAnimEaseType::BounceOut});
}
