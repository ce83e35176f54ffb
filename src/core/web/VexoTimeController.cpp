/*
 * Works out the server's time from one ping and the engine's running clock. PingServerForTime
 * notes when it asked, and the reply reaches Configure, which stores the server time belonging to
 * RealTime zero; CurrentUnixTime adds RealTime to that. As long as the time isn't accurate, the
 * device's clock stands in. The remaining methods turn times into reset moments and texts.
 */
#include "core/web/VexoTimeController.h"

#include <cmath>
#include <optional>

#include "core/JSONHelper.h"
#include "core/web/WebRequest.h"
#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/platform/Application.h"

namespace {

struct ServerTimeRequest : WebRequest {
  ServerTimeRequest(const std::string& url, Callback onComplete) : WebRequest(url, std::move(onComplete)) {
    sendType = VexoRequestType::GET;
    m_parameters = nullptr;
  }
};
// The server's answer: its clock in Unix seconds.
struct ServerTimeResponse {
  int time = 0;
  JSON_RECORD(ServerTimeResponse, time)
};

// At least two digits, after the sign: -01.
std::string TwoDigits(std::int64_t number) {
  // The sign is written apart because a width of two would count it, and -1 would come out as
  // "-1".
  return fmt::format("{}{:02}", number < 0 ? "-" : "", number < 0 ? -number : number);
}

}  // namespace

VexoTimeController::VexoTimeController(WebSend webInterface) : m_webInterfaceCB(std::move(webInterface)) {}

// Sent at 10, received at 14 with a server time of 1000: 1000 + 2 - 14 stores 988. When RealTime
// is 20, the current time is then 1008.
void VexoTimeController::Configure(double sentTime, double queryReceivedTime, int serverTime) {
  // The server looked at its clock in the middle of the wait, as far as anybody can tell.
  serverSyncTime = engine::TruncateToInt(serverTime + (queryReceivedTime - sentTime) * 0.5 - engine::RealTime());
}

void VexoTimeController::PingServerForTime(const std::string& serverTimeURL) {
  querySentTime = engine::RealTime();
  m_webInterfaceCB(std::make_shared<ServerTimeRequest>(
      serverTimeURL,
      engine::Bind(this, [this](const WebResponse& response, auto&) { PingServerOnComplete(response); })));
}

void VexoTimeController::PingServerOnComplete(const WebResponse& response) {
  // A failed ping leaves an earlier synchronisation as it was.
  if (!response.Success) return engine::LogWarning("Server Ping Failed! message: {}", response.GetError());
  if (auto reply = JSONHelper::Parse<std::optional<ServerTimeResponse>>(response.ResponseText))
    Configure(querySentTime, engine::RealTime(), reply->time);
}

int VexoTimeController::CurrentUnixTime() const {
  if (IsTimeAccurate()) return engine::RoundToInt(double(serverSyncTime) + std::nearbyint(engine::RealTime()));
  return engine::RoundToInt((engine::DeviceUtcNow() - engine::DateTime::FromUnix(0)).TotalSeconds());
}

static std::optional<double> g_startBehind;  // the game may begin anew in the same program

// The Unix time at which RealTime was zero. It stays about the same while the clock in use runs
// evenly, and jumps when that clock is set or replaced by the server's.
double VexoTimeController::GetStart() const { return CurrentUnixTime() - engine::RealTime(); }
void VexoTimeController::NoteBehind() { g_startBehind = GetStart(); }
// Holds while the start is less than an hour from the noted one: noted at 1000, 4599 is still
// behind and 4600 no longer.
bool VexoTimeController::IsBehind() const { return g_startBehind && std::abs(GetStart() - *g_startBehind) < 3600; }

int VexoTimeController::GetNextResetTime(int resetHour) const {
  auto now = UtcNow();
  auto reset = now.Date() + engine::TimeSpan::Hours(resetHour);
  // With hour 5, 04:00 gives today's 05:00 and 05:01 gives tomorrow's. At exactly 05:00 the result
  // is the present moment.
  return DateTimeToUnixTime(now > reset ? reset + engine::TimeSpan::Days(1) : reset);
}

engine::DateTime VexoTimeController::SafeDateTimeParse(const std::string& text, engine::DateTime fallback) {
  // The ticks are taken over unchanged and merely marked as UTC; no time zone is converted.
  if (auto date = engine::DateTime::Parse(text)) return engine::DateTime(date->Ticks(), engine::DateTime::Kind::Utc);
  engine::LogWarning("Error parsing string to DateTime: \"{}\" is no date", text);
  return fallback;
}

std::string VexoTimeController::CurrentUnixTimeToUniversalString(int seconds) {
  // Converts the seconds it is given, not the present time.
  return UnixTimeToDateTime(seconds).ToIso();
}

std::string VexoTimeController::TimeSpanToDaysHoursString(engine::TimeSpan span) const {
  // 27 hours give "01d 03h".
  return fmt::format("{}d {}h", TwoDigits(span.DaysPart()), TwoDigits(span.HoursPart()));
}
std::string VexoTimeController::TimeSpanToHoursMinutesSecondsString(engine::TimeSpan span) const {
  // Hours are not carried into days: 27 hours, 5 minutes and 9 seconds give "27h 05m 09s".
  return fmt::format("{}h {}m {}s", TwoDigits(std::int64_t(span.TotalHours())), TwoDigits(span.MinutesPart()),
                     TwoDigits(span.SecondsPart()));
}
std::string VexoTimeController::TimeSpanToMinutesSecondsString(engine::TimeSpan span) const {
  // Minutes run past 60 likewise: 4509 seconds give "75m 09s".
  return fmt::format("{}m {}s", TwoDigits(std::int64_t(span.TotalSeconds() / 60)), TwoDigits(span.SecondsPart()));
}
std::string VexoTimeController::TimeSpanToHoursMinutesString(engine::TimeSpan span) const {
  // Seconds are cut off, not rounded: 1:59:59 gives "01h 59m".
  return fmt::format("{}h {}m", TwoDigits(std::int64_t(span.TotalHours())), TwoDigits(span.MinutesPart()));
}
