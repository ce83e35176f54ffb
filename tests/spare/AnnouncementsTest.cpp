/*
 * Checks when an announcement counts as shown and what its page lookup returns. The first test
 * puts one schedule with two time slots into the game data, lets an announcement refer to it by
 * name, and moves the clock through both slots and beyond them.
 */
#include <gmock/gmock.h>

#include "kit/RoundGame.h"
#include "spare/Announcements.h"

namespace {

engine::DateTime At(const char* text) { return engine::DateTime::Parse(text).value(); }

TEST(AnnouncementsTest, ShowOnceInEachIteration) {
  RoundGame game;
  RDEventSchedule days;
  days.reference = "days";
  days.timeSlots = {{At("2026-07-01T00:00:00Z"), At("2026-07-02T00:00:00Z")},
                    {At("2026-07-03T00:00:00Z"), At("2026-07-04T00:00:00Z")}};
  game.Data().Schedules_2_1->SetDocuments({days});
  RDAnnouncement record;
  record.reference = "news";
  record.schedule = "days";
  record.announcementPages = {{"first"}, {"second"}};
  game.Data().Announcements_2_4->SetDocuments({record});
  Announcements announcements(*game.game, game->m_dataStoreController);

  // Each date lies in a different slot, so the mark set on 1 July must not carry over: on 3 July
  // the announcement is active again.
  for (const char* day : {"2026-07-01T12:00:00Z", "2026-07-03T12:00:00Z"}) {
    game.SetTime(day);
    ASSERT_EQ(announcements.GetActiveEvents().size(), 1u) << day;
    auto& news = *announcements.Get("news");
    news.SetAsShown();
    EXPECT_TRUE(news.HasShown());
    EXPECT_TRUE(announcements.GetActiveEvents().empty());
  }
  EXPECT_THAT(game->events, testing::Contains("ui announcement_viewed {\"announcement_name\":\"news\"}"));
  // The last slot ended on 4 July, and outside the slots HasShown is false even after two
  // showings.
  game.SetTime("2026-07-05T00:00:00Z");
  EXPECT_FALSE(announcements.Get("news")->HasShown()) << "nothing runs";
}

TEST(AnnouncementsTest, HavePages) {
  RoundGame game;
  auto record = std::make_shared<RDAnnouncement>();
  record->announcementPages = {{"first"}, {"second"}};
  const Announcement news(*game.game, record);
  EXPECT_EQ(news.GetAnnouncementPage(1)->imagePath, "second");
  // Two pages make 0 and 1 the valid indexes, so these values lie just outside either end.
  for (int beyond : {-1, 2}) EXPECT_EQ(news.GetAnnouncementPage(beyond), nullptr);
}

}  // namespace
