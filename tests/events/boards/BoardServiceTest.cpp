// Leaderboards at the local services: who is on them, and what they bring when they are over.
#include <gmock/gmock.h>

#include "core/web/VexoWebController.h"
#include "core/web/WebRequest.h"
#include "events/boards/LeaderboardController.h"
#include "kit/ServicesTest.h"
#include "kit/TestGame.h"
#include "services/Players.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// A multiple of 86'400, so a day in UTC begins here.
constexpr int kMidnight = 1'780'012'800, kHour = 3600, kDay = 24 * kHour;

// Runs real scoreboard controllers against the local server. The server's clock moves when a test
// sets it, which decides whether the board is running, over or expired.
class BoardServiceTest : public ServicesTest {
 protected:
  // One player's device: a controller whose requests carry that player's token. Its callbacks
  // refer to the fixture, so a Player has to live within a test.
  struct Player {
    Player(BoardServiceTest& test, const std::string& id)
        : scoreboards(
              [&test, id](auto request) {  // a day later the old token is no good
                request->m_headers["Authorization"] = "Bearer " + services::IssueAccessToken(test.m_server, id);
                // The qualified name calls the version of CasualGame itself, not an override.
                test.game->CasualGame::WebSend(request);
              },
              test.m_server.Url("/scoreboard/api"), [](auto&) {}, [] { return ScoreboardSaveData(); },
              [&test] { return int(test.m_server.Time()); }) {
      scoreboards.LoadSaveData();
    }
    ScoreboardController scoreboards;
  };

  BoardServiceTest() {
    game->m_vexoWebController->Config.KeyPoint = "";
    m_server.SetTime(kMidnight + 60);
  }
  // Player is who sends and id is whose score it should be, so a test can post for somebody else.
  // The wait ends with any answer, a refusal included, so tests read the board to see whether a
  // post has counted.
  void Post(Player& player, const std::string& id, int coins) {
    bool isDone = false;
    player.scoreboards.PostEvent({board}, id, "1,crown", coins, [&](bool, auto&) { isDone = true; });
    player.scoreboards.Update(0);
    StepUntil([&] { game.Step(0.001f); }, [&] { return isDone; });
  }
  // Waits for the scores of one id on the board, with the first twenty rows. A failed query gives
  // empty scores instead of waiting on.
  ScoreboardScoreData Read(Player& player, const std::string& id) {
    std::optional<ScoreboardScoreData> scores;
    player.scoreboards.QueryScoreboards(
        {board}, {id}, {.top = 20},
        [&](bool success, auto& response) {
          scores = success ? response.entityResults->at(id).at(0) : ScoreboardScoreData();
        },
        0);
    StepUntil([&] { game.Step(0.001f); }, [&] { return scores.has_value(); });
    return *scores;
  }
  // The ranks of the finished boards the service tells this id about. Asking has an effect: a
  // board told once is not told again, and later posts to it no longer count.
  std::vector<int> ReadResults(Player& player, const std::string& id) {
    std::optional<std::vector<int>> ranks;
    player.scoreboards.QueryResults({id}, [&](bool, auto& response) {
      // Tells an answer without boards from no answer yet, as the wait ends once there is a value.
      ranks.emplace();
      for (auto& result : response.leaderboards) ranks->push_back(result.selfEntity.rank);
    });
    StepUntil([&] { game.Step(0.001f); }, [&] { return ranks.has_value(); });
    return *ranks;
  }

  TestGame game;
  // Runs for one day and can be asked about for two more. Some tests change it, which affects both
  // players from then on, as it is handed over with each call.
  ScoreboardDefinition board{"castle|daily|1", kMidnight, kMidnight + kDay, kMidnight + 3 * kDay, "stage_user"};
};

}  // namespace

