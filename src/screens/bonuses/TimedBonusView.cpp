/*
 * Shows a timed bonus as either ready to claim or counting down, and claims it on a tap. Refresh
 * reads the bonus and switches the button, the texts and the streak icons to match. OnFrame works
 * only while m_isTicking: it rewrites the countdown until the bonus is due, then calls Refresh,
 * which ends the ticking. Setup has to come first, since without a bonus Refresh and OnFrame do
 * nothing and a tap is merely logged.
 */
#include "screens/bonuses/TimedBonusView.h"

#include <fmt/format.h>

#include "engine/base/Log.h"
#include "ui/texts/CountDownTimer.h"

COMPONENT_FIELDS(TimedBonusView, m_collectText, m_nextBonusTimerText, m_nextBonusAmountText, m_claimButton,
                 m_ClaimAnimator, m_streakIconContainer, m_streakIconTemplate, m_streakIconSpritesOn,
                 m_streakIconSpriteOff)

void TimedBonusView::Setup(std::shared_ptr<TimedBonus> hourlyBonus, std::function<void(int amount)> onClaimed) {
  m_hourlyBonus = std::move(hourlyBonus);
  m_onClaimed = std::move(onClaimed);
  if (!m_hourlyBonus) return engine::LogError("Could not initalize TimedBonusView");
  InitializeStreakButtons();
  Refresh();
}

void TimedBonusView::InitializeStreakButtons() {
  // Setup may run again, so the icons of an earlier run are destroyed and the list emptied before
  // the row is built anew.
  for (auto& icon : std::exchange(m_streakIcons, {})) icon->GetObject().Destroy();
  for (int i = 0; i < m_hourlyBonus->GetMaxStreak(); ++i)
    m_streakIcons.push_back(
        engine::Object::Copy(*m_streakIconTemplate, m_streakIconContainer.Get())->Get<engine::Image>());
}

void TimedBonusView::UpdateStreakButtonStates() {
  // With a streak of 2 and five icons, icons 0 and 1 get the lit sprite of their own place and 2
  // to 4 the unlit one. A lit place that has no sprite in m_streakIconSpritesOn falls back to the
  // unlit one too.
  const auto lit = std::size_t(m_hourlyBonus->GetCurrentStreak());
  for (std::size_t i = 0; i < m_streakIcons.size(); ++i)
    m_streakIcons[i]->SetSprite(i < lit && i < m_streakIconSpritesOn.size() ? m_streakIconSpritesOn[i]
                                                                            : m_streakIconSpriteOff);
}

void TimedBonusView::Refresh() {
  if (!m_hourlyBonus) return;
  const bool isReady = m_hourlyBonus->IsAvailableToCollect();
  m_isTicking = !isReady;
  UpdateStreakButtonStates();
  m_claimButton->SetState(isReady, isReady ? LMColorPallettes::LMButton_Blue : LMColorPallettes::LMButton_Gray);
  if (m_ClaimAnimator && m_ClaimAnimator->IsInitialized()) m_ClaimAnimator->SetBool("CollectReady", isReady);
  m_nextBonusAmountText->ShowNumber(m_hourlyBonus->GetNextBonusAmount());
  m_collectText->GetObject().SetActive(isReady);
  m_nextBonusTimerText->GetObject().SetActive(!isReady);
}

void TimedBonusView::OnFrame(float) {
  if (!m_isTicking || !m_hourlyBonus) return;
  // The ticking goes on while offline, so the countdown comes back by itself once the bonus is
  // available again.
  if (!m_hourlyBonus->IsAvailable()) return m_nextBonusTimerText->SetText("Offline", true);
  if (m_hourlyBonus->IsAvailableToCollect()) return Refresh();
  const auto left = engine::TimeSpan::Seconds(m_hourlyBonus->GetSecondsUntilNextBonus());
  // 3725 seconds left are written as 01:02:05.
  m_nextBonusTimerText->ShowWords(CountDownTimer::InPlayersLanguage(
      fmt::format("{:02}:{:02}:{:02}", left.HoursPart(), left.MinutesPart(), left.SecondsPart()), left));
}

void TimedBonusView::OnHourlyBonusButtonClicked() {
  if (!m_hourlyBonus) return engine::LogError("Can't claim bonus with invalid data");
  // Read before the claim, because afterwards the next amount may be that of the following bonus.
  const int amount = m_hourlyBonus->GetNextBonusAmount();
  const bool isClaimed = m_hourlyBonus->ClaimBonus();
  Refresh();  // also says why nothing came
  if (!isClaimed) return;
  if (m_ClaimAnimator) m_ClaimAnimator->SetTrigger("ButtonClicked");
  if (m_onClaimed) m_onClaimed(amount);
}
