#include "ui/texts/CountDownTimer.h"

#include <algorithm>
#include <fmt/format.h>

#include "core/web/VexoTimeController.h"
#include "ui/texts/Translate.h"

CountDownTimer::CountDownTimer(engine::DateTime targetTime, const VexoTimeController* time)
    : m_targetTime(targetTime), m_time(time) {}

void CountDownTimer::UpdateTargetTime(int unixTime) { m_targetTime = VexoTimeController::UnixTimeToDateTime(unixTime); }

engine::TimeSpan CountDownTimer::GetRemaining() const {
  return std::max(m_targetTime - m_time->UtcNow(), engine::TimeSpan());
}

std::string CountDownTimer::GetTimerString() const { return FormatTime(GetRemaining()); }

std::string CountDownTimer::FormatTime(engine::TimeSpan remaining) {
  std::string days =
      remaining.DaysPart() < 1 ? "" : Translate("{0} Days", {std::to_string(remaining.DaysPart())}) + "\n ";
  return fmt::format("{}{:02}H:{:02}M:{:02}S", days, remaining.HoursPart(), remaining.MinutesPart(),
                     remaining.SecondsPart());
}

std::string EventCountDownTimer::GetTimerString() const {
  return GetRemaining() > engine::TimeSpan() ? CountDownTimer::GetTimerString() : Translate("Event Ended");
}
