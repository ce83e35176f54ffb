#include <gmock/gmock.h>

#include "competition/scoreboards/ScoreboardController.h"
#include "kit/ScreenGame.h"
#include "screens/leaderboard/LeaderboardEntry.h"

using testing::ElementsAre;

namespace {

// A player who is connected to the social network, and a service that answers by hand.
class BoardsTest : public testing::Test {
 protected:
  BoardsTest() { game->m_scoreboards->LoadSaveData(); }

  // So many players on each of the two boards, the player himself at that rank; 0: he hasn't played.
  void AnswerScores(int players, int ownRank) {
    std::string top;
    for (int rank = 1; rank <= std::min(players, 20); ++rank)
      top += fmt::format(R"({}{{"entityId":"{}","data":"7,crown","score":{},"rank":{}}})", rank > 1 ? "," : "",
                         rank == ownRank ? "player" : "p" + std::to_string(rank), 10'000 - rank, rank);
    const std::string self = ownRank ? fmt::format(R"("data":"7,rose","score":5,"rank":{})", ownRank) : R"("rank":0)";
    const std::string board = fmt::format(
        R"({{"leaderboard":{{"name":"b","endTime":{}}},"topEntities":[{}],"selfEntity":{{"entityId":"player",{}}}}})",
        RealGame::kServerTime + 3600, top, self);
    const auto& asked = Asked("/getscore")->m_parameters["leaderboards"];
    std::string boards = board;
    for (std::size_t i = 1; i < asked.size(); ++i) boards += "," + board;
    game.Answer("/getscore", R"({"entityResults":{"player":[)" + boards + "]}}");
    game.Pass(0.1f);
  }
  std::shared_ptr<WebRequest> Asked(const std::string& path) {
    for (auto& request : game->requests)
      if (request->endpointUrl.find(path) != std::string::npos) return request;
    throw std::logic_error("nobody asked " + path);
  }
  std::vector<std::string> Ranks(const std::string& rows) {
    std::vector<std::string> ranks;
    for (auto* row : game.Find(rows)->GetAllInChildren<LeaderboardEntry>()) {
      const auto text = [&](const char* name) {
        return engine::FindInScope(row->GetObject(), name)->Get<engine::Text>()->GetText();
      };
      ranks.push_back(text("Rank") + " " + text("Name"));
    }
    return ranks;
  }
  ScreenGame game;
};

}  // namespace

TEST_F(BoardsTest, ShowsThePlayerAmongTheBest) {
  game->isConnected = true;
  game.Open("Lobby");
  game->requests.clear();  // for the best players of the stages
  game.Open("Leaderboard");
  EXPECT_EQ(Asked("/getscore")->m_parameters["leaderboards"][0]["name"].get<std::string>().substr(0, 35),
            "global_daily_coin_leaderboard|daily");
  AnswerScores(50, 25);
  auto ranks = Ranks("Players/List");
  EXPECT_EQ(ranks.size(), 21u);
  EXPECT_EQ(ranks[0], "25 Guest") << "above all others, who are better";
  EXPECT_EQ(ranks[4], "4 Guest");
  EXPECT_THAT(game.Text("Time/Left"), testing::StartsWith("03H:33M:")) << "until midnight";

  const auto asked = Asked("/query_users")->m_parameters["userIds"].size();
  EXPECT_EQ(asked, 21u) << "one question for all";
  std::string profiles =
      R"([{"fb_id":"7","fb_first_name":"Ann","fb_last_name":"Ørsted"},{"fb_id":"8","fb_first_name":"Bo"})";
  profiles += R"(,{"fb_id":"9","fb_first_name":"\n)" + std::string(100'000, 'A') + "\"}";
  for (std::size_t i = 3; i < asked; ++i) profiles += ",{}";
  game.Answer("/query_users", profiles + "]");
  ranks = Ranks("Players/List");
  EXPECT_EQ(ranks[0], "25 Ann Ø.");
  EXPECT_EQ(ranks[1], " Bo") << "with a medal";
  EXPECT_THAT(ranks[2], testing::MatchesRegex("  A{10,80}\\.\\.\\.")) << "no more than there is room for";
  EXPECT_EQ(ranks[4], "4 Guest");
}

