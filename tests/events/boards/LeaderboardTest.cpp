/*
 * Checks how leaderboards are named, how long they stay, how replies of the service are read and
 * how results reach their listeners. The first tests use a clock fixed at kNow, so names and times
 * that depend on a schedule come out as exact numbers. The last one catches the requests in a
 * vector and answers them by hand, which lets it go through being offline, repeated answers and
 * broken entries without a server.
 */
#include <gmock/gmock.h>

#include "core/web/VexoTimeController.h"
#include "core/web/WebRequest.h"
#include "events/boards/LeaderboardController.h"
#include "kit/CapturedLog.h"
#include "kit/TempHome.h"

namespace {

constexpr int kNow = 1'780'000'000, kHour = 3600;

struct LeaderboardTest : testing::Test {
  LeaderboardTest() { time.Configure(0, 0, kNow); }
  // A schedule with a single slot, given in Unix seconds. It holds a pointer to the fixture's
  // clock.
  EventSchedule Period(int start, int end) {
    return EventSchedule({{engine::DateTime::FromUnix(start), engine::DateTime::FromUnix(end)}}, &time);
  }
  VexoTimeController time{{}};
};

}  // namespace

TEST_F(LeaderboardTest, IsNamedAfterItsOwnerAndPeriod) {
  auto day = Period(kNow - 5, kNow + 24 * kHour - 5);
  const LeaderboardDefinition board("castle", "daily", "stage_user", &day);
  EXPECT_TRUE(board.IsValid());
  // The last part is the start of the period: 1'780'000'000 less the five seconds it has been
  // running.
  EXPECT_EQ(board.Name(), "castle|daily|1779999995");
  EXPECT_EQ(board.GetScoreboard().endTime, kNow + 24 * kHour - 5);

  // Each lacks one of the four parts, and any one missing makes the board invalid and its name
  // empty.
  const LeaderboardDefinition invalid[] = {{"castle", "", "stage_user", &day},
                                           {"", "daily", "stage_user", &day},
                                           {"castle", "daily", "", &day},
                                           {"castle", "daily", "stage_user", nullptr}};
  for (auto& definition : invalid) {
    EXPECT_FALSE(definition.IsValid());
    EXPECT_EQ(definition.Name(), "");
  }

  // Without slots the start becomes the largest 32-bit number, which shows in the name, and the
  // end the smallest. The board is valid all the same.
  EventSchedule never(std::vector<TimeSlot>(), &time);
  const LeaderboardDefinition endless("castle", "daily", "stage_user", &never);
  EXPECT_TRUE(endless.IsValid());
  EXPECT_EQ(endless.Name(), "castle|daily|2147483647");
  EXPECT_EQ(endless.GetScoreboard().endTime, INT32_MIN);
  EXPECT_EQ(endless.GetScoreboard().expiresAt, INT32_MAX);
}

TEST_F(LeaderboardTest, ReadsItsOwnerFromTheName) {
  // Three parts are needed and further ones don't matter. Parts may be empty when read from a
  // name, so "||" is valid, although the same empty parts given one by one are not.
  struct {
    const char *name, *parent, *key;
    bool isValid;
  } cases[] = {{"castle|daily|1780000000", "castle", "daily", true},
               {"a|b|c|d", "a", "b", true},
               {"castle|daily", "", "", false},
               {"castle", "", "", false},
               {"", "", "", false},
               {"||", "", "", true}};
  for (auto& [name, parent, key, isValid] : cases) {
    const LeaderboardDefinition board(name, "stage_user");
    EXPECT_EQ(board.ParentReference(), parent) << name;
    EXPECT_EQ(board.Key(), key) << name;
    EXPECT_EQ(board.IsValid(), isValid) << name;
  }
}

