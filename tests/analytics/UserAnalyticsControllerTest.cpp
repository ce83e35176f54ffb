/*
 * Tests the figures and profiles of users at two depths. The first fixture hands the controller
 * lambdas for user id, clock and web sender: a query leaves its request in m_request, Answer()
 * completes it, and the callback leaves its word in m_answer. The second one posts events to the
 * local server, steps until they are accepted, and then looks at the rows kept or at the figures
 * the server derives from them.
 */
#include <gmock/gmock.h>

#include "analytics/UserAnalyticsController.h"
#include "core/web/VexoWebController.h"
#include "core/web/WebRequest.h"
#include "kit/CapturedLog.h"
#include "kit/ServicesTest.h"
#include "kit/TestGame.h"
#include "services/Players.h"

using testing::ElementsAre;
using Analytics = UserAnalyticsController;

class UserAnalyticsTest : public testing::Test {
 protected:
  // Empties m_request before completing it, so that a request begun by the callback would be kept
  // and a later EXPECT_FALSE(m_request) really means that nothing new was asked.
  void Answer(const std::string& text, bool success = true) {
    auto request = std::exchange(m_request, nullptr);
    ASSERT_TRUE(request);
    request->OnComplete(WebResponse(success, text, text), *request);
  }
  // Returns what the callback said during the call itself. An empty string means that the answer
  // still waits for a request, provided no older answer was left in m_answer; a later one stays
  // there for the test to read.
  std::string QueryData(bool refresh = false) {
    m_analytics.QueryUserData(
        m_user, [this](bool success) { m_answer = success ? "yes" : "no"; }, refresh);
    return std::exchange(m_answer, "");
  }
  // Answers the ids of all known profiles.
  std::string QueryProfiles(const std::vector<std::string>& ids) {
    m_analytics.QueryUserProfile(ids, [this](bool success, const Analytics::UserProfiles& profiles) {
      m_answer = success ? "yes" : "no";
      // A profile without fb_id shows as "-", so "b:-" tells a known but empty profile from one
      // that is missing.
      for (auto& [id, profile] : profiles) m_answer += " " + id + ":" + profile.userData.GetValue("fb_id", "-");
    });
    return std::exchange(m_answer, "");
  }

  std::string m_user = "me", m_answer;
  int m_time = 1000;
  std::shared_ptr<WebRequest> m_request;
  // The lambdas read m_user and m_time whenever they are called, so a test changes the user or the
  // time by plain assignment. The field list names fb_id twice on purpose: the request must carry
  // it once.
  Analytics m_analytics{"http://h", [this] { return m_user; }, [this] { return m_time; },
                        [this](auto request) { m_request = request; },
                        [] {
                          return std::vector<std::string>{"fb_id", "name", "fb_id"};
                        }};
};

