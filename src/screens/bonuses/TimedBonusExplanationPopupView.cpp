/*
 * Fills a panel with the hourly and the daily bonus and keeps the daily part current from frame to
 * frame. Setup takes both from the game's bonus controller and hands the hourly one to the nested
 * TimedBonusView, which does its own claiming and reports through m_onInventoryChanged. The daily
 * bonus isn't claimed here: its button hides the panel and passes m_openDailyBonus to Hide.
 * Without a daily bonus its texts stay unfilled and OnFrame does nothing.
 */
#include "screens/bonuses/TimedBonusExplanationPopupView.h"

#include <algorithm>
#include <fmt/format.h>

#include "bonuses/PlayerBonusController.h"
#include "core/LumoraGame.h"
#include "ui/sound/LMSoundController.h"
#include "ui/texts/CountDownTimer.h"
#include "ui/texts/TextHelper.h"
#include "ui/texts/Translate.h"
#include "ui/views/CasualViewController.h"

COMPONENT_FIELDS(TimedBonusExplanationPopupView, m_TimedBonusView, m_DailyBonusBreakdownText, m_DailyBonusAmountText,
                 m_DailyBonusTimeText, m_DailyBonusTime, m_DailyBonusButton, m_HourlyBonusLevelBreakdownText,
                 m_HourlyBonusStreakBreakdownText)

static std::string Short(int coins) {
  // 9,999 coins are still written out with separators; from 10,000 on the number is abbreviated.
  constexpr int kLongest = 10000;
  return coins < kLongest ? TextHelper::AddThousandsSeperators(coins)
                          : TextHelper::AbbreviateWithThousandsThreshold(coins, kLongest, 2, 0);
}

void TimedBonusExplanationPopupView::Setup(std::function<void(int claimed)> onInventoryChanged,
                                           std::function<void()> openDailyBonus) {
  Initialize(GetObject().GetInParents<CasualViewController>(), nullptr, false);
  m_onInventoryChanged = std::move(onInventoryChanged);
  m_openDailyBonus = std::move(openDailyBonus);
  const auto& bonuses = *LumoraGame::Get()->m_playerBonus;
  // Passes a copy of the callback, because OnCloseButtonPressed needs it too.
  m_TimedBonusView->Setup(bonuses.GetHourlyBonus(), m_onInventoryChanged);
  m_HourlyBonusLevelBreakdownText->SetText("- HOURLY BONUS INCREASES ON LEVEL 11, 21...", true);
  m_HourlyBonusStreakBreakdownText->ShowWords(
      Translate("- EARN {0}X COINS WHEN COMPLETING B-I-N-G-O",
                {fmt::format("{:.7G}", bonuses.GetHourlyBonusStreakMultiplier())}));
  m_dailyBonus = bonuses.GetDailyBonus();
  if (!m_dailyBonus) return;
  m_DailyBonusBreakdownText->ShowWords(
      Translate("{0} BASE + <color=#FFD566CC>{1} ROOM MASTERY</color>",
                {Short(m_dailyBonus->GetBaseDailyBonus()), Short(m_dailyBonus->GetAdditionalDailyBonus())}));
  m_DailyBonusAmountText->ShowNumber(m_dailyBonus->GetNextBonusAmount());
}

void TimedBonusExplanationPopupView::OnShowStart(Done onShowComplete) {
  // Time may have passed since Setup, so the hourly part is read again before the panel appears.
  m_TimedBonusView->Refresh();
  LumoraGame::Get()->audioController->FireSoundEvent(LMSoundEvents::EventKey::OnWindowViewShow);
  CasualView::OnShowStart(std::move(onShowComplete));
}

void TimedBonusExplanationPopupView::OnHide(Done onHideComplete) {
  LumoraGame::Get()->audioController->FireSoundEvent(LMSoundEvents::EventKey::OnWindowViewHide);
  CasualView::OnHide(std::move(onHideComplete));
}

void TimedBonusExplanationPopupView::OnFrame(float) {
  if (!m_dailyBonus) return;
  const bool isDue = m_dailyBonus->IsAvailableToCollect();
  m_DailyBonusButton->SetActive(isDue);
  m_DailyBonusTime->SetActive(!isDue);
  const auto left = engine::TimeSpan::Seconds(m_dailyBonus->GetSecondsUntilNextBonus());
  const bool isKnown = m_dailyBonus->IsAvailable();
  // Without an available bonus there is no countdown to show, so the text says so and the time
  // left goes unused.
  if (!isKnown) return m_DailyBonusTimeText->SetText("Offline", true);
  // Hours stop at 23, so that a wait of exactly 24 hours reads 23H:0M and not 24H:0M. The minutes
  // are not capped with them.
  const int hours = std::min(int(left.TotalHours()), 23);
  m_DailyBonusTimeText->ShowWords(
      CountDownTimer::InPlayersLanguage(fmt::format("{}H:{}M", hours, left.MinutesPart()), left));
}

void TimedBonusExplanationPopupView::OnDailyBonusButtonClicked() { Hide(m_openDailyBonus); }

void TimedBonusExplanationPopupView::OnCloseButtonPressed() {
  Hide();
  if (m_onInventoryChanged) m_onInventoryChanged(0);
}

bool TimedBonusExplanationPopupView::CloseFrontMost(CasualViewBase* popup) {
  // With a popup in front the panel stays open and answers false. Otherwise it closes as if by its
  // own button, so the listener gets its 0 here as well.
  if (popup) return false;
  OnCloseButtonPressed();
  return true;
}