TEST_F(BoardServiceTest, RanksPlayersAmongThoseWhoPlayEveryDay) {
  Player ann(*this, "ann"), bob(*this, "bob");
  m_server.SetTime(kMidnight + 12 * kHour);
  EXPECT_GT(Read(ann, "ann").topEntities.size(), 10u) << "also before anybody has posted";
  // Back to the morning, after a look at noon.
  m_server.SetTime(kMidnight + 60);
  Post(ann, "ann", 300);
  Post(bob, "bob", 500);
  // Posts add up: 300 twice makes the 600 expected below.
  Post(ann, "ann", 300);
  Post(bob, "ann", 9'000);  // for somebody else
  auto scores = Read(ann, "ann");
  EXPECT_EQ(scores.selfEntity.score, 600);
  EXPECT_EQ(scores.selfEntity.data, "1,crown");
  const int morning = scores.selfEntity.rank;

  m_server.SetTime(kMidnight + kDay - 60);
  scores = Read(ann, "ann");
  EXPECT_GT(scores.selfEntity.rank, morning) << "the others have played meanwhile";
  ASSERT_EQ(scores.topEntities.size(), 20u);
  for (int i = 0; i < 20; ++i) EXPECT_EQ(scores.topEntities[std::size_t(i)].rank, i + 1);
  EXPECT_TRUE(std::ranges::is_sorted(scores.topEntities, std::greater(), &ScoreboardEntity::score));
  // She has 600 already, so adding the tenth player's score takes her past that player. With 5'000
  // for the tenth she would have 5'600.
  Post(ann, "ann", scores.topEntities[9].score);
  EXPECT_LE(Read(ann, "ann").selfEntity.rank, 10);
}

TEST_F(BoardServiceTest, ShowsEverybodyTheSameOrder) {
  Player ann(*this, "ann"), bob(*this, "bob");
  Post(ann, "ann", 1);
  m_server.SetTime(kMidnight + kDay + 60);  // nobody plays any more
  // Makes ties on purpose: of the ranks 1 to 20, the 14 that are no multiple of three get two more
  // rows each with the same score, 28 in all. The order then has to be decided by something other
  // than the score.
  for (auto& regular : Read(ann, "ann").topEntities)
    if (regular.rank % 3 != 0)
      for (const char* name : {"a", "z"})  // before and behind its id, with the same score
        m_server.GetDatabase().Run("INSERT INTO scores (board, entity, data, score) VALUES (?, ?, '', ?)",
                                   {board.name, name + *regular.entityId, std::int64_t(regular.score)});

  std::vector<ScoreboardEntity> all;
  // Asks for many ids at once and hands their scores to take in the order of ids, which the count
  // of places below relies on.
  const auto read = [&](const std::vector<std::string>& ids, ScoreboardRows rows, auto take) {
    bool isDone = false;
    bob.scoreboards.QueryScoreboards(
        {board}, ids, rows,
        [&](bool success, auto& response) {
          ASSERT_TRUE(success);
          for (auto& id : ids) take(response.entityResults->at(id).at(0));
          isDone = true;
        },
        0);
    StepUntil([&] { game.Step(0.001f); }, [&] { return isDone; });
  };
  read({"ann"}, {.top = 1000}, [&](auto& scores) { all = scores.topEntities; });
  ASSERT_GT(all.size(), 40u);
  EXPECT_TRUE(std::ranges::is_sorted(all, {}, [](auto& entity) {
    // Higher scores come first. Among equals, false sorts before true, so ids without "regular-"
    // come first, and then the id decides.
    return std::tuple(-entity.score, entity.entityId->starts_with("regular-"), *entity.entityId);
  }));
  std::vector<std::string> ids;
  for (auto& entity : all) ids.push_back(*entity.entityId);
  std::size_t place = 0;
  // Asks for each entity's neighbours and compares them with the full list, so both ways of
  // reading must agree on every tie.
  read(ids, {.top = 1, .above = 3, .below = 3}, [&](auto& scores) {
    std::vector<std::string> seen, there;
    for (auto* part : {&scores.aboveEntities, &scores.belowEntities})
      for (auto& entity : *part) seen.push_back(std::to_string(entity.rank) + *entity.entityId);
    // Up to three places on either side, cut off at the ends of the list. Place 5 looks at 2 to 8
    // without 5, and place 1 begins at 0. Taking the maximum first keeps the unsigned difference
    // from wrapping round.
    for (std::size_t other = std::max<std::size_t>(place, 3) - 3; other < std::min(place + 4, all.size()); ++other)
      if (other != place) there.push_back(std::to_string(other + 1) + ids[other]);
    EXPECT_EQ(seen, there);
    // Ranks start at 1 and places at 0, so counting up here gives the expected rank and moves on
    // to the next id.
    EXPECT_EQ(std::size_t(scores.selfEntity.rank), ++place);
  });
}

TEST_F(BoardServiceTest, TellsOfAFinishedBoardOnce) {
  Player ann(*this, "ann"), bob(*this, "bob");
  Post(ann, "ann", 1'000'000);
  // The board is still running, and asking now doesn't use up the result.
  EXPECT_THAT(ReadResults(ann, "ann"), IsEmpty());
  m_server.SetTime(kMidnight + kDay + 60);
  EXPECT_THAT(ReadResults(ann, "ann"), ElementsAre(1));
  EXPECT_THAT(ReadResults(ann, "ann"), IsEmpty());
  EXPECT_THAT(ReadResults(bob, "bob"), IsEmpty()) << "he hasn't played";
  // Ann has been told her rank, so a higher score that comes later must not take it from her.
  Post(bob, "bob", 2'000'000);
  EXPECT_EQ(Read(ann, "ann").selfEntity.rank, 1) << "it is over";
}

TEST_F(BoardServiceTest, CountsOnWherePostsEnd) {
  Player ann(*this, "ann"), bob(*this, "bob");
  Post(bob, "bob", 500);
  // The sum is 6'442'450'941, more than 32 bits can hold.
  for (int post = 0; post < 3; ++post) Post(ann, "ann", INT32_MAX);
  EXPECT_EQ(Read(ann, "ann").selfEntity.score, 3 * std::int64_t(INT32_MAX));
  EXPECT_EQ(Read(bob, "bob").selfEntity.score, 500) << "he sees the board, too";
  // Written straight into the database, as posts would take too long to get there. The 5 posted
  // next would pass the largest 64-bit number, yet the score must stay high and not turn negative.
  m_server.GetDatabase().Run("UPDATE scores SET score = ? WHERE entity = 'ann'", {INT64_MAX - 1});
  Post(ann, "ann", 5);
  EXPECT_GT(Read(ann, "ann").selfEntity.score, 1'000'000'000'000) << "no sum runs over";
  m_server.SetTime(kMidnight + kDay + 60);
  EXPECT_THAT(ReadResults(ann, "ann"), ElementsAre(1));
}

TEST_F(BoardServiceTest, EndsForEverybodyAtOnce) {
  Player ann(*this, "ann"), bob(*this, "bob");
  Post(ann, "ann", 1'000'000);
  m_server.SetTime(kMidnight + kDay + 60);
  EXPECT_THAT(ReadResults(ann, "ann"), ElementsAre(1));
  // From here on bob's device claims that the board ends a day later. His post must not count, as
  // the board has ended for ann.
  board.endTime += kDay;  // he says
  Post(bob, "bob", 2'000'000);
  EXPECT_EQ(Read(ann, "ann").topEntities.at(0).entityId, "ann");
}

TEST_F(BoardServiceTest, CountsWhoWasOfflineUntilSomebodyHasHeardHowItEnded) {
  Player ann(*this, "ann"), bob(*this, "bob");
  Post(ann, "ann", 1'000'000);
  // Eight hours after the end nobody has asked for results, so both posts still count: ann has
  // 3'000'000 and bob 2'000'000.
  m_server.SetTime(kMidnight + kDay + 8 * kHour);
  Post(bob, "bob", 2'000'000);
  Post(ann, "ann", 2'000'000);
  EXPECT_THAT(ReadResults(ann, "ann"), ElementsAre(1));
  // This would give bob 7'000'000 and the first place, but ann has been told that she won.
  Post(bob, "bob", 5'000'000);
  EXPECT_THAT(ReadResults(bob, "bob"), ElementsAre(2)) << "she has her prize";

  // A new name makes a new board that nobody has asked about, so the time alone decides this case.
  board.name = "castle|daily|2";
  m_server.SetTime(*board.expiresAt);
  Post(ann, "ann", 1'000'000);
  EXPECT_EQ(Read(ann, "ann").selfEntity.score, 0) << "that was too long ago";
}

TEST_F(BoardServiceTest, TellsOfALateScoreWhoeverHasAskedBefore) {
  Player ann(*this, "ann"), bob(*this, "bob");
  Post(bob, "bob", 1'000'000);
  m_server.SetTime(kMidnight + kDay + 60);
  // She has no score yet and is told nothing, which leaves the board open for her late post.
  EXPECT_THAT(ReadResults(ann, "ann"), IsEmpty());
  Post(ann, "ann", 2'000'000);
  EXPECT_THAT(ReadResults(ann, "ann"), ElementsAre(1));
}

TEST_F(BoardServiceTest, TakesScoresOfAClubFromItsMembers) {
  Player ann(*this, "ann"), bob(*this, "bob");
  // On such a board the scores belong to a club, so the id posted for is the club's and not the
  // player's.
  board.source = "collection_club";
  m_server.GetDatabase().Run("INSERT INTO club_members (player, club) VALUES ('ann', 'owls')");
  Post(ann, "owls", 300);
  Post(bob, "owls", 1'000);
  // Bob is no member, so his 1'000 are left out, though he may read the board.
  EXPECT_EQ(Read(bob, "owls").selfEntity.score, 300);
}