TEST_F(UserAnalyticsTest, AnswersFiguresByTheirKind) {
  int whole = 0;
  float real = 0;
  std::int64_t large = 0;
  // Before the first answer a getter returns false and still overwrites its output with -1.
  EXPECT_FALSE(m_analytics.GetInt(Analytics::RFM, whole));
  EXPECT_EQ(whole, -1);
  EXPECT_EQ(QueryData(), "");
  EXPECT_EQ(m_request->endpointUrl, "http://h/api/user/me/common/spending");
  EXPECT_EQ(m_request->sendType, VexoRequestType::GET);
  EXPECT_EQ(m_request->m_parameters["userId"], "me");
  // Chosen by kind: a whole number, a fraction, a float figure written without a fraction, and
  // 5000000000, which doesn't fit in 32 bits.
  Answer(R"({"rfm":3,"total_spend_7d":1.5,"balance_score_adjustment":5,"last_login":5000000000})");
  EXPECT_EQ(m_answer, "yes");

  EXPECT_TRUE(m_analytics.GetInt(Analytics::RFM, whole));
  EXPECT_EQ(whole, 3);
  // A figure of another kind is refused, not rounded: 1.5 doesn't become 1.
  EXPECT_FALSE(m_analytics.GetInt(Analytics::TotalSpend7Day, whole));
  EXPECT_EQ(whole, -1);
  EXPECT_TRUE(m_analytics.GetFloat(Analytics::TotalSpend7Day, real));
  EXPECT_EQ(real, 1.5f);
  EXPECT_TRUE(m_analytics.GetFloat(Analytics::BalanceScoreAdjustment, real));
  EXPECT_EQ(real, 5);
  EXPECT_TRUE(m_analytics.GetLong(Analytics::LastLogin, large));
  EXPECT_EQ(large, 5'000'000'000);
  // The answer held no install date. The kind is right, so the getter succeeds, and -1 says that
  // the value is unknown.
  EXPECT_TRUE(m_analytics.GetLong(Analytics::InstallDate, large));
  EXPECT_EQ(large, -1);
}

TEST_F(UserAnalyticsTest, AsksOnceUnlessToldToRefresh) {
  QueryData();
  Answer("{}", false);
  EXPECT_EQ(m_answer, "no");
  EXPECT_EQ(QueryData(), "yes") << "from then on the figures count as known";
  EXPECT_FALSE(m_request);
  QueryData(true);
  // Text that isn't JSON still counts as an answer when the request succeeded; the figure just
  // stays at -1.
  Answer("<html>");
  EXPECT_EQ(m_answer, "yes");
  EXPECT_EQ(m_analytics.Data().rfm, -1);
}

TEST_F(UserAnalyticsTest, LetsNoIdLeadToAnotherAddress) {
  // Letters, digits and "-_.~" pass unchanged, the rest is escaped: "/" becomes %2F, so an id
  // remains one segment of the path.
  for (auto& [id, segment] : std::vector<std::pair<std::string, std::string>>{
           {"a/../b?c#d e", "a%2F..%2Fb%3Fc%23d%20e"}, {"A-1_.~", "A-1_.~"}}) {
    m_user = id;
    QueryData(true);
    EXPECT_EQ(m_request->endpointUrl, "http://h/api/user/" + segment + "/common/spending");
  }
  m_request = nullptr;
  // Escaping leaves dots alone, and these two ids would then mean a step within the path. They are
  // refused at once, without a request.
  for (std::string id : {".", ".."}) {
    m_user = id;
    EXPECT_EQ(QueryData(true), "no");
  }
  EXPECT_FALSE(m_request);
}

TEST_F(UserAnalyticsTest, KeepsTheProfilesOfOthersForSixMinutes) {
  EXPECT_EQ(QueryProfiles({}), "no");
  QueryProfiles({"a", "b"});
  EXPECT_EQ(m_request->endpointUrl, "http://h/api/query_users/");
  EXPECT_EQ(engine::JsonText(m_request->m_parameters), R"({"fields":["fb_id","name"],"userIds":["a","b"]})");
  // The reply names no ids, so its entries belong to the ids by position: the first to a, the
  // empty one to b.
  Answer(R"([{"fb_id":"1"},{}])");
  EXPECT_EQ(m_answer, "yes a:1 b:-");

  m_time += 100;
  // A fresh profile needs no request, and the callback gets all the known ones, b too, though just
  // a was asked for.
  EXPECT_EQ(QueryProfiles({"a"}), "yes a:1 b:-");
  QueryProfiles({"c", "a"});
  EXPECT_EQ(m_request->m_parameters["userIds"], engine::JsonValue({"c"}));
  CapturedLog log;
  // No entry for one id: the mismatch is logged, and what was known before is still handed over.
  Answer("[]");
  EXPECT_EQ(m_answer, "yes a:1 b:-");
  EXPECT_THAT(log.Take(), ElementsAre("error: Error mismached user data to id map."));

  // Fetched at 1000, asked at 1360: exactly 360 seconds old. One second later the profiles are
  // dropped, and b is gone from the answer as well.
  m_time += 260;
  QueryProfiles({"a"});
  Answer("{}", false);
  EXPECT_EQ(m_answer, "no a:1 b:-") << "at its last second a profile is asked for again, but still there";
  m_time += 1;
  QueryProfiles({"a"});
  Answer(R"([{"fb_id":"2"}])");
  EXPECT_EQ(m_answer, "yes a:2");
}

class UserAnalyticsServiceTest : public ServicesTest {
 protected:
  // A negative daysAgo gives a time in the future. The counter gives each event an id of its own.
  engine::JsonValue Event(int daysAgo, std::string type, std::string name, engine::JsonValue data = {},
                          bool isServerTime = true) {
    return {{"event_id", std::to_string(++m_count)},
            {"event_time", engine::DateTime::FromUnix(m_server.Time() - daysAgo * 86400).ToIso()},
            {"server_time", isServerTime},
            {"user", {{"id", "me"}}},
            {"event_info", {{"type", type}, {"name", name}, {"data", data}}}};
  }
  void Send(const std::vector<engine::JsonValue>& events) {
    engine::WebFetch post({.url = m_server.Url("/events"),
                           .body = engine::JsonText({{"events", events}, {"Count", events.size()}}),
                           .headers = {{"x-api-key", "key"}}});
    StepUntil([] {}, [&] { return post.IsDone(); });
    ASSERT_EQ(post.Error(), std::nullopt) << post.Body();
  }
  // How long ago each event was.
  std::string Days() {
    std::string days;
    for (auto& row : m_server.GetEvents().Run("SELECT (? - time) / 86400 FROM events ORDER BY time", {m_server.Time()}))
      days += std::to_string(row.Int(0)) + " ";
    return days;
  }
  int m_count = 0;
};

TEST_F(UserAnalyticsServiceTest, ForgetsOldEventsButNotSinceWhenThePlayerIsHere) {
  // 400 survives as the mark of when the player began; 100, 90 and 80 are gone.
  for (const int daysAgo : {400, 100, 90, 80, 1}) Send({Event(daysAgo, "match", "start")});
  Send({Event(0, "match", "start")});
  EXPECT_EQ(Days(), "400 1 0 ");
}

TEST_F(UserAnalyticsServiceTest, TakesNoYearFromADeviceThatHasNotHeardTheTime) {
  const auto send = [this](std::initializer_list<int> daysAgo, bool isServerTime) {
    for (const int days : daysAgo) Send({Event(days, "match", "start", {}, isServerTime)});
  };
  send({4000}, false);  // the first of all says who begins here, before the login has told the time
  EXPECT_EQ(Days(), "0 ");
  // Three days on, the first event shows as 3. Of the unsure times 4000 is then held to that
  // beginning, -4000 to the present, and 2 lies between them and stays.
  m_server.SetTime(m_server.Time() + 3 * 86400);
  send({4000, 2, -4000}, false);
  send({1}, true);
  EXPECT_EQ(Days(), "3 3 2 1 0 ");
}

TEST_F(UserAnalyticsServiceTest, LearnsFromTheEventsOfThePlayers) {
  // The purchase of 20 days ago counts for 30 days but not for 7, hence 7 and 2; the cancelled 9
  // counts nowhere. Two matches today make one day, so with yesterday there are two active days.
  Send({Event(20, "iap", "response", {{"status", "success"}, {"usd_price", 5}}),
        Event(1, "iap", "response", {{"status", "success"}, {"usd_price", 2}}),
        Event(1, "iap", "response", {{"status", "cancel"}, {"usd_price", 9}}), Event(1, "match", "start"),
        Event(0, "match", "start"), Event(0, "match", "start"),
        Event(0, "facebook_connect", "data", {{"fb_id", "7"}, {"fb_email", "me@x"}})});

  TestGame game;
  game->m_vexoWebController->Config.KeyPoint = "";  // what isn't signed is refused
  std::string token = services::IssueAccessToken(m_server, "me");
  auto send = [&](std::shared_ptr<WebRequest> request) {
    request->m_headers["Authorization"] = "Bearer " + token;
    // Naming the class calls CasualGame's own WebSend, past any override in a derived class.
    game->CasualGame::WebSend(request);
  };
  Analytics analytics(
      m_server.Url("/userprofile"), [] { return "me"; }, [] { return 0; }, send,
      [] { return std::vector<std::string>{"fb_id"}; });
  std::optional<bool> answer;
  analytics.QueryUserData(
      "me", [&](bool success) { answer = success; }, false);
  StepUntil([&] { game.Step(0.001f); }, [&] { return answer.has_value(); });
  EXPECT_TRUE(*answer);
  auto& data = analytics.Data();
  EXPECT_EQ(data.total_spend_7d, 2);
  EXPECT_EQ(data.total_spend_30d, 7);
  EXPECT_EQ(data.num_purchases_7d, 1);
  EXPECT_EQ(data.num_days_active_7d, 2);
  EXPECT_EQ(data.num_days_with_match_7d, 2);
  EXPECT_EQ(data.rfm, -1);

  // The player's event claimed fb_id 7, but the profile shows the id from this table. The stranger
  // gets an empty profile instead of an error.
  m_server.GetDatabase().Run("INSERT INTO social_links (person, player) VALUES ('100200300400500', 'me')");
  std::string profiles;
  analytics.QueryUserProfile({"me", "stranger"}, [&](bool, const Analytics::UserProfiles& known) {
    for (auto& [id, profile] : known) profiles += id + engine::ToJson(profile.userData.userProfileData);
  });
  StepUntil([&] { game.Step(0.001f); }, [&] { return !profiles.empty(); });
  EXPECT_EQ(profiles, R"(me{"fb_id":"100200300400500"}stranger{})") << "only what was asked for, and no mere claim";
}
