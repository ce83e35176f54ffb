/*
 * Drives a ScoreboardController with no network: the fixture keeps each request in a list, the
 * saved result time in an int and the clock in a variable. A test calls the client, plays the
 * service by answering the oldest request, and then compares what the callbacks were given.
 * Queries send their request at once, or answer from what is already known, while posts wait in
 * the client until Update lets them go. Save data has to be loaded before either works. Answers
 * that are not JSON, have parts missing or come without success are part of the tests, since each
 * caller must still get its callback.
 */
#include <gmock/gmock.h>

#include "competition/scoreboards/ScoreboardController.h"
#include "core/web/WebRequest.h"
#include "kit/CapturedLog.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class ScoreboardsTest : public testing::Test {
 protected:
  // Without this call each question and post would fail at once, as the test with its own client
  // shows.
  ScoreboardsTest() { client.LoadSaveData(); }

  static ScoreboardDefinition Board(const char* name) { return ScoreboardDefinition(name, 100, 200, 300, "global"); }
  // What the service says of one board: who is first.
  static std::string Scores(const std::string& board, const std::string& first) {
    return R"({"leaderboard":{"name":")" + board + R"("},"topEntities":[{"entityId":")" + first + R"("}]})";
  }
  // Plays the service for the oldest open request. The request leaves the list before it is
  // completed, so a test counts just the open ones, and the local copy of the pointer keeps it
  // alive during OnComplete.
  void Answer(const std::string& text, bool success = true) {
    ASSERT_FALSE(sent.empty());
    const auto request = sent.front();
    sent.erase(sent.begin());
    request->OnComplete(WebResponse(success, text, text), *request);
  }
  // Asks, and tells who is first on each board: "ann zoe ", and "fails " first without success.
  void Ask(const std::vector<ScoreboardDefinition>& boards, const std::vector<std::string>& ids = {"me"}, int top = 20,
           double cacheDuration = 120) {
    client.QueryScoreboards(
        boards, ids, {.top = top},
        [this](bool success, auto& response) {
          // Each callback overwrites the text of the one before. If no callback comes, the old
          // text stays, so a test that expects the same words twice has to clear it in between.
          told = success ? "" : "fails ";
          if (response.entityResults)
            for (auto& [id, all] : *response.entityResults)
              for (auto& scores : all) told += scores.topEntities.at(0).entityId.value() + " ";
        },
        cacheDuration);
  }

  std::vector<std::shared_ptr<WebRequest>> sent;
  int time = 1000;
  int saved = 0;
  std::string told;
  // Declared last, because its functions use the members above, which so exist before the client
  // and outlive it. The loaded save data has the result time 7.
  ScoreboardController client{[this](auto request) { sent.push_back(std::move(request)); }, "board",
                              [this](auto& data) { saved = data.m_lastResultTime; },
                              [] { return ScoreboardSaveData{.m_lastResultTime = 7}; }, [this] { return time; }};
};

}  // namespace

// Five posts with the scores 1 to 5 are queued, and one Update sends the first three.
TEST_F(ScoreboardsTest, SendsThreePostsAtATime) {
  int answers = 0;
  for (int i = 1; i <= 5; ++i) {
    client.PostEvent({Board("day")}, "me", "0,crown", i, [&](bool, auto&) {
      // The callback throws after counting. The later posts must still be sent and their callers
      // told.
      ++answers;
      throw std::runtime_error("trouble of the caller");
    });
  }
  EXPECT_THAT(sent, IsEmpty());
  client.Update(0.1f);
  ASSERT_EQ(sent.size(), 3u);
  EXPECT_EQ(sent[0]->endpointUrl, "board/score");
  EXPECT_EQ(
      engine::JsonText(sent[0]->m_parameters),
      R"({"leaderboards":[{"name":"day","startTime":100,"endTime":200,"expiresAt":300,"finalValue":0,)"
      R"("numberOfEntities":0,"typeId":"TIME","source":"global"}],)"
      R"("entity":{"entityId":"me","data":"0,crown","score":1,"rank":0},"score":1,"absolute":false,"segments":[]})");
  CapturedLog log;
  // An unreadable answer ends its post like a good one: it frees a place, and two open posts plus
  // the fourth make three again.
  Answer("no json");
  EXPECT_EQ(answers, 1);
  client.Update(0.1f);
  EXPECT_EQ(sent.size(), 3u) << "the fourth takes the place of the first";
  // A failed and an empty answer free two more places. One post stays open and the fifth joins it,
  // which makes two.
  Answer("", false);
  Answer("{}");
  client.Update(0.1f);
  EXPECT_EQ(sent.size(), 2u);
  EXPECT_EQ(answers, 3) << "each is told once, and nothing is sent again";
}

