#pragma once
#include <array>

#include "engine/draw/Image.h"
#include "engine/motion/Animator.h"
#include "engine/motion/ParticleSystem.h"
#include "engine/scene/SceneFile.h"
#include "ui/sound/IHudMenuViewAudio.h"
#include "ui/widgets/NumberSpinner.h"

class VexoResourceManager;

// Celebrates what a round has won, in five grades by how often it is the bet: the sum rolls up beside the stage's hero,
// and a bonus game that was won comes into sight.
class EndOfRoundCelebrationController : public engine::Component {
  COMPONENT(EndOfRoundCelebrationController, engine::Component)
 public:
  void Setup(VexoResourceManager& resources, std::vector<float> thresholds, IHudMenuViewAudio* audio);
  void SetHero(const std::string& picture);
  bool ShowBigWinAnimation(float winAmount, float betAmount);  // false: it has no grade, and only its sum is shown
  void SetWinnings(float winAmount);                           // the player has daubed something more
  void AnnounceBonusGame(const std::string& name);  // before the sum comes; the game begins when all is celebrated
  void SetExperience(int experience) { m_experience = experience; }  // shown when the round has brought nothing else

 private:
  void TryToCelebrate();
  void ShowWinnings();
  void ShowExperience();
  void RollUp();

  engine::Linked<engine::ParticleSystem> m_CoinParticles;
  engine::Linked<NumberSpinner> m_CelebrationValueText;
  using Animators = std::array<engine::Handle<engine::Animator>, 3>;
  Animators GetAnimators() const { return {m_WinningsAnimation, m_sceneryAnimation, m_bonusAnimation}; }
  engine::Linked<engine::Animator> m_WinningsAnimation, m_sceneryAnimation, m_bonusAnimation, m_experienceAnimation;
  engine::Linked<NumberSpinner> m_experienceText;
  engine::Linked<engine::Object> m_gained, m_tip;  // the experience, or how to get any
  engine::Linked<engine::Object> m_party;          // what flies for winners only
  engine::Linked<engine::Image> m_hero;
  engine::Linked<LMText> m_bonusName;

  std::vector<float> m_celebrationThresholds;
  VexoResourceManager* m_resources = nullptr;
  IHudMenuViewAudio* m_audio = nullptr;
  LMSoundEvents::EventKey m_soundEventKey = LMSoundEvents::EventKey::OnAmazingWinCelebration;
  float m_winAmount = 0;
  int m_experience = 0;
  bool m_isShown = false, m_isRolling = false, m_hasBonusGame = false;
  engine::Handle<engine::Animator> m_anim;  // of the grade
};
