/*
 * Fills a meter with the bonus points of a round and shows a multiplier for each full one.
 * OnEarnedBonusPoint stores the total and starts one chain of animations; totals that arrive
 * meanwhile are picked up at its end. Setup resets the meter and sets its timing.
 */
#include "screens/round/LMBonusGameMeterView.h"

#include "core/VexoTimer.h"
#include "ui/tweens/VexoAnim.h"

using engine::Bind;

COMPONENT_FIELDS(LMBonusGameMeterView, m_ProgressMeterMask, m_multiplierText, m_MeterAnimator)

void LMBonusGameMeterView::Setup(float perBallDelay, float columnDaubDelay, float pointsPerFill, bool isAuto) {
  // In auto play, 0.4 a ball and 0.1 a column give 1.2 + 0.5 = 1.7 seconds.
  m_fillDelay = isAuto ? 3 * perBallDelay + 5 * columnDaubDelay : 0.2f;
  m_FillDuration = perBallDelay;
  // The fraction is cut off, so less than one point per fill becomes 0, which keeps the meter
  // hidden and guards the divisions below.
  m_pointsPerFill = int(pointsPerFill);
  m_CurrentPoints = m_shownPoints = 0;
  m_targetFill = 0;
  m_nextTier = 1;
  m_ProgressMeterMask->SetFill(0);
  m_multiplierText->ShowWords("");
}

void LMBonusGameMeterView::OnShow(Done onShowComplete) {
  if (m_pointsPerFill > 0) return CasualViewItem::OnShow(std::move(onShowComplete));
  GetObject().SetActive(false);
  OnShowFinished(std::move(onShowComplete));
}

void LMBonusGameMeterView::OnPowerupActivated(const PowerupData& powerup) {
  if (m_isActive && powerup.m_powerupType == PowerupType::BonusRoundTile) ShowMeter();
}

void LMBonusGameMeterView::OnEarnedBonusPoint(float totalPoints) {
  if (!m_isActive || m_pointsPerFill < 1) return;  // a stage without a bonus game has nothing to fill
  m_CurrentPoints = int(totalPoints);
  // A running chain needs no second timer; EndAnimation will see the new total.
  if (std::exchange(m_isMeterAnimating, true)) return;
  VexoTimer::SetTimeout(this, m_fillDelay, [this] {
    AnimateNextIncrement();
    m_MeterAnimator->SetTrigger("Emphasize");
  });
}

void LMBonusGameMeterView::AnimateNextIncrement() {
  m_shownPoints = m_CurrentPoints;
  m_targetFill = float(m_CurrentPoints % m_pointsPerFill) / float(m_pointsPerFill);
  const int filledTiers = m_CurrentPoints / m_pointsPerFill;
  // With 10 points a fill, 7 points go straight to 0.7. At 23 two tiers are full, so m_nextTier
  // becomes 3, the meter fills once, "x2" appears and it climbs again to 0.3.
  if (m_targetFill >= m_ProgressMeterMask->GetFill() && filledTiers < m_nextTier)
    return FillTo(m_targetFill, m_targetFill * m_FillDuration, &LMBonusGameMeterView::EndAnimation);
  m_nextTier = filledTiers + 1;
  FillThenReset();
}

// Points that came meanwhile may have been the last of the round.
void LMBonusGameMeterView::EndAnimation() {
  m_isMeterAnimating = m_CurrentPoints != m_shownPoints;
  if (m_isMeterAnimating) AnimateNextIncrement();
}

void LMBonusGameMeterView::FillThenReset() {
  // From 0.7 the rest takes 0.3 of the duration, but the timer waits all of it, so the meter
  // stands full for a moment. The timer carries the chain on, hence no follow-up here.
  FillTo(1, m_FillDuration * (1 - m_ProgressMeterMask->GetFill()), nullptr);
  VexoTimer::SetRealTimeTimeout(m_FillDuration, Bind(this, [this] {
                                  m_multiplierText->SetText("x" + std::to_string(m_nextTier - 1), false, true);
                                  m_ProgressMeterMask->SetFill(0);
                                  FillTo(m_targetFill, m_FillDuration * m_targetFill,
                                         &LMBonusGameMeterView::EndAnimation);
                                }));
}

void LMBonusGameMeterView::FillTo(float target, float duration, void (LMBonusGameMeterView::*then)()) {
  VexoAnim::Get()->FillImage(m_ProgressMeterMask, target, duration, {.onComplete = Bind(this, [this, then] {
                                                                       if (then) (this->*then)();
                                                                     })});
}
