// What a player has won arrives, once, whenever his game ends and whatever the network does: scores on all boards, the
// club's points, and the prizes of all that is over. He has two devices, and sometimes no network from the start on. A
// ledger outside of the game says what there should be.
//
//   LUMORA_PLAYERS=100 test_ledger     // a thousand deaths, by hand
#include <cstdlib>
#include <fstream>
#include <gmock/gmock.h>
#include <map>
#include <set>
#include <spawn.h>
#include <sys/wait.h>

#include "core/FileEncryption.h"
#include "engine/base/Random.h"
#include "kit/ServicesTest.h"
#include "ledger/Visit.h"
#include "services/Players.h"
#include "services/ReferenceTables.h"

using services::Trouble;

namespace {

constexpr int kDay = 86'400;
constexpr const char* kNowhere = "http://127.0.0.1:9";
constexpr std::int64_t kFirstDay = 1'780'272'000 + 1'000;  // a Monday in June 2026

int CountPlayers() {
  const char* wanted = std::getenv("LUMORA_PLAYERS");
  return wanted ? std::atoi(wanted) : 1;
}

class LedgerTest : public ServicesTest, public testing::WithParamInterface<int> {
 protected:
  using Sums = std::map<std::string, std::int64_t>;  // by board, or by what else is counted

  // A race each day, and each week a fair in which clubs compete. Every place wins something.
  LedgerTest() {
    const auto set = [this](const char* table, const char* reference, const engine::JsonValue& fields) {
      services::ReferenceTables::Change(m_server.GetDatabase(), table, reference, fields);
    };
    const engine::JsonValue everybody = {{{"lowerBound", 1}, {"upperBound", 1'000'000}, {"scalar", 1}}};
    for (const char* ranks :
         {"everybody", "rank_prizes", "rank_prizes_weekly", "medals_of_the_day", "medals_of_the_week"})
      set("ScaleSets_2_1", ranks, {{"scaleSetEntries", everybody}});
    set("RewardGroups_2_1", "thousand",
        {{"Rewards", {{{"ItemName", "coins"}, {"QuantityMin", 1000}, {"QuantityMax", 1000}, {"IsScalable", true}}}}});
    set("RewardScaleSets_2_1", "thousand", {{"rewardGroup", "thousand"}, {"scaleSet", "everybody"}});
    for (const char* gate : {"RDCollectionEvent", "RDTeamLeaderboardEvent", "ce_leaderboards"})
      set("LevelGates_2_4", gate, {{"unlockLevel", 1}});
    set("Missions_2_4", "coins", {{"Action", 0}});
    set("EventTeamConfigs_2_4", "ships", {{"eventTeams", {{{"teamName", "Parrots"}}, {{"teamName", "Crabs"}}}}});
    set("TeamLeaderboardEvents_2_2", "pirates",
        {{"eventSchedule", "daily"},
         {"eventTeamConfig", "ships"},
         {"mission", "coins"},
         {"rewards", "thousand"},
         {"userScaleSet", "everybody"},
         {"eventName", "Pirate Day"}});
    set("Features_2_1", "enable_club_collection_leaderboards", {{"enabled", true}});
    set("CollectionEvents_2_4", "fair",
        {{"eventDataSet", "fair"}, {"eventArtSet", "fair"}, {"eventSchedule", "weekly"}});
    set("CollectionEventArtSets_2_4", "fair", {{"assetBundle", "fair_art"}, {"displayName", "Fair"}});
    set("CollectionEventDataSets_2_1", "fair",
        {{"rewardDistributor", "points_on_cards"},
         {"hasUserLeaderboard", true},
         {"hasClubLeaderboard", true},
         {"m_basicLeaderboardRewards", "thousand"},
         {"m_clubLeaderboardRewards", "thousand"},
         {"m_clubUserScaleSet", "everybody"}});
    m_server.SetTime(kFirstDay);
  }

  // ---------- what happens to him

  void LiveOn(int deaths) {
    Visit({});
    for (int death = 1; death <= deaths && !HasFailure(); ++death) {
      SCOPED_TRACE(fmt::format("death {}", death));
      const int draw = m_random.Int(0, 10);
      if (draw < 4)
        m_server.Disturb(std::array{Trouble::Fail, Trouble::LoseReply, Trouble::Rubbish, Trouble::LoseReply}[draw], "/",
                         4);
      const bool isAtEnd = m_random.Int(0, 3) == 0;
      if (m_random.Int(0, 5) == 0)  // several rounds wait together, also for a team
        for (const char* path : {"/inventory", "/team"}) m_server.Disturb(Trouble::Fail, path, 100);
      if (m_random.Int(0, 4) == 0 && m_known.contains(m_device)) Visit({.services = kNowhere, .isOffline = true});
      Visit({.isOffline = draw == 9,
             .moment = isAtEnd              ? "round"
                       : m_random.Int(0, 2) ? "request"
                                            : "answer",
             .count = isAtEnd ? m_random.Int(1, 6) : m_random.Int(1, 60),
             .microseconds = m_random.Int(0, 4) ? m_random.Int(0, 3'000) : m_random.Int(0, 300'000)});
      m_server.Calm();
      if (m_random.Int(0, 2) == 0) m_device = m_device == "phone" ? "tablet" : "phone";
      if (death % 4 == 0) PassTime();
    }
    Visit({});
    const std::int64_t now = m_server.Time();
    Compare();
    m_server.SetTime(now + 9 * kDay);
    Visit({});
    ComparePrizes();
  }
  // All has arrived before a day ends. Once in a while the clock is wrong for one start.
  void PassTime() {
    Visit({});
    const std::int64_t now = m_server.Time();
    if (m_random.Int(0, 2) == 0) {
      m_server.SetTime(now + std::array{-20, -2, 3}[std::size_t(m_random.Int(0, 3))] * kDay);
      Visit({});
    }
    m_server.SetTime(now + m_random.Int(0, 2) * kDay);
  }

