// A reel that stops on a called ball, rests, and spins again towards the next.
#pragma once
#include "engine/draw/Text.h"
#include "engine/motion/Animator.h"
#include "engine/scene/SceneFile.h"
#include "screens/round/parts/LMManualTimer.h"
#include "ui/sound/IHudMenuViewAudio.h"

class LMCallReelView : public engine::Component {
  COMPONENT(LMCallReelView, engine::Component)
 public:
  static constexpr const char* Letters[] = {"B", "I", "N", "G", "O"};
  static constexpr float kRestAfterSpeedUp = 1;
  static constexpr int kNoBall = -1;  // in place of a column: the reel stops empty

  void Setup(float idleDuration) { m_IdleDuration = idleDuration; }
  void BeginReel(IHudMenuViewAudio* audio);  // for the first time
  void StartSpinning();
  // Stops after `duration` on this ball; `restart`: and spins again after its rest.
  void AnimateReel(float duration, int column, int number, bool restart);
  void ImmediatelyStopReel();
  bool IsSpinning() const { return m_isSpinning; }
  bool IsAboutToStop() const { return m_StopSpinTimer.has_value(); }

 protected:
  void OnFrame(float seconds) override;

 private:
  void StopSpinning(bool restart, float rest);

  engine::Handle<engine::Animator> m_ReelAnimation;
  engine::Handle<engine::Text> m_ReelLetter, m_ReelNumber;
  std::vector<engine::Color> m_Colors;                  // of the letters
  std::vector<engine::Handle<engine::Object>> m_Heads;  // in their place: one for each column

  int m_column = kNoBall, m_number = 0;  // what it stops on
  float m_IdleDuration = 0;
  bool m_shouldRestart = false, m_isSpinning = false;
  std::optional<LMManualTimer> m_StopSpinTimer, m_StartSpinTimer;
  IHudMenuViewAudio* m_audio = nullptr;
};