TEST_F(LeaderboardTest, StaysLongerAfterALongPeriod) {
  // About 8.2 days after a period of a day, 12.6 after a week and exactly one after an hour, so
  // the time grows far more slowly than the period.
  struct {
    int hours, staying;  // seconds
  } cases[] = {{24, 707'495}, {168, 1'087'789}, {1, 86'400}};
  for (auto& [hours, staying] : cases) {
    auto period = Period(kNow - 5, kNow - 5 + hours * kHour);
    const LeaderboardDefinition board("castle", "daily", "global", &period);
    EXPECT_EQ(board.GetScoreboard().expiresAt.value() - board.GetScoreboard().endTime, staying) << hours;
  }
  // This period ends 60 seconds before the largest 32-bit number. Even the shortest stay above
  // would run over, so the expiry stops at that number.
  auto century = Period(kNow - 5, INT32_MAX - 60);
  EXPECT_EQ(LeaderboardDefinition("castle", "daily", "global", &century).GetScoreboard().expiresAt, INT32_MAX);
}

TEST(Leaderboard, ShowsWhatTheServiceSays) {
  // What was asked for, used where the reply says nothing about the board itself.
  const ScoreboardDefinition asked("castle|daily|5", 5, 95, 100, "collection_club");
  const auto read = [&](const char* reply) { return Leaderboard(engine::FromJson<ScoreboardScoreData>(reply), asked); };
  // Here the reply names another board with another end, and its values win over those asked for.
  // The player's own entry is also among the top ones.
  const auto board = read(R"({"leaderboard":{"name":"x","endTime":7,"source":"leaderboard_event_team"},
                              "topEntities":[{"entityId":"a","rank":1},{"entityId":"me","rank":2}],
                              "selfEntity":{"entityId":"me","rank":2}})");
  EXPECT_EQ(board.LeaderboardName, "x");
  EXPECT_EQ(board.Type, LeaderboardType::Team);
  EXPECT_EQ(board.EndTime.ToUnix(), 7);
  EXPECT_TRUE(board.IsSelfTopRanked);
  EXPECT_EQ(board.Top.size(), 2u);

  // With null for the board, name, type and end come from the question, and neither the own entry
  // nor the top list is filled.
  const auto unknown = read(R"({"leaderboard":null,"topEntities":[{"entityId":"a"}]})");
  EXPECT_EQ(unknown.LeaderboardName, "castle|daily|5");
  EXPECT_EQ(unknown.Type, LeaderboardType::Club);
  EXPECT_EQ(unknown.EndTime.ToUnix(), 95);
  EXPECT_FALSE(unknown.Self);
  EXPECT_TRUE(unknown.Top.empty());
  EXPECT_EQ(read("{}").LeaderboardName, "no_name") << "what is left out is no null";
}

TEST(UserScoreboardData, TravelsAsText) {
  const auto read = [](const char* text) {
    const auto data = UserScoreboardData::Deserialize(text);
    return data.m_facebookID + "/" + data.m_dauberName;
  };
  CapturedLog log;
  EXPECT_EQ(read("12345,dauber_gold"), "12345/dauber_gold");
  // Parts after the second are ignored, and a missing second part stays empty. Neither is logged,
  // while an empty text is.
  EXPECT_EQ(read("12345,dauber_gold,more"), "12345/dauber_gold");
  EXPECT_EQ(read("12345"), "12345/");
  EXPECT_THAT(log.Take(), testing::IsEmpty());
  EXPECT_EQ(read(""), "/");
  EXPECT_THAT(log.Take(), testing::ElementsAre("error: Invalid user scoreboard data."));
}

