#include <atomic>
#include <chrono>
#include <gtest/gtest.h>

#include "accounts/notices/DeviceNotices.h"

static std::atomic<int> s_shown;

TEST(DesktopNotices, ShowWhatIsDueAndNothingThatWasTakenBack) {
  using namespace std::chrono;
  s_shown = 0;
  DesktopNotices notices([](const std::string& title, const std::string& message) {
    EXPECT_EQ(title, "Lumora");
    s_shown += std::stoi(message);
  });
  const auto now = duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
  notices.Schedule(1, "1", "Lumora", now + 3'600'000);
  notices.Schedule(2, "10", "Lumora", now + 3'600'000);
  EXPECT_TRUE(notices.Cancel(2));
  EXPECT_FALSE(notices.Cancel(2));
  notices.Schedule(3, "100", "Lumora", now + 20);
  notices.Schedule(1, "1000", "Lumora", now);  // in place of the first
  while (s_shown < 1100) std::this_thread::sleep_for(milliseconds(1));
  EXPECT_EQ(s_shown, 1100);
}
