// Whole rounds in the real game, played by a machine.
#include <gmock/gmock.h>
#include <set>

#include "bingo/round/LMGameSummaryData.h"
#include "economy/inventory/InventoryController.h"
#include "economy/levels/ExpUtils.h"
#include "kit/ServicesTest.h"
#include "screens/play/Footprint.h"
#include "screens/play/RoundLog.h"
#include "stages/StagesController.h"

using services::Trouble;

namespace {

// Gives each test a new player at the local services and counts what the game complains of.
// ReadLog gathers the complaints and TearDown prints them, but they fail no test.
class PlayTest : public ServicesTest {
 protected:
  void TearDown() override {
    ReadLog();
    for (auto& [error, count] : m_errors) fmt::print("The game complained {} times: {}\n", count, error);
  }
  // The 7 characters of "error: " are cut off and at most 60 of the rest are kept, so messages
  // that differ only further on count as one.
  void ReadLog() {
    for (auto& line : player.log.Take())
      if (line.starts_with("error: ")) ++m_errors[line.substr(7, 60)];
  }
  void Give(const std::string& item, int quantity) {
    Player::Game().m_inventory->Transaction(item, quantity, "gift", "test");
  }
  // The server belongs to the base class, so it is there before the player is made and outlives
  // him.
  Player player{m_server};
  std::map<std::string, int> m_errors;
};

}  // namespace

TEST_F(PlayTest, ARoundFromTheCoinsPaidToTheTalliesOnTheBus) {
  player.ComeToLobby();
  const int before = player.Coins();
  RoundLog log(player);
  player.ChooseStage("Coconut Cove");
  player.StartRound(Cards::ByHand);
  player.PlayRound();
  const auto& round = *Player::Game().m_lastGameSummary;
  fmt::print("{}", log.Text());

  EXPECT_EQ(log.Count("called "), 10);
  // The summary holds his coins after the round is paid: with 5000 before, 600 go and it has to
  // say 4400.
  EXPECT_EQ(round.m_prevCoins, before - 600);
  EXPECT_GE(player.Coins(), round.m_prevCoins + round.GetTotalCoinsWon());
  EXPECT_EQ(log.Count("on the bus: PlayBingoRounds 1"), 1);
  EXPECT_EQ(player.CoinsAtServices(), player.Coins());
}

TEST_F(PlayTest, AStageThatDoesntShipIsFetchedAndPlayed) {
  player.ComeToLobby();
  const auto stage = Player::Game().m_stages->Get("coral_kingdom");
  player.WaitFor("its art", [&] { return stage->IsDownloaded(); });
  Give("xp", int(ExpUtils::TotalExpForLevel(10)));
  player.ChooseStage("Coral Kingdom");
  player.StartRound(Cards::ByHand);
  EXPECT_EQ(Player::Game().m_gameLogicConfig->m_stage, stage);
}

TEST_F(PlayTest, ARoundEndsBeforeALongPauseAsksForARestart) {
  player.ComeToLobby();
  player.ChooseStage("Coconut Cove");
  player.StartRound(Cards::ByHand);
  player.world.Pause(true);
  // The clock jumps by 660 seconds, which is 11 minutes, while the world is paused, so the game
  // finds a long pause when it wakes. The restart may come only once the round is over.
  engine::HoldDeviceClock(engine::DeviceUtcNow() + engine::TimeSpan::Seconds(660));
  player.world.Pause(false);
  player.Pass(2);
  EXPECT_FALSE(player.FindPopup()) << "the cards can be reached";
  player.PlayRound();
  player.WaitFor("the restart", [this] { return player.Scene() == "Splash"; });
  // The player's destructor doesn't let go of this clock, so the test does.
  engine::HoldDeviceClock({});
}

