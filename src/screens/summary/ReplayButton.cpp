#include "screens/summary/ReplayButton.h"

#include <cmath>

#include "bingo/round/Autoplay.h"
#include "bingo/round/LMGameLogicConfig.h"
#include "core/VexoTimer.h"
#include "screens/summary/GameSummaryViewController.h"
#include "stages/StageEvents.h"
#include "ui/texts/Translate.h"

COMPONENT_FIELDS(ReplayButton, m_button, m_animator, m_copy, m_cost, m_tooltip)

static constexpr float mc_fDisplayTime = 20;         // seconds until the button presses itself
static constexpr float mc_fAutoPlayHoldTime = 2.7f;  // seconds that it must be held for that
static constexpr float kReplayDelay = 1;

void ReplayButton::Setup(GameSummaryViewController& controller, std::shared_ptr<const LMGameLogicConfig> lastRound) {
  m_controller = &controller;
  m_lastRound = std::move(lastRound);
  m_stageEvent = m_lastRound->m_stage->GetEventThatOpensIt();
  isStageAvailable = !m_stageEvent || m_stageEvent->IsResourceActive(false);
  m_cost->ShowNumber(controller.GetReplayCurrencyCost());
}

void ReplayButton::StartCountdown() {
  if (!m_lastRound) return;
  m_fTimer = 0;
  if (isStageAvailable) m_animator->SetBool("IsCharging", IsAutoplaying());
}

void ReplayButton::OnFrame(float seconds) {
  if (!m_lastRound || m_controller->IsLeaving()) return;
  CheckStage(seconds);
  if (!isStageAvailable) return;
  CheckHold(seconds);
  CountDown(seconds);
}

// The event that opened the stage may end while the player looks at the results. It also rests while the services are
// out of reach, and goes on after that.
void ReplayButton::CheckStage(float seconds) {
  refreshTime -= seconds;
  if (refreshTime > 0) return;
  refreshTime = 1;
  if (!m_stageEvent) return;
  isStageAvailable = m_stageEvent->IsResourceActive(false);
  m_button->SetState(isStageAvailable,
                     isStageAvailable ? LMColorPallettes::LMButton_Blue : LMColorPallettes::LMButton_Gray);
}

bool ReplayButton::IsAutoplaying() const { return Autoplay::IsOn(*m_lastRound); }

void ReplayButton::OnPointerDown() {
  if (!m_lastRound || !isStageAvailable) return;
  m_bReplayMouseDown = true;
  m_animator->SetBool("IsCharging", true);
  if (!m_lastRound->m_bEnableAutoDaub) return;
  m_tooltip->SetActive(true);
  m_fMouseDownTimer = 0;
}

void ReplayButton::CheckHold(float seconds) {
  if (!m_lastRound->m_bEnableAutoDaub || !m_bReplayMouseDown || m_bReplayHold) return;
  m_fMouseDownTimer += seconds;
  if (m_fMouseDownTimer <= mc_fAutoPlayHoldTime) return;
  m_bReplayHold = true;
  Autoplay::Set(true);
  Press(true);
}

// The press ends in any case: left open, it would grow into a long one once the stage is back.
void ReplayButton::OnPointerUp() {
  const bool wasPressed = std::exchange(m_bReplayMouseDown, false);
  m_tooltip->SetActive(false);
  if (m_bReplayHold) return;
  m_animator->SetBool("IsCharging", false);
  if (!isStageAvailable) return m_controller->TellIfOffline();
  if (!wasPressed) return;
  IsAutoplaying() ? Autoplay::Set(false) : Press(true);
}

void ReplayButton::CountDown(float seconds) {
  if (!IsAutoplaying()) return m_copy->ShowWords(Translate("Replay"));
  if (m_fTimer < 0) return;
  if (!m_controller->IsPlayerBusy()) m_fTimer += seconds;
  m_copy->ShowWords(
      Translate("Stop ({0})", {std::to_string(int(std::ceil(std::max(mc_fDisplayTime - m_fTimer, 0.f))))}));
  if (m_fTimer <= mc_fDisplayTime) return;
  m_fTimer = -1;
  Press(false);
}

void ReplayButton::Press(bool byPlayer) {
  m_isPressedByPlayer = byPlayer;
  if (std::exchange(m_bWaitingForReplay, true)) return;
  m_animator->SetTrigger("ChargeComplete");
  VexoTimer::SetTimeout(this, kReplayDelay, [this] {
    m_bReplayMouseDown = m_bReplayHold = m_bWaitingForReplay = false;
    if (m_isPressedByPlayer) return m_controller->GoOn([screen = m_controller] { screen->ReplayGame(); });
    if (!IsAutoplaying()) return;  // stopped in the last moment
    if (m_controller->IsPlayerBusy()) {
      m_fTimer = mc_fDisplayTime;
    } else {
      m_controller->ReplayGame();
    }
  });
}
