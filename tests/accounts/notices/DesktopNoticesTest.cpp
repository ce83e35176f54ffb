/*
 * Runs the desktop notices with threads in place of a second program: a launch calls ShowWhenDue
 * on the list file, and what it shows is collected in s_shown. The tests read that vector after
 * WaitForPrograms has joined the threads, so a notice an hour away has to be replaced, cancelled
 * or dropped first, or the join would last that hour.
 */
#include <chrono>
#include <gmock/gmock.h>
#include <thread>

#include "accounts/notices/DeviceNotices.h"
#include "kit/TempHome.h"

namespace {

std::int64_t Now() {
  using namespace std::chrono;
  return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

// The program beside the game, as a thread.
class DesktopNoticesTest : public testing::Test {
 protected:
  // Static members outlive a single test, so each test begins by emptying them.
  DesktopNoticesTest() { s_started.clear(), s_shown.clear(); }
  ~DesktopNoticesTest() override { WaitForPrograms(); }
  static void Start(const std::filesystem::path& list) {
    s_started.emplace_back([list] {
      ShowWhenDue(list, [](const Notice& notice) {
        s_shown.push_back(notice.title + ": " + notice.message);
        return notice.message != "nobody";
      });
    });
  }
  static void WaitForPrograms() {
    for (auto& program : s_started)
      if (program.joinable()) program.join();
  }
  TempHome m_home;
  static inline std::vector<std::jthread> s_started;
  static inline std::vector<std::string> s_shown;
};

}  // namespace

TEST_F(DesktopNoticesTest, ShowWhatIsDueAndNothingThatWasTakenBack) {
  DesktopNotices notices(&Start);
  const auto now = Now();
  notices.Schedule(1, "too early", "Lumora", now + 3'600'000);
  notices.Schedule(2, "taken back", "Lumora", now + 3'600'000);
  EXPECT_TRUE(notices.Cancel(2));
  EXPECT_FALSE(notices.Cancel(2));
  notices.Schedule(3, "100 %\nsure", "Lumora", now + 60);
  // Notice 1 is now due after 30 ms, ahead of notice 3 at 60 ms.
  notices.Schedule(1, "", "Lumora", now + 30);  // in place of the first
  WaitForPrograms();
  EXPECT_THAT(s_shown, testing::ElementsAre("Lumora: ", "Lumora: 100 %\nsure"));
  // Four calls to Schedule led to one launch: the running program notices changes to the list.
  EXPECT_EQ(s_started.size(), 1u);

  notices.Schedule(2, "again", "Lumora", Now());
  WaitForPrograms();
  EXPECT_THAT(s_shown, testing::ElementsAre(testing::_, testing::_, "Lumora: again"));
}

TEST_F(DesktopNoticesTest, OutliveTheGameUntilItStartsAgain) {
  const auto later = Now() + 3'600'000;
  std::optional<DesktopNotices> notices(&Start);
  notices->Schedule(1, "later", "Lumora", later);
  notices.reset();
  // A new instance on the same list drops the old notice, which lets the waiting thread end.
  notices.emplace(&Start);
  WaitForPrograms();
  EXPECT_THAT(s_shown, testing::IsEmpty());
  EXPECT_FALSE(notices->Cancel(1));
}

TEST_F(DesktopNoticesTest, EndWhenThereIsNobodyToTell) {
  DesktopNotices notices(&Start);
  notices.Schedule(1, "later", "Lumora", Now() + 3'600'000);
  // The false returned for this message ends the program, although notice 1 is still an hour away.
  notices.Schedule(2, "nobody", "Lumora", Now());
  WaitForPrograms();
  EXPECT_EQ(s_shown.size(), 1u);
}
