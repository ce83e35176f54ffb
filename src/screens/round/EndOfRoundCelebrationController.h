#pragma once
#include "engine/motion/Animator.h"
#include "engine/motion/ParticleSystem.h"
#include "engine/scene/SceneFile.h"
#include "ui/sound/IHudMenuViewAudio.h"
#include "ui/widgets/NumberSpinner.h"

class VexoResourceManager;

// Celebrates what a round has won, in five grades by how often it is the bet.
class EndOfRoundCelebrationController : public engine::Component {
  COMPONENT(EndOfRoundCelebrationController, engine::Component)
 public:
  void Setup(VexoResourceManager& resources, std::vector<float> thresholds, IHudMenuViewAudio* audio);
  bool ShowBigWinAnimation(float winAmount, float betAmount);  // false: there is nothing to celebrate

 private:
  void TryToCelebrate();

  engine::Linked<engine::ParticleSystem> m_CoinParticles;
  engine::Linked<NumberSpinner> m_CelebrationValueText;
  engine::Linked<engine::Animator> m_WinningsAnimation;

  std::vector<float> m_celebrationThresholds;
  VexoResourceManager* m_resources = nullptr;
  IHudMenuViewAudio* m_audio = nullptr;
  LMSoundEvents::EventKey m_soundEventKey = LMSoundEvents::EventKey::OnAmazingWinCelebration;
  float m_winAmount = 0;
  engine::Handle<engine::Animator> m_anim;  // of the grade
};
