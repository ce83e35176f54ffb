// The time that is left until a moment on the server's clock, and its text. It reads the clock whenever it is asked.
#pragma once
#include <string>

#include "engine/base/DateTime.h"

class VexoTimeController;

class CountDownTimer {
 public:
  CountDownTimer(engine::DateTime targetTime, const VexoTimeController* time);
  virtual ~CountDownTimer() = default;

  void UpdateTargetTime(int unixTime);
  void UpdateTargetTime(engine::DateTime time) { m_targetTime = time; }
  virtual engine::TimeSpan GetRemaining() const;  // never negative
  virtual std::string GetTimerString() const;
  double GetSecondsUntilTarget() const { return GetRemaining().TotalSeconds(); }

  static std::string FormatTime(engine::TimeSpan remaining);  // "05H:03M:09S", or "2 Days" above "04H:00M:00S"
  // "2d 4h", "5h 03m" or "3m 09s". Where it is narrow, languages with long words say the first half alone.
  static std::string FormatBriefly(engine::TimeSpan remaining, bool isNarrow = false);
  // Some places write the time in a way of their own. Only English is read so; other languages have the brief one.
  static std::string InPlayersLanguage(const std::string& english, engine::TimeSpan remaining, bool isNarrow = false);

 private:
  engine::DateTime m_targetTime;
  const VexoTimeController* m_time;
};

class EventCountDownTimer : public CountDownTimer {
 public:
  using CountDownTimer::CountDownTimer;
  std::string GetTimerString() const override;  // "Event Ended" at last
};