TEST_F(ScoreboardsTest, AsksOnlyForWhatItDoesNotKnow) {
  Ask({Board("day")});
  Answer(R"({"entityResults":{"me":[)" + Scores("day", "ann") + "]}}");
  EXPECT_EQ(told, "ann ");
  told = "";
  Ask({Board("day")});
  EXPECT_EQ(told, "ann ") << "at once";
  EXPECT_THAT(sent, IsEmpty());

  // The day is known, so the request names just the hour and the week. The callback still gets all
  // three in the order asked, with the known board between the two new ones.
  Ask({Board("hour"), Board("day"), Board("week")});
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_EQ(sent[0]->m_parameters["leaderboards"].size(), 2u);
  Answer(R"({"entityResults":{"me":[)" + Scores("hour", "bob") + "," + Scores("week", "zoe") + "]}}");
  EXPECT_EQ(told, "bob ann zoe ");

  Ask({Board("day")}, {"me"}, 5);
  EXPECT_EQ(sent.size(), 1u) << "other rows are another question";
  // Drops the open question about five rows, so that the next count starts from nothing.
  sent.clear();
  // The week was stored at 1000 and may be used for 120 seconds; at 1121 it has to be asked again.
  time += 121;
  Ask({Board("week")});
  EXPECT_EQ(sent.size(), 1u) << "it is too old";
}

TEST_F(ScoreboardsTest, ForgetsWhatAPostHasChanged) {
  Ask({Board("day"), Board("week")});
  Answer(R"({"entityResults":{"me":[)" + Scores("day", "ann") + "," + Scores("week", "zoe") + "]}}");
  client.PostEvent({Board("day")}, "me", "", 5);
  client.Update(0.1f);
  // The boards named in the answer to a post are the ones forgotten: the day is asked again, the
  // week is still known. The null entry must do no harm to the one beside it.
  Answer(R"({"leaderboardsScore":[{"leaderboard":{"name":"day"}},{"leaderboard":null}]})");
  Ask({Board("week")});
  EXPECT_THAT(sent, IsEmpty());
  Ask({Board("day")});
  EXPECT_EQ(sent.size(), 1u);
}

// An empty list for one entity makes the whole answer a failure but still hands out the other's
// boards. If an entity is missing altogether, nothing is handed out.
TEST_F(ScoreboardsTest, KeepsWhatIsGoodInAnAnswer) {
  const std::string good = "[" + Scores("day", "ann") + "]";
  struct {
    std::string answer, told;
  } cases[] = {{R"({"entityResults":{"me":[],"you":)" + good + "}}", "fails ann "},
               {R"({"entityResults":{"me":)" + good + R"(,"you":[]}})", "fails ann "},
               {R"({"entityResults":{"me":)" + good + R"(,"you":)" + good + "}}", "ann ann "},
               {R"({"entityResults":{"me":)" + good + "}}", "fails "},
               {R"({"entityResults":null})", "fails "},
               {"no json", "fails "}};
  CapturedLog log;
  for (auto& [answer, expected] : cases) {
    // A duration of 0 makes each case send a new request, although the clock stands still.
    Ask({Board("day")}, {"me", "you"}, 20, 0);
    Answer(answer);
    EXPECT_EQ(told, expected) << answer;
  }
}