TEST_F(PlayTest, TwentyRoundsLeaveNothingBehind) {
  enum Services { Well, Gone, Failing, Slow };
  enum End { Finish, Again, Leave };
  struct Round {
    const char* stage;
    Cards cards;
    Services services = Well;
    End end = Finish;
  };
  static constexpr Round kRounds[]{
      {"Coconut Cove", Cards::ByHand},
      {"Castle Dream", Cards::Two, Well, Again},
      {"Magma Peak", Cards::Fifteen, Gone},
      {"Coral Kingdom", Cards::ByHand, Well, Leave},
      {"Aurora Bay", Cards::Fifteen, Failing},
      {"Coconut Cove", Cards::Fifteen, Gone, Leave},
      {"Castle Dream", Cards::Fifteen, Slow},
      {"Magma Peak", Cards::Two, Well, Leave},
      {"Coral Kingdom", Cards::Two, Gone, Again},
      {"Aurora Bay", Cards::ByHand, Slow, Leave},
  };
  player.ComeToLobby();
  Give("xp", int(ExpUtils::TotalExpForLevel(20)));
  Give("coins", 10'000'000);
  // Has to run before the coins are compared, since changes made during the trouble reach the
  // services only after it.
  auto repair = [&] {
    m_server.Start();
    m_server.Calm();
    player.WaitFor("the network", [] { return Player::Game().IsOnline(); });
  };
  std::vector<Footprint> footprints;
  // One pass over kRounds is 12 rounds, as two of its 10 entries play again. After the first pass,
  // played is 12 and still below 20, so a second one follows and it ends at 24 with 20 footprints.
  for (int played = 0; played < 20;) {
    for (auto& round : kRounds) {
      SCOPED_TRACE(fmt::format("round {} at {}", ++played, round.stage));
      player.ChooseStage(round.stage);
      // The trouble starts after the stage is chosen and before the round, so that the start of
      // the round falls into it.
      if (round.services == Gone) m_server.Stop();
      if (round.services == Failing) m_server.Disturb(Trouble::Fail, "/", 1000);
      if (round.services == Slow) m_server.Disturb(Trouble::Hang, "/inventory");
      player.StartRound(round.cards);
      if (round.end == Leave) {
        player.Pass(20);
        player.LeaveRound();
        repair();
      } else {
        player.PlayRound();
        if (round.end == Again) {
          player.Replay();
          player.PlayRound();
          ++played;
        }
        repair();
        player.GoToLobby();
      }
      EXPECT_EQ(player.CoinsAtServices(), player.Coins());
      ReadLog();
      m_server.TakeCalls();
      player.Pass(5);  // sounds and motions come to their end
      footprints.push_back(Footprint::Measure(player));
      fmt::print("{:2} rounds, {:13}: {}\n", played, round.stage, footprints.back().Text());
    }
  }
  // Things that are made once are there after the first ten rounds.
  const auto &middle = footprints[footprints.size() / 2 - 1], &last = footprints.back();
  // Of 20 footprints, the middle one is index 9, the end of the first pass. Both follow the same
  // entry, Aurora Bay left early, so they can be compared directly.
  EXPECT_EQ(last.objects, middle.objects);
  EXPECT_EQ(last.sounds, middle.sounds);
  EXPECT_LT(last.kilobytes, middle.kilobytes * 1.03);
}

TEST_F(PlayTest, AnyServiceMayFailWhileTheGameStarts) {
  player.ComeToLobby();
  Give("coins", 500);
  // CoinsAtServices gives the gift time to arrive, so this is the sum that has to survive the
  // restarts.
  const int coins = player.CoinsAtServices();
  auto restart = [&] {
    Player::Game().ResetToLoginLoadState();
    player.Frame();
  };
  // Earlier calls are taken away first. Then a restart without trouble shows which paths the game
  // calls on its way to the lobby, and the set keeps each of them once.
  m_server.TakeCalls();
  restart();
  player.FindWayToLobby();
  std::set<std::string> paths;
  for (auto& call : m_server.TakeCalls()) paths.insert(call.path);

  for (auto& path : paths) {
    for (auto trouble : {Trouble::Fail, Trouble::Hang}) {
      SCOPED_TRACE(fmt::format("{} in trouble {}", path, int(trouble)));
      m_server.Disturb(trouble, path);
      restart();
      // Ten seconds pass in trouble before the services are well again. From wherever the game
      // stands then, it has to reach the lobby.
      player.Pass(10);
      m_server.Calm();
      player.FindWayToLobby();
      EXPECT_EQ(player.Coins(), coins);
      EXPECT_EQ(player.CoinsAtServices(), coins);
    }
  }
}
