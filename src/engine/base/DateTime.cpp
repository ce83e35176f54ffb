#include "engine/base/DateTime.h"

#include <algorithm>
#include <chrono>
#include <ctime>
#include <fmt/format.h>

namespace engine {
namespace {

using namespace std::chrono;
constexpr std::int64_t kDay = 86400 * TimeSpan::kPerSecond;
constexpr int kDaysBefore1970 = 719'162;  // since the first day of year 1

std::optional<DateTime> g_held;

std::tm LocalTime(DateTime utc) {
  std::time_t seconds = (utc - DateTime::FromUnix(0)).ticks / TimeSpan::kPerSecond;
  std::tm local{};
  localtime_r(&seconds, &local);
  return local;
}

// Takes exactly `digits` digits off the front.
bool TakeNumber(std::string_view& text, int digits, int& number) {
  if (int(text.size()) < digits) return false;
  number = 0;
  for (int i = 0; i < digits; ++i) {
    if (text[i] < '0' || text[i] > '9') return false;
    number = number * 10 + text[i] - '0';
  }
  text.remove_prefix(digits);
  return true;
}
bool Take(std::string_view& text, char wanted) {
  if (!text.starts_with(wanted)) return false;
  text.remove_prefix(1);
  return true;
}

}  // namespace

DateTime::DateTime(const Parts& p, Kind kind) : m_kind(kind) {
  auto day = sys_days(year(p.year) / p.month / p.day).time_since_epoch().count() + kDaysBefore1970;
  m_ticks = day * kDay + (p.hour * 3600 + p.minute * 60 + p.second) * TimeSpan::kPerSecond + p.ticks;
}

DateTime::Parts DateTime::GetParts() const {
  year_month_day date(sys_days(days(m_ticks / kDay - kDaysBefore1970)));
  auto seconds = int(m_ticks % kDay / TimeSpan::kPerSecond);
  return {int(date.year()),
          int(unsigned(date.month())),
          int(unsigned(date.day())),
          seconds / 3600,
          seconds / 60 % 60,
          seconds % 60,
          int(m_ticks % TimeSpan::kPerSecond)};
}

DateTime DateTime::ToLocal() const {
  if (m_kind == Kind::Local) return *this;
  return DateTime((*this + TimeSpan::Seconds(double(LocalTime(*this).tm_gmtoff))).m_ticks, Kind::Local);
}

DateTime DateTime::ToUtc() const {
  if (m_kind == Kind::Utc) return *this;
  DateTime guess(m_ticks, Kind::Utc);
  guess = guess - TimeSpan::Seconds(double(LocalTime(guess).tm_gmtoff));  // right but near a change of the clocks
  return DateTime((DateTime(m_ticks) - TimeSpan::Seconds(double(LocalTime(guess).tm_gmtoff))).m_ticks, Kind::Utc);
}

std::string DateTime::ToIso() const {
  auto p = GetParts();
  auto text = fmt::format("{:04}-{:02}-{:02}T{:02}:{:02}:{:02}", p.year, p.month, p.day, p.hour, p.minute, p.second);
  if (p.ticks) {
    text += fmt::format(".{:07}", p.ticks);
    text.erase(text.find_last_not_of('0') + 1);
  }
  if (m_kind != Kind::Local) return m_kind == Kind::Utc ? text + 'Z' : text;
  auto minutes = (m_ticks - ToUtc().m_ticks) / TimeSpan::kPerSecond / 60;
  return text + fmt::format("{}{:02}:{:02}", minutes < 0 ? '-' : '+', std::abs(minutes) / 60, std::abs(minutes) % 60);
}

std::optional<DateTime> DateTime::Parse(std::string_view text) {
  Parts p;
  auto digits = [&] { return int(std::min<std::size_t>(text.find('/'), 3)); };
  bool isDate = digits() < 3 ? TakeNumber(text, digits(), p.month) && Take(text, '/') &&
                                   TakeNumber(text, digits(), p.day) && Take(text, '/') && TakeNumber(text, 4, p.year)
                             : TakeNumber(text, 4, p.year) && Take(text, '-') && TakeNumber(text, 2, p.month) &&
                                   Take(text, '-') && TakeNumber(text, 2, p.day);
  if (!isDate) return {};
  if (p.year < 1 || !(year(p.year) / p.month / p.day).ok()) return {};
  if (text.empty()) return DateTime(p, Kind::Unspecified);
  if (!Take(text, 'T') && !Take(text, ' ')) return {};
  if (!TakeNumber(text, 2, p.hour) || !Take(text, ':') || !TakeNumber(text, 2, p.minute)) return {};
  if (Take(text, ':') && !TakeNumber(text, 2, p.second)) return {};
  if (p.hour > 23 || p.minute > 59 || p.second > 59) return {};
  if (Take(text, '.')) {
    int scale = int(TimeSpan::kPerSecond), digit = 0;
    while (TakeNumber(text, 1, digit)) p.ticks += digit * (scale /= 10);
  }
  if (text.empty()) return DateTime(p, Kind::Unspecified);
  if (text == "Z") return DateTime(p, Kind::Utc);
  int hours = 0, minutes = 0, sign = Take(text, '+') ? 1 : Take(text, '-') ? -1 : 0;
  if (!sign || !TakeNumber(text, 2, hours)) return {};
  Take(text, ':');
  if (!text.empty() && !TakeNumber(text, 2, minutes)) return {};
  if (!text.empty()) return {};
  return DateTime(p, Kind::Utc) - TimeSpan::Seconds(sign * (hours * 3600 + minutes * 60));
}

DateTime DeviceUtcNow() {
  if (g_held) return *g_held;
  auto now = duration_cast<duration<std::int64_t, std::ratio<1, TimeSpan::kPerSecond>>>(
      system_clock::now().time_since_epoch());
  return DateTime::FromUnix(0) + TimeSpan{now.count()};
}
void HoldDeviceClock(std::optional<DateTime> utc) { g_held = utc; }
bool IsDaylightSaving(DateTime utc) { return LocalTime(utc).tm_isdst > 0; }

void JsonCodec<DateTime>::Write(std::string& out, const DateTime& value) {
  if (!RichJson::isOn) return WriteJsonText(out, value.ToIso());
  WriteJson(out, OrderedMap<std::string, std::int64_t>{{RichJson::kDate, (value - DateTime::FromUnix(0)).ticks}});
}

void JsonCodec<DateTime>::Read(JsonIn& in, DateTime& out) {
  if (in.TakeNull()) return void(out = DateTime());
  std::string text = in.Text();
  auto date = DateTime::Parse(text);
  if (!date) in.Fail("\"" + text + "\" is no date");
  out = *date;
}

}  // namespace engine