TEST_F(ScoreboardsTest, HandsOutEachResultOnce) {
  std::string results;
  const auto ask = [&] {
    client.QueryResults({"me"}, [&](bool success, auto& reply) {
      results += success ? "ok " : "fails ";
      // While the callback runs, the client's own result time must differ from the saved one.
      // Saving before the caller has noted the results could lose them if the game stopped in
      // between.
      if (reply.lastResultTime)
        EXPECT_NE(saved, client.GetLastResultTime()) << "first all must be noted that they bring";
      for (auto& result : reply.leaderboards) results += result.leaderboard.name + " ";
    });
  };
  // The cases build on each other: the first sets 50, cut down from 50.9, and the next two bring
  // no time and leave it so. 1e10 doesn't fit an int and is held at the largest one.
  struct {
    const char* answer;
    int lastResultTime;
    const char* told;
  } cases[] = {{R"({"leaderboards":[{"leaderboard":{"name":"day"}}],"lastResultTime":50.9})", 50, "ok day "},
               {R"({"leaderboards":[]})", 50, "ok "},
               {"no json", 50, "fails "},
               {R"({"lastResultTime":1e10})", 2147483647, "ok "}};
  EXPECT_EQ(client.GetLastResultTime(), 7);
  CapturedLog log;
  for (auto& [answer, lastResultTime, expected] : cases) {
    results = "";
    ask();
    // The second question fails at once while the first is open, and sends nothing.
    ask();
    EXPECT_EQ(results, "fails ") << "one question at a time";
    EXPECT_EQ(sent.size(), 1u);
    results = "";
    Answer(answer);
    EXPECT_EQ(results, expected);
    EXPECT_EQ(client.GetLastResultTime(), lastResultTime) << answer;
  }
  EXPECT_EQ(saved, 2147483647);
}

// The totals have exactly the boards that were asked for: one the answer leaves out counts 0, and
// one nobody asked for is dropped.
TEST_F(ScoreboardsTest, CountsWhoTakesPart) {
  std::map<std::string, int> totals;
  client.QueryTotalEntities({Board("day"), Board("week")}, [&](bool, auto& all) { totals = all; });
  Answer(R"({"leaderboards":[{"name":"week","numberOfEntities":31},{"name":"other","numberOfEntities":2}]})");
  EXPECT_EQ(totals, (std::map<std::string, int>{{"day", 0}, {"week", 31}}));
}

// Makes its own client instead of using the fixture, whose constructor loads the save data. The
// load and save functions can be empty, as LoadSaveData isn't called.
TEST(Scoreboards, SendNothingBeforeTheyKnowWhatWasPaid) {
  bool isSent = false;
  ScoreboardController client([&](auto) { isSent = true; }, "", {}, {}, [] { return 0; });
  CapturedLog log;
  std::string answers;
  const auto fail = [&](bool success, auto&) { answers += success ? "ok " : "fails "; };
  client.PostEvent({}, "me", "", 1, fail);
  client.QueryScoreboards({}, {"me"}, {}, fail);
  client.QueryResults({"me"}, fail);
  client.Update(0.1f);
  EXPECT_FALSE(isSent);
  EXPECT_EQ(answers, "fails fails fails ");
  EXPECT_THAT(log.Take(), testing::Each("error: Scoreboard data has not been loaded."));
}

TEST_F(ScoreboardsTest, KeepsPostsUntilTheyCanGo) {
  bool canPost = false;
  client.CanPost = [&] { return canPost; };
  client.PostEvent({Board("day")}, "me", "0,crown", 5);
  client.Update(1);
  EXPECT_THAT(sent, IsEmpty());
  // A post that is held back already counts as posting, though no request has left. The next
  // Update after CanPost turns true sends it.
  EXPECT_TRUE(client.IsPosting());
  canPost = true;
  client.Update(1);
  EXPECT_EQ(sent.size(), 1u);
}
