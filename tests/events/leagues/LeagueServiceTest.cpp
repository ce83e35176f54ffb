/*
 * Checks how the league service client queues posts, limits questions and builds addresses. Its
 * sender is a lambda that only collects requests, so a test decides when each is answered and with
 * what.
 */
#include <gmock/gmock.h>

#include "core/web/WebRequest.h"
#include "events/leagues/LeagueServiceController.h"
#include "kit/CapturedLog.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct LeagueServiceTest : testing::Test {
  void Answer(const std::string& text, bool success = true) {
    // Keeps its own hold on the oldest request and removes it first, since completing it may send
    // another and change the list. Needs at least one request.
    const auto request = sent.front();
    sent.erase(sent.begin());
    request->OnComplete(WebResponse(success, text, text), *request);
  }
  std::vector<std::string> Addresses() const {
    std::vector<std::string> addresses;
    for (auto& request : sent) addresses.push_back(request->endpointUrl);
    return addresses;
  }
  CapturedLog log;
  std::vector<std::shared_ptr<WebRequest>> sent;
  // Stands last because its sender writes into sent, which therefore has to exist longer.
  LeagueServiceController service{[this](auto request) { sent.push_back(request); }, "base"};
};

}  // namespace

// Posts wait for Update, and three at most are under way. Two answers make room for the fourth and
// fifth, so those left are 3, 4 and 5. The failed second post is reported, not sent again.
TEST_F(LeagueServiceTest, SendsThreePostsAtATime) {
  std::string told;
  for (int i = 1; i <= 5; ++i)
    service.PostScore("owls", {}, i, [&, i](auto posted) {
      told += std::to_string(i) + (posted == Delivery::Arrived ? "+" : "-");
      // What a caller throws must not keep the following posts from leaving.
      throw std::runtime_error("trouble of a caller");
    });
  EXPECT_THAT(sent, IsEmpty());
  service.Update(0);
  service.Update(0);
  EXPECT_THAT(Addresses(), ElementsAre("base/entities/owls", "base/entities/owls", "base/entities/owls"));
  EXPECT_EQ(sent[0]->m_parameters["point"], 1);
  EXPECT_TRUE(sent[0]->m_parameters["entityData"].is_null());
  Answer("{}");
  Answer("{}", false);
  service.Update(0);
  service.Update(0);
  ASSERT_EQ(sent.size(), 3u);
  EXPECT_EQ(sent[2]->m_parameters["point"], 5);
  EXPECT_EQ(told, "1+2-");
}

TEST_F(LeagueServiceTest, AsksForOneResultAtATime) {
  std::vector<int> ranks;
  const auto note = [&](auto& season) { ranks.push_back(season ? season->latestRank : -1); };
  // The first question is under way, so the second gets its -1 at once.
  service.QueryResults("owls", "cup", {}, note);
  service.QueryResults("owls", "cup", {}, note);
  EXPECT_THAT(ranks, ElementsAre(-1));
  // A rank without its league and a reply that isn't JSON both count as no result. Either one
  // still frees the way for the next question.
  for (const char* reply : {R"({"latestRank":2})", "<html>", R"({"latestRank":3,"league":{}})"}) {
    Answer(reply);
    service.QueryResults("owls", "cup", {}, note);
  }
  EXPECT_THAT(ranks, ElementsAre(-1, -1, -1, 3)) << "it says nothing without the season";
}

TEST_F(LeagueServiceTest, LetsNoIdLeadElsewhere) {
  int failures = 0;
  const auto ask = [&](const std::string& club, const std::string& league) {
    service.QuerySeason(club, league, [&](auto& season) { failures += !season; });
  };
  ask("a/../b?c", "the cup");
  EXPECT_THAT(Addresses(), ElementsAre("base/leagues/the%20cup/entities/a%2F..%2Fb%3Fc"));
  // Escaping leaves dots as they are, so "." and ".." would still change the path. They are
  // refused, as is an empty id.
  for (auto [club, league] : {std::pair("..", "cup"), {"owls", "."}, {"", "cup"}}) ask(club, league);
  service.PostScore("..", {}, 1, [&](auto posted) { failures += posted == Delivery::Refused; });
  service.Update(0);
  EXPECT_EQ(sent.size(), 1u);
  // Three refused questions and one refused post; the first question is still unanswered.
  EXPECT_EQ(failures, 4);
}
