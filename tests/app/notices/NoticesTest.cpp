/*
 * Follows local notices from the data tables to the device. The fixture fills the tables with
 * schedules, notices and the events that join them, and puts in a device that writes down each
 * order as a line. Pausing the world plans the notices and resuming cancels them, so Pause returns
 * the lines of one such change. The game starts as not ready, so a test has to set isReady before
 * anything is planned.
 */
#include <gmock/gmock.h>

#include "accounts/notices/NotificationManager.h"
#include "bonuses/PlayerBonusController.h"
#include "kit/CapturedLog.h"
#include "kit/Named.h"
#include "kit/RealGame.h"
#include "kit/ScriptedDraws.h"
#include "refdata/records/CompetitionRecords.h"
#include "refdata/records/GoalRecords.h"
#include "refdata/records/LobbyRecords.h"
#include "refdata/records/ScheduleRecords.h"
#include "ui/texts/Localizations.h"

using testing::IsEmpty;

namespace {

class NoticesTest : public testing::Test {
 protected:
  // Writes down what is asked of it: "1 at +3600: text", "-1".
  struct Device : DeviceNotices {
    explicit Device(std::vector<std::string>& lines) : lines(lines) {}
    void Schedule(int id, const std::string& message, const std::string&, std::int64_t time) override {
      // The time comes in milliseconds since 1970 and is written as seconds from the server's
      // time, with a sign: two hours later reads "+7200".
      lines.push_back(fmt::format("{} at {:+}: {}", id, time / 1000 - RealGame::kServerTime, message));
    }
    bool Cancel(int id) override {
      lines.push_back(fmt::format("-{}", id));
      return true;
    }
    std::vector<std::string>& lines;
  };

  NoticesTest() {
    // Device and server agree at first, so the offsets come out exact; one test sets them apart.
    engine::HoldDeviceClock(engine::DateTime::FromUnix(RealGame::kServerTime));
    m_manager->SetDevice(std::make_unique<Device>(m_lines));
    auto soon = [](int seconds) { return engine::DateTime::FromUnix(RealGame::kServerTime + seconds); };
    RDEventSchedule party, over;
    party.reference = "party", over.reference = "over";
    // One event begins in three hours and ends at +20000; the other is over already and must bring
    // no notice.
    party.timeSlots = {{soon(10'800), soon(20'000)}};
    over.timeSlots = {{soon(-500), soon(-100)}};
    game.Data().Schedules_2_1->SetDocuments({party, over});
    // The first notice comes 60 minutes before its moment: 10800 - 3600 = 7200 for the start of
    // the party, and 20000 - 3600 = 16400 for its end.
    RDLocalNotification before{}, at{};
    before.reference = "before", before.localNotificationId = 5, before.message = "An hour left",
    before.timeOffset = -60;
    // This doesn't move a notice that comes ahead of its moment: the tests expect exactly +7200.
    before.randomizationMinutes = 30;
    at.reference = "at", at.localNotificationId = 6, at.message = R"(It\nbegins, L\u00e9a\r \ud83d\ude00\?)",
    at.randomizationMinutes = 10;
    RDLocalNotification daily;
    daily.reference = "daily_bonus_full", daily.localNotificationId = 1, daily.message = "Coins";
    game.Data().LocalNotifications_2_1->SetDocuments({before, at, daily});
    std::vector<RDLocalNotificationEvent> events;
    // Only the first two pairs can be planned. The others name a schedule that is over, a schedule
    // that doesn't exist and a notice that doesn't exist, and are to be passed over.
    for (auto [schedule, notice] :
         {std::pair("party", "before"), {"party", "at"}, {"over", "at"}, {"none", "at"}, {"party", "none"}}) {
      events.emplace_back();
      events.back().reference = fmt::format("{}-{}", schedule, notice);
      events.back().schedule = std::string(schedule);
      events.back().localNotifReference = std::string(notice);
    }
    game.Data().LocalNotificationEvents_2_1->SetDocuments(events);
    RDGoalEvent goals;
    // The goals speak at the end of the party and the teams at its start, so the same notice 5
    // shows by its time where it came from.
    goals.reference = "goals", goals.eventSchedule = "party", goals.endNotification = "before";
    game.Data().GoalEvents_2_1->SetDocuments({goals});
    RDTeamLeaderboardEvent teams;
    teams.reference = "teams", teams.eventSchedule = "party", teams.startNotification = "before";
    game.Data().TeamLeaderboardEvents_2_2->SetDocuments({teams});
    // Without gates nothing is locked, until a test adds one.
    game.Data().LevelGates_2_4->SetDocuments(std::vector<RDLevelGate>());
    // Comes after all the tables are filled, so that the game takes in the whole set at once.
    game->OnDataUpdated();
    game->isReady = false;
  }
  ~NoticesTest() override { engine::HoldDeviceClock({}); }
  std::vector<std::string> Pause(bool paused) {
    // Drops the lines of earlier changes, so that the result belongs to this one.
    m_lines.clear();
    game.world.Pause(paused);
    return m_lines;
  }

