#include <ctime>
#include <gmock/gmock.h>
#include <sys/syscall.h>
#include <unistd.h>

#include "engine/platform/Application.h"
#include "engine/platform/Device.h"
#include "kit/CapturedLog.h"
#include "kit/TempHome.h"

using namespace engine;
using testing::ElementsAre;

// The system's clocks, on a computer that can be sent to sleep: only one of them runs on.
static time_t g_slept = 0;
// The sanitizers ask for the time before they are ready themselves.
extern "C" __attribute__((no_sanitize_address)) int clock_gettime(clockid_t clock, timespec* time) noexcept {
  const long result = syscall(SYS_clock_gettime, clock, time);
  if (clock == CLOCK_BOOTTIME) time->tv_sec += g_slept;
  return int(result);
}

TEST(Application, CountsTheHoursThatTheComputerSleeps) {
  const double before = RealTime();
  g_slept = 8 * 3600;
  EXPECT_NEAR(RealTime() - before, 8 * 3600, 60);
}

TEST(Application, RunsWhatMustWaitForTheEndOfTheFrameInOrderAndOnce) {
  std::vector<int> ran;
  CapturedLog log;
  AfterFrame([&] {
    ran.push_back(1);
    AfterFrame([&] { ran.push_back(3); });
    throw std::runtime_error("must not stop the next one");
  });
  AfterFrame([&] { ran.push_back(2); });
  EXPECT_THAT(ran, ElementsAre());
  RunCallsAfterFrame();
  EXPECT_THAT(ran, ElementsAre(1, 2));
  RunCallsAfterFrame();
  RunCallsAfterFrame();
  EXPECT_THAT(ran, ElementsAre(1, 2, 3));
}

TEST(Application, OpensNoLinkThatABrowserWouldNotShow) {
  std::vector<std::string> opened;
  SetLinkOpener([&](const std::string& url) { opened.push_back(url); });
  CapturedLog log;
  EXPECT_TRUE(OpenLink("https://example.com/terms"));
  for (std::string url : {"file:///etc/passwd", "--help", "javascript:alert(1)", ""})
    EXPECT_FALSE(OpenLink(url)) << url;
  EXPECT_THAT(opened, ElementsAre("https://example.com/terms"));
  SetLinkOpener(nullptr);
}

TEST(Device, TellsTheUsersLanguageAndZone) {
  TempHome home;
  setenv("LC_ALL", "pt_BR.UTF-8", 1);
  setenv("TZ", "EST5EDT", 1);
  const DeviceFacts& facts = GetDeviceFacts();
  EXPECT_EQ(facts.language + "-" + facts.country, "pt-BR");
  EXPECT_EQ(facts.utcOffset, -5 * 3600);  // in summer too
  EXPECT_EQ(facts.timeZone, "EST5EDT");
  EXPECT_EQ(facts.id.size(), 36u);
  EXPECT_FALSE(facts.systemName.empty());
  unsetenv("LC_ALL");
  unsetenv("TZ");
}
