/*
 * Checks the growing jackpot value and the view that shows it. The data tests work from the times
 * of the last and the next win relative to a fixed server time. The view test builds a small
 * scene, lets time pass over a win and then cuts the connection.
 */
#include "engine/base/Random.h"
#include "kit/ScreenGame.h"
#include "kit/TestResources.h"
#include "spare/JackpotView.h"

namespace {

constexpr int kNow = RealGame::kServerTime;

std::shared_ptr<JackpotEventData> Make(double last, double next, float seconds = 1800) {
  return std::make_shared<JackpotEventData>(JackpotEventData::Rules{"MiniTest", 100, seconds, 900, 900},
                                            JackpotEventData::Win{"Last", last}, JackpotEventData::Win{"Next", next});
}

}  // namespace

TEST(JackpotEventDataTest, GrowsFromTheLastWin) {
  ScreenGame game;
  struct {
    double last, next;
    float seconds;
    int amount;
    const char* winner;
  } const cases[]{
      {kNow, kNow + 25, 1800, 10000, "Last"},        {kNow - 900, kNow + 25, 1800, 15000, "Last"},
      {kNow - 900, kNow - 180, 1800, 11000, "Next"}, {kNow - 900, kNow + 25, 10000, 10900, "Last"},
      {kNow + 5, kNow + 25, 1800, 0, "Last"},
  };
  for (auto& c : cases) {
    const auto jackpot = Make(c.last, c.next, c.seconds);
    EXPECT_EQ(jackpot->GetCurrentJackpotValue().amount, c.amount);
    EXPECT_EQ(jackpot->GetLastBotWinName(), c.winner);
    EXPECT_EQ(jackpot->IsPayoutValid(), c.amount > 0);
  }
  EXPECT_FALSE(Make(kNow - 3000, kNow - 1000)->IsPayoutValid()) << "nobody has told of the next winner";
}

TEST(JackpotViewTest, CountsUpUntilTheNetworkIsGone) {
  ScreenGame game;
  TestResources resources(game.home);
  // The path must match the jackpotTimerTemplate "test/jackpot" named in the panel below.
  resources.Ship("templates/test/jackpot.scene", R"(TestPot: 300x80
  + JackpotTimer jackpotAmountText=Amount jackpotType=Name jackpotWinnerName=Winner
  Amount: fill
    + LMText
  Name: fill
    + LMText
  Winner: fill
    + LMText
)");
  game.Open("Lobby");
  auto panel = engine::ReadSceneText(R"(Pots: 600x200
  + JackpotView jackpotContainer=All jackpotTimersParent=All jackpotTimerTemplate=test/jackpot jackpotOfflineIcon=Offline hideJackpotWhenOffline
  All: fill
  Offline: off
)",
                                     "test");
  engine::Object::Enter(std::move(panel.front()))
      ->Get<JackpotView>()
      ->Initialize({Make(game->GetTime() - 900, game->GetTime() + 9)});
  EXPECT_EQ(game.Text("TestPot/Amount"), "15,000");
  EXPECT_EQ(game.Text("TestPot/Name"), "MiniTest");
  // The next win was 9 seconds away, so it is now about a second old and the pot has restarted
  // near 10,005. Only the first four characters are compared, which leaves room for a few seconds
  // more.
  game.Pass(10);
  EXPECT_EQ(game.Text("TestPot/Winner"), "Next");
  EXPECT_EQ(game.Text("TestPot/Amount").substr(0, 4), "10,0");
  EXPECT_FALSE(game.Find("Pots/Offline"));
  game.GoOffline();
  // Offline, the view swaps its container for the icon, as hideJackpotWhenOffline is set in the
  // scene.
  game.Pass(12);
  EXPECT_TRUE(game.Find("Pots/Offline"));
  EXPECT_FALSE(game.Find("Pots/All"));
}