TEST(LeaderboardController, HandsResultsToThosePayingPrizes) {
  // Requests end up here instead of going out. The test plays the service by calling OnComplete on
  // them.
  std::vector<std::shared_ptr<WebRequest>> sent;
  ScoreboardController scoreboards([&](auto request) { sent.push_back(request); }, "", [](auto&) {},
                                   [] { return ScoreboardSaveData(); }, [] { return 0; });
  scoreboards.LoadSaveData();
  // The controller asks for this through a reference, so changing it later takes the same
  // controller online.
  bool isConnected = false;
  TempHome home;
  Inventory::InventoryController inventory("coins", "tokens", [] { return "me"; }, {}, {}, {}, {});
  inventory.Initialize();
  inventory.LoadContent();
  LeaderboardController leaderboards(&scoreboards, inventory, [&] { return isConnected; });
  std::string told;
  // Two listeners that both throw: the second must still be called, and the controller must carry
  // on.
  for (int i = 0; i < 2; ++i) {
    leaderboards.RegisterListener([&](auto& board, int rank, auto& data) {
      told += fmt::format("{} {} {}; ", board.ParentReference(), rank, data);
      throw std::runtime_error("trouble of one listener");
    });
  }
  leaderboards.CheckForLeaderboardResults("me");
  // Offline, the check sends nothing. The two queries below answer at once with empty results, so
  // their callers don't wait for ever.
  EXPECT_TRUE(sent.empty());
  leaderboards.QueryEntriesForLeaderboards({}, {"me"},
                                           [&](auto& results) { told = results.empty() ? "none; " : "some; "; });
  EXPECT_EQ(told, "none; ");
  const auto count = [&](bool, auto& totals) { told = fmt::format("{} boards; ", totals.size()); };
  leaderboards.QueryTotalEntitiesForLeaderboards({LeaderboardDefinition("castle|daily|5", "stage_user")}, count);
  EXPECT_EQ(told, "0 boards; ");

  isConnected = true;
  leaderboards.QueryTotalEntitiesForLeaderboards({LeaderboardDefinition("castle|daily|5", "stage_user")}, count);
  ASSERT_EQ(sent.size(), 1u);
  const std::string size = R"({"leaderboards":[{"name":"castle|daily|5","numberOfEntities":7}]})";
  // Takes the request out first, so sent is empty again for the checks that follow.
  std::exchange(sent, {})[0]->OnComplete(WebResponse(true, size, size), WebRequest("", {}));
  EXPECT_EQ(told, "1 boards; ");
  // Without this no results are requested, since the service would tell them once and nobody could
  // pay.
  leaderboards.KnowsPrizes = false;
  leaderboards.CheckForLeaderboardResults("me");
  EXPECT_TRUE(sent.empty()) << "nobody would pay";
  leaderboards.KnowsPrizes = true;
  leaderboards.CheckForLeaderboardResults("me");
  ASSERT_EQ(sent.size(), 1u);
  CapturedLog log;
  const std::string castle =
      R"({"leaderboard":{"name":"castle|daily|5","source":"stage_user"},"selfEntity":{"rank":3,"data":"1,crown"}})";
  // The name "bad" can't be split into its parts. That entry is passed over and those after it
  // still count.
  const std::string reply = R"({"leaderboards":[{"leaderboard":{"name":"bad"},"selfEntity":{"rank":1}},)" + castle +
                            "," + castle + "]}";  // said twice, it is paid once
  told = "";
  sent[0]->OnComplete(WebResponse(true, reply, reply), *sent[0]);
  // Two entries because there are two listeners. The board itself is handed out once, though the
  // reply holds it twice.
  EXPECT_EQ(told, "castle 3 1,crown; castle 3 1,crown; ");
  leaderboards.CheckForLeaderboardResults("me");
  // The same answer to a second request: what has been paid is remembered across requests.
  sent[1]->OnComplete(WebResponse(true, reply, reply), *sent[1]);
  EXPECT_EQ(told, "castle 3 1,crown; castle 3 1,crown; ") << "the service's clock was wrong for a while";

  std::string year;
  // The days 10 to 399 make 390 boards, none of them the board paid above. Doubled braces give
  // single ones in the text, and the comma is left out before the first entry.
  for (int day = 10; day < 400; ++day)
    year += fmt::format(R"({}{{"leaderboard":{{"name":"castle|daily|{}","endTime":{},"source":"stage_user"}}}})",
                        year.empty() ? "" : ",", day, day);
  year = R"({"leaderboards":[)" + year + "]}";
  // The first answer pays all 390 boards, the second none, so the memory of paid boards must hold
  // at least that many, however far apart they ended.
  for (const int paid : {390, 0}) {  // also when it was wrong by years
    told = "";
    leaderboards.CheckForLeaderboardResults("me");
    sent.back()->OnComplete(WebResponse(true, year, year), *sent.back());
    // Each listener adds one semicolon for a board, so the first round counts 780.
    EXPECT_EQ(std::ranges::count(told, ';'), 2 * paid);
  }
}
