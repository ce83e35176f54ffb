// Players of two teams at the local services, from the question for a team to the prize.
#include <gmock/gmock.h>

#include "economy/signals/GameFinishedSignal.h"
#include "events/teams/TeamLeaderboardEvents.h"
#include "kit/CapturedLog.h"
#include "kit/LeagueGame.h"
#include "kit/ServicesTest.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr int kMidnight = 1'780'272'000, kDay = 24 * 3600;  // 1 June 2026

class TeamEventsTest : public ServicesTest {
 protected:
  // Coins count. The better team's first player gets 1,000 of them, and those behind him half as much. Many others play
  // there, so it takes a lot to be among them.
  TeamEventsTest() {
    const auto set = [this](const char* table, const char* reference, const engine::JsonValue& fields) {
      SetRecord(m_server, table, reference, fields);
    };
    const auto bracket = [](int lower, int upper, double scalar) {
      return engine::JsonValue{{"lowerBound", lower}, {"upperBound", upper}, {"scalar", scalar}};
    };
    set("TeamLeaderboardEvents_2_2", "pirates",
        {{"eventSchedule", "daily"},
         {"eventTeamConfig", "ships"},
         {"mission", "coins"},
         {"rewards", "first_team"},
         {"userScaleSet", "members"},
         {"eventName", "Pirate Day"}});
    set("EventTeamConfigs_2_4", "ships", {{"eventTeams", {{{"teamName", "Parrots"}}, {{"teamName", "Crabs"}}}}});
    set("LevelGates_2_4", "RDTeamLeaderboardEvent", {{"unlockLevel", 1}});
    set("Missions_2_4", "coins", {{"Action", 0}});
    set("RewardScaleSets_2_1", "first_team", {{"rewardGroup", "thousand"}, {"scaleSet", "first"}});
    set("RewardGroups_2_1", "thousand",
        {{"Rewards", {{{"ItemName", "coins"}, {"QuantityMin", 1000}, {"QuantityMax", 1000}, {"IsScalable", true}}}}});
    set("ScaleSets_2_1", "first", {{"scaleSetEntries", {bracket(1, 1, 1)}}});
    set("ScaleSets_2_1", "members", {{"scaleSetEntries", {bracket(1, 1, 1), bracket(2, 9, 0.5)}}});
    m_server.SetTime(kMidnight + 100);
  }

  struct Player : LeagueGame {
    Player(TeamEventsTest& test, const std::string& name) : LeagueGame(test.m_server, name) {
      game->isConnected = game->isReady = true;
      event = game->m_teamLeaderboardEvents->Get("pirates");
    }
    bool Join() {
      std::optional<bool> isIn;
      event->AssignTeam([&](bool success) { isIn = success; });
      Settle();
      return isIn.value();
    }
    void Win(int coins) {
      game->m_signalsAndStorageController->BroadcastSignal(GameFinishedSignal("cove", coins, 0, 0, 0, 0, 0));
      Settle();
    }
    std::string Team() const {
      const auto team = event->GetTeamForUser();
      return team ? team->m_eventTeamData.teamName : "";
    }
    // "Crabs 50, Parrots 20"
    std::string ReadTeams() {
      std::string rows;
      game->m_leaderboardController->QueryEntriesForLeaderboards(
          {event->GetTeamLeaderboard()}, {"Crabs"}, [&](auto& results) {
            for (auto& row : results.at("Crabs").at(0).Top)
              rows += fmt::format("{} {} ({}), ", row.entityId.value(), row.score, row.data.value());
          });
      Settle();
      return rows;
    }
    std::vector<std::string> CollectPrizes() {
      game->m_leaderboardController->CheckForLeaderboardResults(game->GetUserID());
      Settle();
      std::vector<std::string> letters;
      for (auto& message : game->m_platformInbox->GetUnreadMessages())
        if (message->From() == "Pirate Day") letters.push_back(message->msgData.text);
      return letters;
    }
    std::shared_ptr<TeamLeaderboardEvent> event;
  };

  CapturedLog m_log;
};

}  // namespace

