/*
 * Shows the charge for the next power-up as a bar with a glow at its end and a ball that appears
 * and hides. OnPowerupLevelChanged queues levels in m_powerupLevelsCalled and starts a chain of
 * steps if none is running; each step takes a level, moves the bar, rests and goes on until the
 * queue is empty. Firing takes a path of its own: OnPowerupActivated counts it, waits for the
 * daubs and then hides the ball. Setup has to come first, as it brings the timings and counts for
 * both.
 */
#include "screens/round/LMPowerMeterView.h"

#include "assets/VexoResourceManager.h"
#include "core/VexoTimer.h"
#include "ui/tweens/VexoAnim.h"

using engine::Bind;

COMPONENT_FIELDS(LMPowerMeterView, m_ProgressFill, m_PowerBall, m_powerupAnimator, m_glowAnimator,
                 m_powerupGlowTransform, m_powerupGlowImage, m_ballCallFillMultiplier)

namespace {
constexpr float kFirstStepDelay = 0.5f;
constexpr int kCardColumns = 5;
}  // namespace

void LMPowerMeterView::Setup(const Round& round, VexoResourceManager& resources, IHudMenuViewAudio* audio) {
  m_round = round;
  // This is a divisor later on, so zero or less becomes 1.
  m_round.callsPerPowerup = std::max(round.callsPerPowerup, 1);
  m_resources = &resources;
  m_audio = audio;
  m_ProgressFill->SetFill(0);
  // Has to be read before HideGlow makes the image transparent, since each step paints this colour
  // back.
  m_powerupGlowColor = m_powerupGlowImage->GetColor();
  HideGlow();
}

void LMPowerMeterView::OnPowerupLevelChanged(const PowerupData& powerup) {
  using EventKey = LMSoundEvents::EventKey;
  m_interruptPowerupMeter = false;
  m_powerupLevelsCalled.push_back(powerup.m_powerupLevel);
  // Nothing charges after the last one, so it alone has to say that the meter is full.
  const bool isLast = m_round.totalPowerups == m_powerupsCalled + 1;
  // With 4 calls per power-up, level 3 of the last one queues 3 and then 4, and 4 / 4 fills the
  // bar.
  if (isLast && powerup.m_powerupLevel >= m_round.callsPerPowerup - 1)
    m_powerupLevelsCalled.push_back(powerup.m_powerupLevel + 1);
  // Only one chain may run. While it does, the new level just waits in the queue.
  if (!std::exchange(m_powerupMeterAnimating, true))
    VexoTimer::SetTimeout(this, kFirstStepDelay, [this] { AnimateNextPowerupMeterIncrement(); });
  // Compared before it is raised: the first level after a power-up compares 0 with 1, the second 1
  // with 1 and loads the picture, and later ones are past it.
  if (m_callsSincePowerupIncrement++ == m_callsBeforePowerupShows) LoadPowerBall(powerup);
  if (m_audio) m_audio->FireSoundEvent(m_targetFill < 1 ? EventKey::OnPowerupMeterFill : EventKey::OnPowerupMeterFull);
}

void LMPowerMeterView::LoadPowerBall(const PowerupData& powerup) {
  if (!m_resources) return;
  m_resources->LoadSprite(powerup.m_imagePath, Bind(this, [this](bool success, const engine::Sprite& sprite) {
                            if (!success) return;
                            m_PowerBall->SetSprite(sprite);
                            // Only now, so that the ball does not appear with the picture of an
                            // earlier power-up.
                            m_powerupAnimator->SetTrigger("Appear");
                          }));
}

// ---------- step by step

