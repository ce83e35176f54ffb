#include "events/live/LobbyBanners.h"
#include "kit/TempHome.h"

namespace {

TEST(LobbyBannersTest, CountsHowOftenTwentyEventsWereSeen) {
  TempHome home;
  LobbyBanner::IncrementShowCount("event5");  // not known yet
  for (int event = 0; event < 20; ++event)
    EXPECT_EQ(LobbyBanner::GetShowCount("event" + std::to_string(event), event == 7 || event == 9 ? 50 : 100), 0);
  for (const char* event : {"event5", "event5", "event7"}) LobbyBanner::IncrementShowCount(event);
  EXPECT_EQ(LobbyBanner::GetShowCount("event5", 0), 2);

  // Of those that end first the lowest gives way; asked again, it takes the next.
  EXPECT_EQ(LobbyBanner::GetShowCount("new", 200), 0);
  LobbyBanner::IncrementShowCount("new");
  EXPECT_EQ(LobbyBanner::GetShowCount("event7", 100), 0);
  EXPECT_EQ(LobbyBanner::GetShowCount("new", 200), 1);
  LobbyBanner::ResetShowCount("event5");
  EXPECT_EQ(LobbyBanner::GetShowCount("event5", 0), 0);
}

}  // namespace