TEST_F(TeamEventsTest, PayByTheRankOfTheTeamAndWithinIt) {
  const std::pair<const char*, int> players[] = {
      {"amara", 2'000'000}, {"ben", 5'000'000}, {"cleo", 1'000'000}, {"dina", 3'000'000}};
  for (auto& [name, coins] : players) {
    Player player(*this, name);
    player.Win(1'000'000);
    EXPECT_EQ(player.Team(), "") << "who has no team scores nothing";
    ASSERT_TRUE(player.Join());
    EXPECT_TRUE(player.event->IsNewAssignment());
    player.Win(coins);
  }
  {
    Player ben(*this, "ben");
    ASSERT_TRUE(ben.Join());
    EXPECT_FALSE(ben.event->IsNewAssignment()) << "he stays in the team that he has";
    EXPECT_EQ(ben.Team(), "Crabs");
    EXPECT_FALSE(ben.event->GetTeam(2));
    EXPECT_EQ(ben.event->GetLeaderboardForTeam(ben.event->GetTeam(0).value()).Name(), "pirates|Parrots|1780272000");
    EXPECT_EQ(ben.ReadTeams(), "Crabs 8000000 (ships,1), Parrots 3000000 (ships,0), ");
    EXPECT_THAT(ben.CollectPrizes(), IsEmpty());

    GoTo(kMidnight + kDay + 100, m_server, ben);
    ben.Win(1'000'000);
    EXPECT_EQ(ben.Team(), "") << "a new day, a new team";
  }
  std::string won;
  for (auto& [name, coins] : players)
    for (auto& letter : Player(*this, name).CollectPrizes()) won += std::string(name) + " " + letter + "; ";
  EXPECT_EQ(won, "ben 1,000 Coins!; dina 500 Coins!; ");
}

TEST_F(TeamEventsTest, PaysAlsoWhenAReplyIsLost) {
  {
    Player amara(*this, "amara");
    ASSERT_TRUE(amara.Join());
    amara.Win(1'000'000);
  }
  m_server.SetTime(kMidnight + kDay + 100);
  Player amara(*this, "amara");
  m_server.Disturb(services::Trouble::LoseReply, "/scoreboard/api/getscore");
  amara.CollectPrizes();
  for (int second = 0; second < 12; ++second) amara.Settle();
  EXPECT_THAT(amara.CollectPrizes(), ElementsAre("1,000 Coins!"));
}

