/*
 * Checks three things: how a team is asked for and what the caller hears back, how a config names
 * its strategy and finds its teams, and how scoreboard data becomes text and returns. No request
 * leaves the test: the controller's sender only collects them, and the test completes the newest
 * one itself, so each answer is there as soon as OnComplete returns.
 */
#include <gmock/gmock.h>

#include "core/web/WebRequest.h"
#include "events/teams/EventTeams.h"
#include "events/teams/TeamsController.h"
#include "kit/CapturedLog.h"

TEST(TeamsController, AsksForThePlayersTeam) {
  std::vector<std::shared_ptr<WebRequest>> sent;
  TeamsController teams(
      "base", [] { return "me"; }, [&](auto request) { sent.push_back(request); });
  CapturedLog log;
  std::string told;
  // The callback throws after it has stored its words, so each call also checks that trouble in
  // the caller doesn't get out of OnComplete. An index of -9 stands for no team at all.
  const auto ask = [&](TeamEventInfo info, const std::string& reply, bool success = true) {
    teams.GetTeamAssignment(info, [&](TeamErrorCode code, auto& team) {
      told = fmt::format("{} {}", int(code), team ? team->teamIndex : -9);
      throw std::runtime_error("trouble of the caller");
    });
    sent.back()->OnComplete(WebResponse(success, reply, reply), *sent.back());
    return told;
  };
  EXPECT_EQ(ask({.endTime = 100}, R"({"teamIndex":1})"), "0 1");
  EXPECT_EQ(sent[0]->endpointUrl, "base/teams/assign");
  EXPECT_EQ(sent[0]->m_parameters["userId"], "me");
  // Without an expireTime, 14 days of 86,400 seconds are added to endTime; the next request shows
  // that a given one is kept.
  EXPECT_EQ(sent[0]->m_parameters["eventInfo"]["expireTime"], 100 + 1'209'600);
  EXPECT_EQ(ask({.expireTime = 100, .endTime = 100}, R"({"teamIndex":1})", false), "9999 -9");
  EXPECT_EQ(sent[1]->m_parameters["eventInfo"]["expireTime"], 100);
  EXPECT_EQ(ask({}, "<html>"), "9999 -9");
  // Drops what the failed replies logged, so that at(0) below is the complaint about "{}".
  log.Take();
  EXPECT_EQ(ask({}, "{}"), "2 -1");
  EXPECT_EQ(log.Take().at(0), "error: Error invalid team id!");
}

TEST(EventTeamConfig, NamesItsTeams) {
  RDEventTeamConfig record;
  record.eventTeams = {{.teamName = "Parrots"}, {.teamName = "Crabs"}, {.teamName = "Crabs"}};
  const auto strategy = [&](int method) {
    record.assignmentMethod = method;
    return EventTeamConfig(std::make_shared<RDEventTeamConfig>(record)).Strategy();
  };
  EXPECT_EQ(strategy(0), "EVEN_DISTRIBUTION");
  EXPECT_EQ(strategy(1), "FILL_IN");
  EXPECT_EQ(strategy(7), "7");
  const EventTeamConfig config(std::make_shared<RDEventTeamConfig>(record));
  // Of two teams with the same name the first is found: index 1, not 2.
  EXPECT_EQ(config.GetTeam("Crabs")->m_teamIndex, 1);
  EXPECT_FALSE(config.GetTeam("crabs") || config.GetTeam(3) || config.GetTeam(-1));
}

TEST(TeamScoreboardData, TravelsAsText) {
  EXPECT_EQ((TeamScoreboardData{"ships", 1}).Serialize(), "ships,1");
  CapturedLog log;
  // A missing number becomes -1 and an unreadable one 0, both without a complaint; only the empty
  // text is logged.
  for (auto& [text, expected] : {std::pair("ships,1", "ships,1"), {"ships", "ships,-1"}, {"ships,x", "ships,0"}})
    EXPECT_EQ(TeamScoreboardData::Deserialize(text).Serialize(), expected);
  EXPECT_THAT(log.Take(), testing::IsEmpty());
  EXPECT_EQ(TeamScoreboardData::Deserialize("").Serialize(), ",-1");
  EXPECT_THAT(log.Take(), testing::ElementsAre("error: Invalid team scoreboard data."));
}
