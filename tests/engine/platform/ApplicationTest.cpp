/*
 * Checks what the engine learns from the system and asks of it: time, networks, links and locale,
 * and also the calls put off to the end of a frame. The clock and the list of networks are
 * replaced by functions named like those of the C library, which the tests steer through g_slept
 * and g_cable. Both variables keep their values from one test to the next, so tests compare times
 * by their difference.
 */
#include <ctime>
#include <gmock/gmock.h>
#include <ifaddrs.h>
#include <net/if.h>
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
  // Asks the kernel directly, as calling clock_gettime here would only call this function again.
  const long result = syscall(SYS_clock_gettime, clock, time);
  if (clock == CLOCK_BOOTTIME) time->tv_sec += g_slept;
  return int(result);
}

TEST(Application, CountsTheHoursThatTheComputerSleeps) {
  const double before = RealTime();
  g_slept = 8 * 3600;
  EXPECT_NEAR(RealTime() - before, 8 * 3600, 60);
}

// The system's networks: the one that every machine has with itself, and a cable.
static unsigned g_cable = 0;
extern "C" int getifaddrs(ifaddrs** networks) noexcept {
  // Static, because the caller follows these pointers after the return. Nothing is allocated, so
  // freeifaddrs has nothing to do.
  static sockaddr address{AF_INET, {}};
  static ifaddrs itself{}, cable{};
  itself.ifa_next = &cable;
  itself.ifa_addr = cable.ifa_addr = &address;
  itself.ifa_flags = IFF_UP | IFF_RUNNING | IFF_LOOPBACK;
  cable.ifa_flags = g_cable;
  *networks = &itself;
  return 0;
}
extern "C" void freeifaddrs(ifaddrs*) noexcept {}

TEST(Application, NeedsANetworkToReachOtherMachines) {
  auto isReachable = [](unsigned cable, const std::string& address) {
    g_cable = cable;
    g_slept += 2;  // the networks are looked at only now and then
    return IsNetworkReachable(address);
  };
  EXPECT_TRUE(isReachable(IFF_UP | IFF_RUNNING, "https://example.com/status"));
  // Being up is not enough without IFF_RUNNING, while the machine's own address below needs no
  // cable.
  EXPECT_FALSE(isReachable(IFF_UP, "https://example.com/status")) << "nothing is plugged in";
  EXPECT_TRUE(isReachable(IFF_UP, "http://127.0.0.1:8723/status"));
}

TEST(Application, RunsWhatMustWaitForTheEndOfTheFrameInOrderAndOnce) {
  std::vector<int> ran;
  CapturedLog log;
  AfterFrame([&] {
    ran.push_back(1);
    // Asked for during a run, this waits for the next one, so 3 is missing after the first. The
    // last run shows that it isn't repeated.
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
  // The opener refers to a local vector, so it has to go before the test ends.
  SetLinkOpener(nullptr);
}

TEST(Device, TellsTheUsersLanguageAndZone) {
  TempHome home;
  setenv("LC_ALL", "pt_BR.UTF-8", 1);
  // The 5 counts hours west of Greenwich, hence the negative offset below.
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
