#pragma once
#include "engine/motion/Animator.h"
#include "engine/scene/SceneFile.h"
#include "ui/views/CasualViewBase.h"

class LMGameSceneController;
class VexoResourceManager;

// The stage's hero, who comes in when the round starts and celebrates with the player.
class LMCharacterAnimationView : public CasualViewItem {
  COMPONENT(LMCharacterAnimationView, CasualViewItem)
 public:
  // A stage without a template has no hero, and then nothing here does anything.
  void Setup(VexoResourceManager& resources, const std::string& characterTemplatePath, const std::string& picturePath,
             float celebrationDelay, LMGameSceneController& sceneController);
  void ShowCharacter() { SetVisible(true); }
  void HideCharacter() { SetVisible(false); }

  void OnBingosChanged(int count);
  void OnPowerupActivated() { Trigger("PowerupUsed"); }
  void RoundEnded() { Trigger("EndOfRoundCelebration"); }
  void GoToWinnings() { Trigger("Celebrate"); }  // beside which he stands larger

 private:
  void SetVisible(bool visible);
  void Trigger(const char* name);
  void Celebrate();

  engine::Linked<engine::Object> m_TemplateAnimator;  // who takes the hero's place when he can't be loaded
  engine::Handle<engine::Animator> m_CharacterAnimator;

  engine::Handle<LMGameSceneController> m_gameSceneController;
  float m_celebrationDelay = 0;  // seconds, until the cards show the bingo
  bool m_bEnabled = false, m_isHidden = true, m_bingoCelebrationQueued = false;
  int m_currentBingoMaxTier = 0;  // since the last celebration
};
