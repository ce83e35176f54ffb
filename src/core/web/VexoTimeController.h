// The clock of the whole game. Once a server has told its time, the clock goes on from there by the program's own
// running time, so that moving the device's clock moves nothing in the game. Before that it shows the device's clock.
#pragma once
#include <string>

#include "core/VexoController.h"
#include "core/WebSend.h"
#include "engine/base/DateTime.h"

struct WebResponse;

class VexoTimeController : public VexoController {
 public:
  explicit VexoTimeController(WebSend webInterface);

  // The server said `serverTime` (Unix seconds) in answer to a query; both counts are of engine::RealTime.
  void Configure(double querySentTime, double queryReceivedTime, int serverTime);
  void PingServerForTime(const std::string& serverTimeURL);
  bool IsTimeAccurate() const { return serverSyncTime > 0; }

  int CurrentUnixTime() const;
  engine::DateTime UtcNow() const { return UnixTimeToDateTime(CurrentUnixTime()); }
  // Whether it was written down, as something that has been, while the services' clock ran ahead. It counts as never.
  bool LiesAhead(double unixTime) const { return unixTime > CurrentUnixTime() + 86400.; }
  // For what was paid for: it mustn't end earlier because this clock lies behind, which is known once it was noted.
  // That holds for the whole run of the program, unless the clock is set right meanwhile.
  void NoteBehind();
  bool IsBehind() const;
  int GetNextResetTime(int resetHour) const;  // the next time that it is this hour in UTC; now, if it just struck

  static engine::DateTime UnixTimeToDateTime(int seconds) { return engine::DateTime::FromUnix(seconds); }
  static int DateTimeToUnixTime(engine::DateTime dt) { return dt.ToUtc().ToUnix(); }
  static engine::DateTime SafeDateTimeParse(const std::string& text, engine::DateTime fallback);  // UTC
  static std::string CurrentUnixTimeToUniversalString(int seconds);  // "2026-12-31T14:00:05Z"

  virtual std::string TimeSpanToDaysHoursString(engine::TimeSpan span) const;            // "01d 02h"
  virtual std::string TimeSpanToHoursMinutesSecondsString(engine::TimeSpan span) const;  // "26h 05m 00s"
  virtual std::string TimeSpanToMinutesSecondsString(engine::TimeSpan span) const;       // "1565m 00s"
  virtual std::string TimeSpanToHoursMinutesString(engine::TimeSpan span) const;         // "26h 05m"

  engine::DateTime lastPauseDate;  // the game's: when it was last paused, by the device's clock

 private:
  void PingServerOnComplete(const WebResponse& response);
  double GetStart() const;  // the time when engine::RealTime was 0, by the clock that holds

  int serverSyncTime = 0;  // the server's time when engine::RealTime was 0
  double querySentTime = 0;
  WebSend m_webInterfaceCB;
};
