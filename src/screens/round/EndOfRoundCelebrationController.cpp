/*
 * Runs the show after a round, from the win to the experience. ShowBigWinAnimation picks a grade
 * by the ratio of win to bet, and two seconds later a timer leads to ShowWinnings, by way of
 * TryToCelebrate if there is a grade. ShowWinnings turns to the experience when there is neither a
 * win nor a bonus game. Setup must come first, and the bonus game and experience must be told
 * before the timer fires to be counted.
 */
#include "screens/round/EndOfRoundCelebrationController.h"

#include <array>
#include <cmath>

#include "assets/VexoResourceManager.h"
#include "core/VexoTimer.h"
#include "engine/base/Log.h"
#include "ui/widgets/Picture.h"

using engine::Bind;

COMPONENT_FIELDS(EndOfRoundCelebrationController, m_CoinParticles, m_CelebrationValueText, m_WinningsAnimation,
                 m_sceneryAnimation, m_bonusAnimation, m_experienceAnimation, m_experienceText, m_gained, m_tip,
                 m_party, m_hero, m_bonusName)

namespace {

struct Grade {
  const char* path;
  float coins;  // particles in a second
  LMSoundEvents::EventKey sound;
};
using EventKey = LMSoundEvents::EventKey;
constexpr float kUntilCelebration = 2, kCelebration = 3;  // seconds
// Grade i belongs to threshold i, so both lists must keep the same order, from the smallest win to
// the greatest.
constexpr std::array kGrades{
    Grade{"Assets/Bundles/LocalAnimations/amazing/amazingroot.prefab", 10, EventKey::OnAmazingWinCelebration},
    Grade{"Assets/Bundles/LocalAnimations/big/bigroot.prefab", 20, EventKey::OnBigWinCelebration},
    Grade{"Assets/Bundles/LocalAnimations/huge/hugeroot.prefab", 30, EventKey::OnHugeWinCelebration},
    Grade{"Assets/Bundles/LocalAnimations/mega/megaroot.prefab", 40, EventKey::OnMegaWinCelebration},
    Grade{"Assets/Bundles/LocalAnimations/epic/epicroot.prefab", 50, EventKey::OnEpicWinCelebration}};

}  // namespace

void EndOfRoundCelebrationController::Setup(VexoResourceManager& resources, std::vector<float> thresholds,
                                            IHudMenuViewAudio* audio) {
  m_resources = &resources;
  m_celebrationThresholds = std::move(thresholds);
  m_audio = audio;
  // A wrong count is only logged; the search for a grade then stays within the shorter list.
  if (m_celebrationThresholds.size() != kGrades.size())
    engine::LogError("Incorrect number of celebrationThresholds passed to view!");
  m_CoinParticles->GetObject().SetActive(true);
}

bool EndOfRoundCelebrationController::ShowBigWinAnimation(float winAmount, float betAmount) {
  m_winAmount = winAmount;
  const float ratio = winAmount / betAmount;  // no bet at all makes every win an endless one
  const Grade* grade = nullptr;
  // The last threshold reached wins, so they have to rise. With 5, 10, 20, 40 and 80, a win of 12
  // times the bet passes two and gets the second grade. A win of 0 on a bet of 0 gives no number,
  // which passes none.
  for (std::size_t i = 0; i < std::min(kGrades.size(), m_celebrationThresholds.size()); ++i)
    if (ratio >= m_celebrationThresholds[i]) grade = &kGrades[i];
  if (!grade) {
    VexoTimer::SetTimeout(this, kUntilCelebration, [this] { ShowWinnings(); });
    return false;
  }

  m_CoinParticles->SetRate(grade->coins);
  m_soundEventKey = grade->sound;
  // Loading begins now to use the two seconds before the celebration. If it fails or is late,
  // m_anim is still empty then and the coins, sound and sum go on without it.
  m_resources->LoadGameObject(grade->path,
                              Bind(this, [this, path = grade->path](bool success, const engine::Template& celebration) {
                                if (!success) return engine::LogWarning("The celebration {} failed to load", path);
                                m_anim = engine::Object::Copy(*celebration, &GetObject())->Get<engine::Animator>();
                                if (!m_anim) engine::LogWarning("The celebration {} has no animator on its root", path);
                              }));
  VexoTimer::SetTimeout(this, kUntilCelebration, [this] { TryToCelebrate(); });
  return true;
}

void EndOfRoundCelebrationController::TryToCelebrate() {
  if (m_anim) m_anim->SetTrigger("Celebrate");
  ShowWinnings();
  m_CoinParticles->GetObject().MoveToFront();
  m_CoinParticles->Stop();
  m_CoinParticles->Play();
  if (m_audio) m_audio->FireSoundEvent(m_soundEventKey);
}

void EndOfRoundCelebrationController::ShowWinnings() {
  // From here on SetWinnings rolls the sum itself; before, it only stores the amount, which this
  // method then picks up.
  m_isShown = true;
  if (m_winAmount <= 0 && !m_hasBonusGame) return ShowExperience();
  for (auto& animator : GetAnimators()) {
    animator->SetBool("Bonus", m_hasBonusGame);
    // With a bonus game but no win, the scenery and the bonus appear while the winnings stay away.
    if (animator != m_WinningsAnimation || m_winAmount > 0) animator->SetTrigger("Show");
  }
  RollUp();
  m_WinningsAnimation->GetObject().MoveToFront();
  VexoTimer::SetTimeout(this, kCelebration, [this] {
    for (auto& animator : GetAnimators()) animator->SetTrigger("Hide");
  });
}

void EndOfRoundCelebrationController::ShowExperience() {
  m_party->SetActive(false);
  m_gained->SetActive(m_experience > 0);
  m_tip->SetActive(m_experience <= 0);  // he has daubed nothing
  m_experienceText->SpinToValue(m_experience, true, 0.5f);
  for (auto& animator : {m_sceneryAnimation, m_experienceAnimation}) {
    animator->SetTrigger("Show");
    // The handle is captured by value, as the loop variable is gone when the timer fires.
    VexoTimer::SetTimeout(this, kCelebration, [animator] { animator->SetTrigger("Hide"); });
  }
}

void EndOfRoundCelebrationController::RollUp() {
  auto start = Bind(this, [this] {
    // If a new sum comes while the old one still rolls, m_isRolling is already true and the sound
    // is not started twice.
    if (!std::exchange(m_isRolling, true) && m_audio) m_audio->FireSoundEvent(EventKey::OnCoinRollUp);
  });
  auto stop = Bind(this, [this] {
    // Ends the sound only if it was rolling, so that a repeated stop does not play the closing
    // sound again.
    if (!std::exchange(m_isRolling, false) || !m_audio) return;
    m_audio->StopSoundEvent(EventKey::OnCoinRollUp);
    m_audio->FireSoundEvent(EventKey::OnCoinRollUpComplete);
  });
  m_CelebrationValueText->SpinToValue(std::llround(m_winAmount), true, 0.5f, start, stop);
}

void EndOfRoundCelebrationController::SetWinnings(float winAmount) {
  // The same amount again does nothing; a change from 50 to 80 after the showing rolls the text on
  // to 80.
  if (std::exchange(m_winAmount, winAmount) != winAmount && m_isShown) RollUp();
}

void EndOfRoundCelebrationController::SetHero(const std::string& picture) {
  m_hero->GetObject().SetActive(!picture.empty());
  if (!picture.empty()) ShowPicture(m_hero, picture);
}

void EndOfRoundCelebrationController::AnnounceBonusGame(const std::string& name) {
  m_hasBonusGame = true;
  m_bonusName->SetText(name, true);
}