void LMPowerMeterView::AnimateNextPowerupMeterIncrement() {
  if (m_powerupLevelsCalled.empty()) {
    m_powerupMeterAnimating = false;
    return;
  }
  // With 1, 2 and 3 waiting, an interrupt jumps to 3 and drops the rest; otherwise 1 is shown and
  // the others stay.
  const int level = m_interruptPowerupMeter ? m_powerupLevelsCalled.back() : m_powerupLevelsCalled.front();
  if (m_interruptPowerupMeter) {
    m_powerupLevelsCalled.clear();
  } else {
    m_powerupLevelsCalled.pop_front();
  }
  m_targetFill = float(level) / float(m_round.callsPerPowerup);
  m_glowAnimator->SetTrigger("Trigger");
  m_powerupGlowImage->SetColor(m_powerupGlowColor);
  // A bar at 0.75 and a target of 0.25 mean that counting has begun again.
  if (m_targetFill < m_ProgressFill->GetFill()) return FillThenReset();
  m_powerupAnimator->SetFloat("PowerupCharge", m_targetFill);
  FillTo(m_targetFill, &LMPowerMeterView::PowerupAnimatingCallbackComplete);
}

void LMPowerMeterView::FillTo(float target, void (LMPowerMeterView::*then)()) {
  VexoAnim::Get()->FillImage(m_ProgressFill, target, m_round.perBallDelay * m_ballCallFillMultiplier,
                             {.onComplete = Bind(this, [this, then] { (this->*then)(); })});
}

void LMPowerMeterView::PowerupAnimatingCallbackComplete() {
  HideGlow();
  if (m_ballCallFillMultiplier < 0 || m_ballCallFillMultiplier >= 1) return AnimateNextPowerupMeterIncrement();
  // Rests for what is left of the ball's time: at 2 seconds per ball and a share of 0.25, the bar
  // moves for 0.5 and waits 1.5.
  VexoTimer::SetTimeout(this, (1 - m_ballCallFillMultiplier) * m_round.perBallDelay,
                        [this] { AnimateNextPowerupMeterIncrement(); });
}

// The new level counts for the next power-up already, so the meter is seen full before it begins anew.
void LMPowerMeterView::FillThenReset() {
  // Ends in HideGlow and so does not continue the chain; the second filling below does that.
  FillTo(1, &LMPowerMeterView::HideGlow);
  m_powerupAnimator->SetFloat("PowerupCharge", 1);
  VexoTimer::SetRealTimeTimeout(m_round.perBallDelay * float(m_round.ballsPerCall), Bind(this, [this] {
                                  m_ProgressFill->SetFill(0);
                                  m_powerupAnimator->SetFloat("PowerupCharge", 0);
                                  FillTo(m_targetFill, &LMPowerMeterView::PowerupAnimatingCallbackComplete);
                                }));
}

void LMPowerMeterView::HideGlow() { m_powerupGlowImage->SetColor({0, 0, 0, 0}); }

// ---------- it fires

void LMPowerMeterView::OnPowerupActivated() {
  ++m_powerupsCalled;
  m_powerupAnimator->SetFloat("PowerupCharge", 1);
  const float afterDaubs = m_round.manualDaub ? 0 : kCardColumns * m_round.columnDaubDelay;
  // Drops a delay still running from the power-up before, or its visuals would come on top of
  // these.
  m_powerupTriggerDelay.reset();
  if (afterDaubs <= 0) return ActivatePowerupVisuals();
  m_powerupTriggerDelay.emplace(afterDaubs, [this] { ActivatePowerupVisuals(); });
}

void LMPowerMeterView::ActivatePowerupVisuals() {
  m_powerupAnimator->SetFloat("PowerupCharge", 0);
  m_powerupAnimator->SetTrigger("Hide");
  m_callsSincePowerupIncrement = 0;
  // After the last power-up the waiting levels are dropped and the bar runs down to empty.
  if (m_powerupsCalled < m_round.totalPowerups) return;
  m_powerupAnimator->SetBool("Finished", true);
  m_powerupLevelsCalled.clear();
  FillTo(0, &LMPowerMeterView::HideGlow);
}

void LMPowerMeterView::OnFrame(float seconds) {
  StepTimer(m_powerupTriggerDelay, seconds);
  auto* glow = m_powerupGlowTransform->GetRect();
  // The glow follows the bar's end: half full, it stands at 0.5 * 180 = 90.
  glow->SetAnchoredPosition({m_ProgressFill->GetFill() * kBarWidth, glow->GetAnchoredPosition().y});
}
