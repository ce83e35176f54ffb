// The summary's replay button. Held long enough, it goes on to press itself after every round.
#include <cmath>
#include <fmt/format.h>

#include "bingo/round/Autoplay.h"
#include "core/VexoTimer.h"
#include "screens/summary/GameSummaryView.h"
#include "screens/summary/GameSummaryViewController.h"
#include "stages/StageEvents.h"
#include "ui/texts/Translate.h"

static constexpr float mc_fDisplayTime = 20;         // seconds until the button presses itself
static constexpr float mc_fAutoPlayHoldTime = 2.7f;  // seconds that it must be held for that
static constexpr float kReplayDelay = 1;

void GameSummaryView::OnFrame(float seconds) {
  if (!m_game || m_isLeaving) return;
  CheckStage(seconds);
  CheckHold(seconds);
  CountDown(seconds);
}

// The event that opened the stage may end while the player looks at the results. It also rests while the services are
// out of reach, and goes on after that.
void GameSummaryView::CheckStage(float seconds) {
  refreshTime -= seconds;
  if (refreshTime > 0) return;
  refreshTime = 1;
  if (!m_stageEvent) return;
  isStageAvailable = m_stageEvent->IsResourceActive(false);
  m_ReplayButton->SetState(isStageAvailable,
                           isStageAvailable ? LMColorPallettes::LMButton_Blue : LMColorPallettes::LMButton_Gray);
  if (m_ReplayButtonGradientEffect) m_ReplayButtonGradientEffect->SetActive(isStageAvailable);
}

void GameSummaryView::OnPointerDown() {
  if (!isStageAvailable) return;
  m_bReplayMouseDown = true;
  m_ReplayButtonAnimator->SetBool("IsCharging", true);
  if (m_ManualDaub) return;
  m_ReplayTooltip->SetActive(true);
  m_fMouseDownTimer = 0;
}

void GameSummaryView::CheckHold(float seconds) {
  if (m_ManualDaub || !m_bReplayMouseDown || m_bReplayHold) return;
  m_fMouseDownTimer += seconds;
  if (m_fMouseDownTimer <= mc_fAutoPlayHoldTime) return;
  m_bReplayHold = true;
  Autoplay::Set(true);
  OnReplayButtonPressed();
}

void GameSummaryView::OnPointerUp() {
  if (!isStageAvailable) return m_summaryViewController->TellIfOffline();
  m_ReplayTooltip->SetActive(false);
  if (m_bReplayHold || !m_bReplayMouseDown) return;
  m_bReplayMouseDown = false;
  m_ReplayButtonAnimator->SetBool("IsCharging", false);
  if (Autoplay::IsOn()) {
    Autoplay::Set(false);
  } else {
    OnReplayButtonPressed();
  }
}

void GameSummaryView::CountDown(float seconds) {
  if (!isStageAvailable) return;
  if (!Autoplay::IsOn()) return m_ReplayButtonCopy->ShowWords(Translate("Replay"));
  if (m_fTimer < 0) return;
  m_fTimer += seconds;
  m_ReplayButtonCopy->ShowWords(
      Translate("Stop ({0})", {std::to_string(int(std::ceil(std::max(mc_fDisplayTime - m_fTimer, 0.f))))}));
  if (m_fTimer <= mc_fDisplayTime) return;
  m_fTimer = -1;
  OnReplayButtonPressed();
}

void GameSummaryView::OnReplayButtonPressed() {
  if (std::exchange(m_bWaitingForReplay, true)) return;
  m_ReplayButtonAnimator->SetTrigger("ChargeComplete");
  VexoTimer::SetTimeout(this, kReplayDelay, [this] {
    m_bReplayMouseDown = m_bReplayHold = m_bWaitingForReplay = false;
    if (!m_isLeaving) m_summaryViewController->ReplayGame();
  });
}