  void Visit(VisitPlan plan) {
    if (plan.services.empty()) plan.services = m_server.Url();
    plan.player = "amara";
    plan.token = services::IssueAccessToken(m_server, plan.player);
    plan.home = m_home.Path() / m_device;
    plan.ledger = m_home.Path() / "ledger";
    plan.firstLine = int(ReadLedger().size());
    plan.time = int(m_server.Time());
    std::filesystem::create_directories(plan.home);
    std::string words[] = {"test_ledger", "visit", engine::ToJson(plan)};
    char* pointers[] = {words[0].data(), words[1].data(), words[2].data(), nullptr};
    pid_t process = 0;
    ASSERT_EQ(posix_spawn(&process, "/proc/self/exe", nullptr, nullptr, pointers, environ), 0);
    int end = 0;
    waitpid(process, &end, 0);
    const bool isKilled = WIFSIGNALED(end) && WTERMSIG(end) == SIGALRM;
    if (plan.moment.empty()) m_known.insert(m_device);
    EXPECT_TRUE(plan.moment.empty() ? WIFEXITED(end) && !WEXITSTATUS(end) : isKilled) << end;
  }

  // ---------- what must hold

  struct Line {
    int before = 0;  // the number of the line that it was written after
    std::string name;
    int amount = 0;
  };
  std::vector<Line> ReadLedger() const {
    std::vector<Line> lines(1);
    std::ifstream file(m_home.Path() / "ledger");
    int number = 0;
    for (Line line; file >> number >> line.before >> line.name >> line.amount;) lines.push_back(line);
    return lines;
  }
  Sums ReadWon() {
    const auto ledger = ReadLedger();
    const auto carrier = m_server.GetDatabase().Run("SELECT traits ->> 'line' FROM items WHERE reference = 'ledger'");
    Sums won;
    for (std::size_t line = std::size_t(carrier.at(0).Int(0)); line > 0; line = std::size_t(ledger.at(line).before))
      won[ledger[line].name] += ledger[line].amount;
    return won;
  }
  Sums Read(const std::string& query) {
    Sums sums;
    for (auto& row : m_server.GetDatabase().Run(query)) sums[row.Text(0)] += row.Int(1);
    return sums;
  }
  void Compare() {
    Sums counted = Read(
        "SELECT name, score FROM scores JOIN scoreboards ON name = scores.board"
        " WHERE scoreboards.board ->> 'source' NOT IN ('', 'leaderboard_event_user')");
    counted.merge(
        Read("SELECT 'league_points', max(points) FROM league_points WHERE entity ="
             " (SELECT club FROM club_members WHERE player = 'amara') GROUP BY season"));
    counted.merge(
        Read("SELECT 'club_xp', club ->> 'experience' FROM clubs WHERE id ="
             " (SELECT club FROM club_members WHERE player = 'amara')"));
    EXPECT_EQ(counted, ReadWon());
    EXPECT_EQ(Read("SELECT 'his part', score FROM scores JOIN scoreboards ON name = scores.board"
                   " WHERE scoreboards.board ->> 'source' = ''")["his part"],
              counted["league_points"]);
  }
  void ComparePrizes() {
    const std::string ended = " AND ends <= " + std::to_string(m_server.Time());
    const Sums due = Read(
        "SELECT name, 1 FROM scores JOIN scoreboards ON name = scores.board WHERE entity = 'amara'"
        " AND scoreboards.board ->> 'source' != ''" +
        ended);
    const Sums paid = Read(
        "SELECT src, max(count) FROM (SELECT data ->> 'src' AS src, count(*) AS count FROM messages"
        " WHERE player = 'amara' AND type = 'inbox_reward_message' GROUP BY src, data ->> 'item')"
        " JOIN scoreboards ON name = src GROUP BY src");
    EXPECT_EQ(paid, due);
    fmt::print("{} lines, {} prizes\n", ReadLedger().size() - 1, due.size());
  }

  std::string m_device = "phone";  // or his tablet
  std::set<std::string> m_known;   // those on which he can play without the services
  engine::SeededRandom m_random{std::uint64_t(GetParam())};
};

}  // namespace

TEST_P(LedgerTest, AllThatWasWonArrivesOnce) { LiveOn(CountPlayers() > 1 ? 12 : 4); }

INSTANTIATE_TEST_SUITE_P(Players, LedgerTest, testing::Range(1, 1 + CountPlayers()));

int main(int count, char** words) {
  if (count == 3 && std::string_view(words[1]) == "visit") return Visit(engine::FromJson<VisitPlan>(words[2]));
  testing::InitGoogleTest(&count, words);
  return RUN_ALL_TESTS();
}
