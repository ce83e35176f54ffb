// From a round to the goals that it has finished, and back to where the player came from.
#include <gmock/gmock.h>

#include "economy/inventory/InventoryController.h"
#include "economy/levels/ExpUtils.h"
#include "economy/signals/GameFinishedSignal.h"
#include "economy/signals/SignalsAndStorageController.h"
#include "kit/ServicesTest.h"
#include "screens/play/Player.h"

namespace {

class GoalsPlayTest : public ServicesTest {
 protected:
  void Collect() {
    player.WaitFor("a goal to collect", [&] { return player.Scene() == "Goals" && player.Find("Collect"); });
    player.Pass(1);
    // A goal may pay in coins or in gems, so both are added up and either makes the sum grow.
    const auto wallet = [&] { return player.Coins() + Player::Game().m_inventory->QuantityOfItem("tokens"); };
    const int before = wallet();
    player.Tap("Collect");
    player.WaitFor("what it brings", [&] { return player.FindPopup(); });
    player.ClosePopups();
    EXPECT_GT(wallet(), before);
    // The reward must be booked at the services as well, not just shown on the device.
    EXPECT_EQ(player.CoinsAtServices(), player.Coins());
  }
  // The goals are opened from two places, and going back must lead to the right one: the setup of
  // a game after a round, otherwise the lobby.
  void GoBackTo(const std::string& scene) {
    player.Tap("TopBar/Back");
    player.WaitFor(scene, [&] { return player.Scene() == scene; });
  }
  Player player{m_server};
};

}  // namespace

TEST_F(GoalsPlayTest, AreCollectedFromTheSummaryAndFromTheLobby) {
  player.ComeToLobby();
  Player::Game().m_inventory->Transaction("xp", int(ExpUtils::TotalExpForLevel(8)), "gift", "test");
  player.ChooseStage("Coconut Cove");
  player.StartRound(Cards::Fifteen);
  auto& signals = *Player::Game().m_signalsAndStorageController;
  // Reports finished games on two stages while the round still runs, so that goals are complete by
  // the time of the summary. Enough must be finished for two visits, as each one collects a single
  // goal.
  for (const char* stage : {"stage_1_ref", "castle_dream"})
    signals.BroadcastSignal(GameFinishedSignal(stage, 1'000'000, 100, 100, 100, 0, 0));
  player.PlayRound();
  player.ClosePopups();
  player.WaitFor("the notice", [&] { return player.Find("Toaster/Goals"); });
  player.Pass(1);
  player.Tap("Toaster/Goals");
  Collect();
  GoBackTo("GameSetup");
  player.FindWayToLobby();
  player.Tap("Bottom/Goals");
  Collect();
  GoBackTo("Lobby");
}
