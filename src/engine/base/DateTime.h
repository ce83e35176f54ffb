// Points in time as records and servers know them: from 0001-01-01 to 9999-12-31 in steps of 100 ns.
#pragma once
#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Record.h"

namespace engine {

// A length of time.
struct TimeSpan {
  static constexpr std::int64_t kPerSecond = 10'000'000;
  std::int64_t ticks = 0;  // of 100 ns

  static constexpr TimeSpan Seconds(double seconds) { return {std::int64_t(seconds * kPerSecond)}; }
  static constexpr TimeSpan Hours(double hours) { return Seconds(hours * 3600); }
  static constexpr TimeSpan Days(double days) { return Seconds(days * 86400); }
  constexpr double TotalSeconds() const { return double(ticks) / kPerSecond; }
  constexpr double TotalHours() const { return TotalSeconds() / 3600; }
  // The parts of "2d 03:04:05"; all of them are negative in a negative span.
  constexpr int DaysPart() const { return int(ticks / kPerSecond / 86400); }
  constexpr int HoursPart() const { return int(ticks / kPerSecond / 3600 % 24); }
  constexpr int MinutesPart() const { return int(ticks / kPerSecond / 60 % 60); }
  constexpr int SecondsPart() const { return int(ticks / kPerSecond % 60); }
  auto operator<=>(const TimeSpan&) const = default;
};
constexpr TimeSpan operator+(TimeSpan a, TimeSpan b) { return {a.ticks + b.ticks}; }
constexpr TimeSpan operator-(TimeSpan a, TimeSpan b) { return {a.ticks - b.ticks}; }

class DateTime {
 public:
  enum class Kind { Unspecified, Utc, Local };
  struct Parts {
    int year = 1, month = 1, day = 1, hour = 0, minute = 0, second = 0, ticks = 0;  // ticks: below the second
  };

  constexpr DateTime() = default;  // the first moment of year 1
  constexpr explicit DateTime(std::int64_t ticks, Kind kind = Kind::Unspecified) : m_ticks(ticks), m_kind(kind) {}
  explicit DateTime(const Parts& parts, Kind kind = Kind::Utc);
  static constexpr DateTime Min() { return DateTime(0); }
  static constexpr DateTime Max() { return DateTime(3'155'378'975'999'999'999); }
  static constexpr DateTime FromUnix(std::int64_t seconds) {
    return DateTime(kUnixEpoch + seconds * TimeSpan::kPerSecond, Kind::Utc);
  }

  // Reads "2026-12-31T14:00:05.25Z", with a blank for the T, an offset like +02:00, or the date alone, which may also
  // be "12/31/2026". An offset or a Z gives UTC. None when the text is no date.
  static std::optional<DateTime> Parse(std::string_view text);

  constexpr std::int64_t Ticks() const { return m_ticks; }
  constexpr Kind GetKind() const { return m_kind; }
  // Whole seconds since 1970, cut towards zero and held within 32 bits, as the services count.
  constexpr std::int32_t ToUnix() const {
    std::int64_t seconds = (m_ticks - kUnixEpoch) / TimeSpan::kPerSecond;
    return std::int32_t(seconds > INT32_MAX ? INT32_MAX : seconds < INT32_MIN ? INT32_MIN : seconds);
  }
  Parts GetParts() const;
  int WeekDay() const { return int((m_ticks / TimeSpan::kPerSecond / 86400 + 1) % 7); }  // Sunday is 0
  constexpr DateTime Date() const { return DateTime(m_ticks - m_ticks % (86400 * TimeSpan::kPerSecond), m_kind); }
  DateTime ToLocal() const;   // by the zone of this device
  DateTime ToUtc() const;     // what is of no kind counts as local
  std::string ToIso() const;  // "2026-12-31T14:00:05Z", with a fraction only when there is one

  // Stays within Min and Max.
  friend constexpr DateTime operator+(DateTime a, TimeSpan b) {
    if (b.ticks > 0 && a.m_ticks > Max().m_ticks - b.ticks) return DateTime(Max().m_ticks, a.m_kind);
    if (b.ticks < 0 && a.m_ticks < -b.ticks) return DateTime(0, a.m_kind);
    return DateTime(a.m_ticks + b.ticks, a.m_kind);
  }
  friend constexpr DateTime operator-(DateTime a, TimeSpan b) { return a + TimeSpan{-b.ticks}; }
  friend constexpr TimeSpan operator-(DateTime a, DateTime b) { return {a.m_ticks - b.m_ticks}; }
  friend constexpr auto operator<=>(DateTime a, DateTime b) { return a.m_ticks <=> b.m_ticks; }
  friend constexpr bool operator==(DateTime a, DateTime b) { return a.m_ticks == b.m_ticks; }

 private:
  static constexpr std::int64_t kUnixEpoch = 621'355'968'000'000'000;
  std::int64_t m_ticks = 0;
  Kind m_kind = Kind::Unspecified;
};

// The device's clock and zone. A test sets the clock; none gives it back.
DateTime DeviceUtcNow();
void HoldDeviceClock(std::optional<DateTime> utc);
bool IsDaylightSaving(DateTime utc);

template <>
struct JsonCodec<DateTime> {
  static void Read(JsonIn& in, DateTime& out);
  static void Write(std::string& out, const DateTime& value);
};

}  // namespace engine
