/*
 * Turns the time left until a target into text. The remaining span is cut off at zero, then
 * written in a long form for English or a brief, translated one for other languages. An event's
 * timer puts a closing text in place of the zero.
 */
#include "ui/texts/CountDownTimer.h"

#include <algorithm>
#include <fmt/format.h>

#include "core/CasualGame.h"
#include "core/web/VexoTimeController.h"
#include "ui/texts/Localizations.h"
#include "ui/texts/Translate.h"

CountDownTimer::CountDownTimer(engine::DateTime targetTime, const VexoTimeController* time)
    : m_targetTime(targetTime), m_time(time) {}

void CountDownTimer::UpdateTargetTime(int unixTime) { m_targetTime = VexoTimeController::UnixTimeToDateTime(unixTime); }

engine::TimeSpan CountDownTimer::GetRemaining() const {
  return std::max(m_targetTime - m_time->UtcNow(), engine::TimeSpan());
}

std::string CountDownTimer::GetTimerString() const { return FormatTime(GetRemaining()); }

std::string CountDownTimer::FormatTime(engine::TimeSpan remaining) {
  // Clamped here too, as a span may be passed in without going through GetRemaining.
  remaining = std::max(remaining, engine::TimeSpan());
  const int days = remaining.DaysPart();
  const std::string time =
      fmt::format("{:02}H:{:02}M:{:02}S", remaining.HoursPart(), remaining.MinutesPart(), remaining.SecondsPart());
  // One day, 2 hours, 3 minutes and 4 seconds give "1 Days" above "02H:03M:04S" in English, and
  // the values 1 and 2 for days and hours elsewhere.
  return InPlayersLanguage(days > 0 ? fmt::format("{} Days\n {}", days, time) : time, remaining);
}

std::string CountDownTimer::InPlayersLanguage(const std::string& english, engine::TimeSpan remaining, bool isNarrow) {
  const auto game = CasualGame::Get();
  // Without a game or localization there is nothing to translate with, so the English text stands.
  const bool isEnglish = !game || !game->m_localization ||
                         game->m_localization->GetActiveLanguage() == Localizations::LanguageKey::English;
  return isEnglish ? english : FormatBriefly(remaining, isNarrow);
}

// Shows the two largest units that matter: 3 hours and 5 minutes pass on "3" and "05", and the
// seconds are left out.
std::string CountDownTimer::FormatBriefly(engine::TimeSpan remaining, bool isNarrow) {
  remaining = std::max(remaining, engine::TimeSpan());
  const int days = remaining.DaysPart(), hours = remaining.HoursPart(), minutes = remaining.MinutesPart();
  if (days > 0)
    return Translate(isNarrow ? "narrow_days_hours" : "{0}d {1}h", {std::to_string(days), std::to_string(hours)});
  // Two digits for what changes while the player looks, so that a centred text doesn't jump.
  if (hours > 0)
    return Translate(isNarrow ? "narrow_hours_minutes" : "{0}h {1}m",
                     {std::to_string(hours), fmt::format("{:02}", minutes)});
  return Translate("{0}m {1}s", {std::to_string(minutes), fmt::format("{:02}", remaining.SecondsPart())});
}

std::string EventCountDownTimer::GetTimerString() const {
  // At the exact target time nothing remains, so the event already counts as ended.
  return GetRemaining() > engine::TimeSpan() ? CountDownTimer::GetTimerString() : Translate("Event Ended");
}
