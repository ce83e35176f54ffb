#include <gmock/gmock.h>

#include "core/web/VexoTimeController.h"
#include "core/web/WebRequest.h"
#include "engine/platform/Application.h"
#include "kit/CapturedLog.h"

using engine::DateTime;
using engine::TimeSpan;
using testing::ElementsAre;
using testing::StartsWith;

namespace {

class VexoTimeControllerTest : public testing::Test {
 protected:
  ~VexoTimeControllerTest() override {
    engine::HoldRealTime({});
    engine::HoldDeviceClock({});
  }
  std::shared_ptr<WebRequest> m_sent;
  VexoTimeController m_time{[this](std::shared_ptr<WebRequest> request) { m_sent = std::move(request); }};
};

}  // namespace

TEST_F(VexoTimeControllerTest, FollowsTheServerAndNotTheDevice) {
  engine::HoldDeviceClock(DateTime::FromUnix(500) + TimeSpan::Seconds(0.5));
  EXPECT_FALSE(m_time.IsTimeAccurate());
  EXPECT_EQ(m_time.CurrentUnixTime(), 500);

  engine::HoldRealTime(10.4);
  m_time.Configure(10.0, 10.4, 2000);
  EXPECT_TRUE(m_time.IsTimeAccurate());
  for (auto [running, now] : std::initializer_list<std::pair<double, int>>{{0, 1989}, {12.5, 2001}, {13.5, 2003}}) {
    engine::HoldRealTime(running);
    engine::HoldDeviceClock(DateTime::FromUnix(int(running) * 1000));
    EXPECT_EQ(m_time.CurrentUnixTime(), now) << running;
  }
}

TEST_F(VexoTimeControllerTest, TakesTheTimeFromAReplyThatHasOne) {
  CapturedLog log;
  engine::HoldRealTime(4);
  m_time.PingServerForTime("http://h/time");
  EXPECT_EQ(m_sent->sendType, VexoRequestType::GET);
  engine::HoldRealTime(6);
  m_sent->OnComplete(WebResponse(false, R"({"message":"closed"})", ""), *m_sent);
  m_sent->OnComplete(WebResponse(true, "rubbish", ""), *m_sent);
  EXPECT_FALSE(m_time.IsTimeAccurate());
  EXPECT_THAT(log.Take(), ElementsAre("warning: Server Ping Failed! message: closed", StartsWith("Invalid JSON:")));
  m_sent->OnComplete(WebResponse(true, R"({"time":1000})", ""), *m_sent);
  EXPECT_EQ(m_time.CurrentUnixTime(), 1001);
}

TEST_F(VexoTimeControllerTest, FindsTheNextDailyReset) {
  int midnight = 86400 * 100;
  for (auto [hour, now, reset] : std::vector<std::array<int, 3>>{{0, midnight, midnight},
                                                                 {0, midnight + 1, midnight + 86400},
                                                                 {5, midnight + 1, midnight + 5 * 3600},
                                                                 {5, midnight + 6 * 3600, midnight + 29 * 3600}}) {
    engine::HoldDeviceClock(DateTime::FromUnix(now));
    EXPECT_EQ(m_time.GetNextResetTime(hour), reset) << hour << " " << now;
  }
}

TEST_F(VexoTimeControllerTest, ConvertsDatesWithinTheirLimits) {
  using Kind = DateTime::Kind;
  EXPECT_EQ(VexoTimeController::DateTimeToUnixTime(DateTime({1969, 12, 31, 23, 59, 59, 5'000'000}, Kind::Utc)), 0);
  EXPECT_EQ(VexoTimeController::DateTimeToUnixTime(DateTime::Max()), INT32_MAX);
  EXPECT_EQ(VexoTimeController::DateTimeToUnixTime(DateTime::Min()), INT32_MIN);
  EXPECT_EQ(VexoTimeController::CurrentUnixTimeToUniversalString(1551769449), "2019-03-05T07:04:09Z");

  CapturedLog log;
  auto fallback = DateTime::FromUnix(7);
  for (std::string text : {"2019-03-05 07:04:09", "2019-03-05T09:04:09+02:00", "03/05/2019 07:04:09"})
    EXPECT_EQ(VexoTimeController::SafeDateTimeParse(text, fallback), DateTime::FromUnix(1551769449)) << text;
  EXPECT_THAT(log.Take(), ElementsAre());
  EXPECT_EQ(VexoTimeController::SafeDateTimeParse("soon", fallback), fallback);
  EXPECT_THAT(log.Take(), ElementsAre(StartsWith("warning: Error parsing string to DateTime: ")));
}

TEST_F(VexoTimeControllerTest, WritesLengthsOfTime) {
  auto span = TimeSpan::Seconds(26 * 3600 + 5 * 60 + 0.9);
  EXPECT_EQ(m_time.TimeSpanToDaysHoursString(span), "01d 02h");
  EXPECT_EQ(m_time.TimeSpanToHoursMinutesSecondsString(span), "26h 05m 00s");
  EXPECT_EQ(m_time.TimeSpanToMinutesSecondsString(span), "1565m 00s");
  EXPECT_EQ(m_time.TimeSpanToHoursMinutesString(span), "26h 05m");
  EXPECT_EQ(m_time.TimeSpanToMinutesSecondsString(TimeSpan::Seconds(-90)), "-01m -30s");
}