// Who has played before his team was known again may come back when the race is over.
TEST_F(TeamEventsTest, PaysLatePointsOnce) {
  for (const int race : {1, 2}) {
    const int start = kMidnight + 2 * race * kDay;
    m_server.SetTime(start + 100);
    ASSERT_TRUE(Player(*this, "amara").Join());
    {
      Player amara(*this, "amara");
      amara.event->NoteVisit();
      m_server.Disturb(services::Trouble::Fail, "/team", 100);
      amara->m_signalsAndStorageController->BroadcastSignal(GameFinishedSignal("cove", 500'000, 0, 0, 0, 0, 0));
      amara.Win(1'500'000);  // both rounds wait together
      m_server.Calm();
    }
    m_server.SetTime(start + kDay + 100);
    Player amara(*this, "amara");
    if (race == 2) m_server.Disturb(services::Trouble::Fail, "/team");  // so she asks for results first
    for (int second = 0; second < 12; ++second) amara.CollectPrizes();
    EXPECT_THAT(amara.CollectPrizes(), testing::SizeIs(race));
    const auto scores =
        m_server.GetDatabase().Run("SELECT sum(score) FROM scores WHERE entity = 'amara' AND board LIKE 'pirates%'");
    EXPECT_EQ(scores.at(0).Int(0), 2'000'000 * race);
  }
}

TEST_F(TeamEventsTest, TellsOnlyThePlayerHowHisRaceHasEnded) {
  {
    Player amara(*this, "amara");
    ASSERT_TRUE(amara.Join());
    amara.Win(1'000'000);
  }
  m_server.SetTime(kMidnight + kDay + 100);
  Player amara(*this, "amara");
  amara.CollectPrizes();
  EXPECT_TRUE(amara.event->GetUnseenResult());
  MailLumora::player = "ben";  // signs in on her device
  EXPECT_FALSE(amara.event->GetUnseenResult());
}

TEST_F(TeamEventsTest, IsForThoseWhoAreOnLeaderboards) {
  Player amara(*this, "amara");
  amara->isConnected = false;
  EXPECT_FALSE(amara.event->IsResourceActive());
  EXPECT_THAT(amara->m_teamLeaderboardEvents->GetAllLeaderboardEvents(), IsEmpty());
}

TEST_F(TeamEventsTest, StaysClosedWithoutTeams) {
  EXPECT_TRUE(Player(*this, "amara").event->IsResourceActive());
  SetRecord(m_server, "EventTeamConfigs_2_4", "ships", {{"eventTeams", engine::JsonValue::array()}});
  EXPECT_FALSE(Player(*this, "ben").event->IsResourceActive());
}

TEST_F(TeamEventsTest, HasNoTeamWithoutAnAnswer) {
  Player amara(*this, "amara");
  for (auto trouble : {services::Trouble::Fail, services::Trouble::Rubbish, services::Trouble::LoseReply}) {
    m_server.Disturb(trouble, "/team");
    EXPECT_FALSE(amara.Join());
    EXPECT_EQ(amara.Team(), "");
  }
  EXPECT_TRUE(amara.Join());
}

TEST_F(TeamEventsTest, TakesNoTeamOfYesterday) {
  Player amara(*this, "amara");
  m_server.Disturb(services::Trouble::Hang, "/team");
  std::optional<bool> isIn;
  amara.event->AssignTeam([&](bool success) { isIn = success; });
  amara.world.Step(0.1f);
  GoTo(kMidnight + kDay + 100, m_server, amara);
  m_server.Calm();
  amara.Settle();
  EXPECT_EQ(isIn, false);
  EXPECT_EQ(amara.Team(), "");
}

// The tables of today come after the player's things, and may have moved the event.
TEST_F(TeamEventsTest, CountsEarlierRoundsByTheTablesOfToday) {
  SetRecord(m_server, "TeamLeaderboardEvents_2_2", "island_regatta", {{"eventSchedule", "daily"}});
  {
    LeagueGame amara(m_server, "amara");
    amara->isConnected = amara->isReady = true;
    const auto regatta = amara->m_teamLeaderboardEvents->Get("island_regatta");
    regatta->NoteVisit();
    m_server.Disturb(services::Trouble::Fail, "/team", 100);
    amara->m_signalsAndStorageController->BroadcastSignal(GameFinishedSignal("cove", 500'000, 0, 0, 0, 0, 0));
    amara.Settle();
    m_server.Calm();
  }
  m_server.Disturb(services::Trouble::Hang, "/refdata", 100);
  std::jthread calm([this] {
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
    m_server.Calm();
  });
  LeagueGame amara(m_server, "amara");
  amara->isConnected = amara->isReady = true;
  for (int second = 0; second < 12; ++second) amara.Settle();
  const auto regatta = amara->m_teamLeaderboardEvents->Get("island_regatta");
  EXPECT_TRUE(regatta->IsResourceActive());
  EXPECT_TRUE(regatta->GetTeamForUser()) << "asked for with what he had won before";
}

// A player's own score, and what he adds to that of his team.
TEST_F(TeamEventsTest, CountsARoundOnceOnBothBoards) {
  const auto readScores = [](Player& player) {
    std::vector<std::int64_t> scores;
    const std::string team = player.Team();
    player->m_leaderboardController->QueryEntriesForLeaderboards(
        {*player.event->GetUserLeaderboard(), player.event->GetTeamLeaderboard()}, {player->GetUserID(), team},
        [&](auto& results) {
          scores = {results.at(player->GetUserID())[0].Self->score, results.at(team)[1].Self->score};
        },
        {}, 0);
    player.Settle();
    return scores;
  };
  std::int64_t others = 0;  // of his team
  {
    Player amara(*this, "amara");
    ASSERT_TRUE(amara.Join());
    others = readScores(amara).at(1);
    for (auto trouble : {services::Trouble::Fail, services::Trouble::LoseReply, services::Trouble::Rubbish}) {
      m_server.Disturb(trouble, "/scoreboard/api/score");
      amara.Win(1'000'000);
    }
    for (int second = 0; second < 12; ++second) amara.Settle();
    EXPECT_THAT(readScores(amara), ElementsAre(3'000'000, others + 3'000'000));
    m_server.Disturb(services::Trouble::LoseReply, "/scoreboard/api/score", 2);
    amara.Win(1'000'000);
  }
  Player amara(*this, "amara");  // in a new run of the game, in which he has played before his team is known again
  amara.event->NoteVisit();
  m_server.Disturb(services::Trouble::Fail, "/team");
  amara.Win(500'000);
  EXPECT_EQ(amara.Team(), "");
  for (int second = 0; second < 12; ++second) amara.Settle();
  ASSERT_NE(amara.Team(), "");
  EXPECT_THAT(readScores(amara), ElementsAre(4'500'000, others + 4'500'000));
}