TEST_F(BoardsTest, KeepsTheNamesItKnowsWhileAStrangerIsAskedFor) {
  game->isConnected = true;
  game.Open("Leaderboard");
  AnswerScores(5, 5);
  const std::string ann = R"({"fb_id":"7","fb_first_name":"Ann","fb_last_name":"Lee"})";
  game.Answer("/query_users", fmt::format("[{0},{0},{0},{0},{0}]", ann));
  game.Pass(130);  // until the board is asked for again
  game.Open("Leaderboard");
  AnswerScores(6, 5);
  const auto lastNames = [&] {
    const auto ranks = Ranks("Players/List");
    return std::pair(ranks.at(3), ranks.at(5));
  };
  const std::pair<std::string, std::string> known("4 Ann L.", "6 Guest");
  EXPECT_EQ(lastNames(), known);
  game.Answer("/query_users", "", false);
  EXPECT_EQ(lastNames(), known);
}

TEST_F(BoardsTest, BeginsAnewAtMidnight) {
  game->isConnected = true;
  game.Open("Leaderboard");
  const auto name = [&] { return Asked("/getscore")->m_parameters["leaderboards"][0]["name"].get<std::string>(); };
  const std::string before = name();
  AnswerScores(50, 25);
  game->m_time->Configure(engine::RealTime(), engine::RealTime(), RealGame::kServerTime + 4 * 3600);
  game.Pass(0.1f);
  EXPECT_THAT(game.Text("Time/Left"), testing::StartsWith("23H:33M:"));
  EXPECT_TRUE(game.Find("Players/Waiting"));
  EXPECT_NE(name(), before);
  AnswerScores(3, 1);
  EXPECT_EQ(Ranks("Players/List").size(), 3u);
}

TEST_F(BoardsTest, TakesNoLateAnswerOfYesterday) {
  game->isConnected = true;
  game.Open("Leaderboard");
  game->m_time->Configure(engine::RealTime(), engine::RealTime(), RealGame::kServerTime + 4 * 3600);
  game.Pass(0.1f);
  AnswerScores(50, 25);
  EXPECT_TRUE(game.Find("Players/Waiting"));
  AnswerScores(3, 1);
  EXPECT_EQ(Ranks("Players/List").size(), 3u);
}

TEST_F(BoardsTest, LeavesNoRowsOfTheOtherBoardBehind) {
  game->isConnected = true;
  game.Open("Leaderboard");
  AnswerScores(50, 25);
  for (const char* period : {"Weekly", "Daily"}) {
    game.Tap(std::string("Period/Row/") + period);
    game.Pass(0.1f);
    EXPECT_EQ(game.Find("Players/List/View/Rows")->GetChildCount(), 21) << period;
  }
}

TEST_F(BoardsTest, OffersToTryAgain) {
  game->isConnected = true;
  game.Open("Leaderboard");
  EXPECT_TRUE(game.Find("Players/Waiting"));
  game.Answer("/getscore", "{}");
  EXPECT_FALSE(game.Find("Players/Waiting"));
  game.Tap("Players/Missing/Again");
  EXPECT_FALSE(game.Find("Players/Missing"));
  AnswerScores(3, 1);
  EXPECT_EQ(Ranks("Players/List").size(), 3u);
  EXPECT_FALSE(game.Find("Players/Waiting"));
}

TEST_F(BoardsTest, ShowsTheStageWhileTheServiceHangs) {
  game->isConnected = true;
  game.Choose("stage_1_ref");
  game.Open("GameSetup");
  EXPECT_TRUE(game.Find("Leaders/Board"));
  game.Pass(4);
  EXPECT_FALSE(game.Find("Leaders/Board"));
  EXPECT_TRUE(game.Find("Luck/Welcome"));
  AnswerScores(50, 25);
  EXPECT_EQ(Ranks("Leaders/Board/Rows").size(), 5u) << "late, but there";
  EXPECT_FALSE(game.Find("Luck/Welcome"));
}

TEST_F(BoardsTest, AsksToConnectFirst) {
  game.Open("Leaderboard");
  EXPECT_TRUE(game.Find("Connect/Join"));
  EXPECT_FALSE(game.Find("Players/List"));
  game.Tap("PrizesTab");
  game.Pass(1);
  EXPECT_TRUE(game.Find("Prizes/List"));
}

TEST_F(BoardsTest, DoesntTellWhoHasPlayedToPlayFirst) {
  game->isConnected = true;
  for (const bool hasPlayed : {false, true}) {
    game.Own("games_played", hasPlayed);
    game.Open("Leaderboard");
    AnswerScores(3, 0);
    EXPECT_EQ(Ranks("Players/List")[0], hasPlayed ? " Guest" : " Play a game first!");
    const auto& asked = Asked("/query_users")->m_parameters["userIds"];
    EXPECT_EQ(std::ranges::count(asked, "player"), hasPlayed) << "for his name and picture";
    game->requests.clear();
    game->m_time->Configure(0, 0, RealGame::kServerTime + 600);  // the answer is forgotten
  }
}
