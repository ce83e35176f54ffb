#include "screens/round/EndOfRoundCelebrationController.h"

#include <array>
#include <cmath>

#include "assets/VexoResourceManager.h"
#include "core/VexoTimer.h"
#include "engine/base/Log.h"

using engine::Bind;

COMPONENT_FIELDS(EndOfRoundCelebrationController, m_CoinParticles, m_CelebrationValueText, m_WinningsAnimation)

namespace {

struct Grade {
  const char* path;
  float coins;  // particles in a second
  LMSoundEvents::EventKey sound;
};
using EventKey = LMSoundEvents::EventKey;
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
  if (m_celebrationThresholds.size() != kGrades.size())
    engine::LogError("Incorrect number of celebrationThresholds passed to view!");
  m_CoinParticles->GetObject().SetActive(true);
}

bool EndOfRoundCelebrationController::ShowBigWinAnimation(float winAmount, float betAmount) {
  m_winAmount = winAmount;
  const float ratio = winAmount / betAmount;  // no bet at all makes every win an endless one
  const Grade* grade = nullptr;
  for (std::size_t i = 0; i < std::min(kGrades.size(), m_celebrationThresholds.size()); ++i)
    if (ratio >= m_celebrationThresholds[i]) grade = &kGrades[i];
  if (!grade) return false;

  m_CoinParticles->SetRate(grade->coins);
  m_soundEventKey = grade->sound;
  m_resources->LoadGameObject(grade->path,
                              Bind(this, [this, path = grade->path](bool success, const engine::Template& celebration) {
                                if (!success) return engine::LogWarning("The celebration {} failed to load", path);
                                m_anim = engine::Object::Copy(*celebration, &GetObject())->Get<engine::Animator>();
                                if (!m_anim) engine::LogWarning("The celebration {} has no animator on its root", path);
                              }));
  VexoTimer::SetTimeout(this, 2, [this] { TryToCelebrate(); });
  return true;
}

void EndOfRoundCelebrationController::TryToCelebrate() {
  if (m_anim) m_anim->SetTrigger("Celebrate");
  m_CelebrationValueText->SpinToValue(std::llround(m_winAmount), true, 0.5f);
  m_WinningsAnimation->SetTrigger("Show");
  m_WinningsAnimation->GetObject().MoveToFront();
  VexoTimer::SetTimeout(this, 3, [this] { m_WinningsAnimation->SetTrigger("Hide"); });
  m_CoinParticles->GetObject().MoveToFront();
  m_CoinParticles->Stop();
  m_CoinParticles->Play();
  if (m_audio) m_audio->FireSoundEvent(m_soundEventKey);
}