  CapturedLog m_log;
  RealGame game;
  std::vector<std::string> m_lines;
  NotificationManager* m_manager = game->GetObject().GetInChildren<NotificationManager>();
};

}  // namespace

TEST_F(NoticesTest, ArePlannedWhileThePlayerIsAway) {
  EXPECT_THAT(Pause(true), IsEmpty()) << "nothing is loaded";
  Pause(false);
  game->isReady = true;
  game->m_notificationsController->MuteNotifications(true);
  EXPECT_THAT(Pause(true), IsEmpty());
  EXPECT_THAT(Pause(false), IsEmpty());
  game->m_notificationsController->MuteNotifications(false);
  const auto planned = Pause(true);
  // Once only: the team event would add the same line, but the player isn't connected yet.
  EXPECT_THAT(planned, testing::Contains("5 at +7200: An hour left").Times(1));
  EXPECT_THAT(planned, testing::Contains("5 at +16400: An hour left")) << "of the goals";
  EXPECT_THAT(planned,
              testing::Contains(testing::MatchesRegex("6 at \\+1[01][0-9]+: It\nbegins, Léa\r 😀\\?")).Times(1));
  // Coming back cancels by number, and that includes the daily bonus, which no event in the tables
  // names.
  EXPECT_THAT(Pause(false), testing::IsSupersetOf({"-1", "-5", "-6"}));
  game->isConnected = true;
  EXPECT_THAT(Pause(true), testing::Contains("5 at +7200: An hour left").Times(2)) << "now he is in a team, too";
  Pause(false);

  RDLevelGate gate;
  // The gate names the kind of event by its record type, so it closes all goal events below level
  // 5, while the notices of other events stay.
  gate.reference = "RDGoalEvent", gate.unlockLevel = 5;
  game.Data().LevelGates_2_4->SetDocuments({gate});
  EXPECT_THAT(Pause(true), testing::Not(testing::Contains("5 at +16400: An hour left")))
      << "the goals aren't open to him yet";
}

TEST_F(NoticesTest, ComeInTimeWhenTheDevicesClockIsWrong) {
  constexpr int kAhead = 86'400;
  game->isReady = true;
  engine::HoldDeviceClock(engine::DateTime::FromUnix(RealGame::kServerTime + kAhead));
  // The device rings by its own clock, so its error of one day is added: 7200 + 86400 = 93600.
  // Without that the notice would come a day early.
  EXPECT_THAT(Pause(true), testing::Contains(fmt::format("5 at {:+}: An hour left", 7200 + kAhead)));
}

TEST_F(NoticesTest, SpeakThePlayersLanguage) {
  game->isReady = true;
  // This notice replaces the whole table and has no offset, so it comes at the start itself, at
  // +10800 instead of +7200.
  game.Data().LocalNotifications_2_1->SetDocuments({Named<RDLocalNotification>("before", [](auto& notice) {
    notice.localNotificationId = 5;
    notice.message = "Free coins are waiting for you.";
  })});
  game->m_localization->SetCurrentLanguage(Localizations::LanguageKey::German);
  m_lines.clear();
  // Quitting plans the notices just as a pause does.
  game.world.Quit();
  EXPECT_THAT(m_lines, testing::Contains("5 at +10800: Gratismünzen warten auf dich."));
}
