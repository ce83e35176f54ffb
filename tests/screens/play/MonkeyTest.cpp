// Somebody who taps whatever can be tapped, at the worst moments, and still always gets back to the lobby.
#include <gmock/gmock.h>
#include <random>

#include "economy/inventory/InventoryController.h"
#include "economy/levels/ExpUtils.h"
#include "engine/platform/Application.h"
#include "engine/ui/Selectable.h"
#include "kit/ServicesTest.h"
#include "screens/play/Player.h"
#include "screens/round/cards/LMBingoCellView.h"
#include "store/purchases/VexoPaymentProvider.h"

using services::Trouble;

namespace {

class MonkeyTest : public ServicesTest, public testing::WithParamInterface<int> {
 protected:
  // A number from 0 up to, but not including, the limit, which must be above zero. Callers with a
  // list check first that it isn't empty.
  int Draw(int below) { return int(m_draws() % unsigned(below)); }

  void DoAnything() {
    const int choice = Draw(20);
    if (choice == 0) return Note("back"), player.PressBack();
    if (choice == 1) return DisturbServices();
    if (choice == 2) return LookAway();
    if (auto cells = player.FindAll<LMBingoCellView>(); !cells.empty() && choice < 8)
      return player.Tap(cells[std::size_t(Draw(int(cells.size())))]->GetObject());
    auto buttons = player.FindAll<engine::Selectable>();
    std::erase_if(buttons, [&](auto* button) { return !player.IsInSight(button->GetObject()); });
    // In a round with cells in sight, 3 to 7 taps a cell, 8 to 14 waits and 15 to 19 takes a
    // button. The waits, up to 4.9 seconds, let the balls come.
    if (buttons.empty() || (player.Scene() == "Game" && choice < 15)) return player.Pass(float(Draw(50)) / 10);
    auto& object = buttons[std::size_t(Draw(int(buttons.size())))]->GetObject();
    Note(object.GetName());
    // The first tap may destroy the button or switch it off. The handle tells, where a plain
    // reference would be left dangling.
    const engine::Handle tapped = &object;
    player.Tap(object);
    if (choice < 4 && tapped && tapped->IsRunning()) player.Tap(*tapped);  // out of haste
  }
  void LookAway() {
    Note("look away");
    player.world.Pause(true);
    player.world.Pause(false);
  }
  void DisturbServices() {
    static constexpr Trouble kTroubles[] = {Trouble::Fail, Trouble::Hang, Trouble::Rubbish, Trouble::LoseReply};
    const int choice = Draw(8);
    Note(fmt::format("trouble {}", choice));
    // 0 to 3 pick a kind of trouble, 4 stops the services and 5 to 7 repair them, so the monkey
    // can also play on in good order.
    if (choice < 4) return m_server.Disturb(kTroubles[choice], "/", 3);
    if (choice == 4) return m_server.Stop();
    Repair();
  }
  void Repair() {
    m_server.Start();
    m_server.Calm();
  }
  void Note(const std::string& deed) { m_deeds.push_back(player.Scene() + ": " + deed); }

  // Other draws come with --gtest_random_seed.
  std::mt19937 m_draws{unsigned(GetParam() + 100 * GTEST_FLAG_GET(random_seed))};
  std::vector<std::string> m_deeds;
  Player player{m_server};
};

}  // namespace

TEST_P(MonkeyTest, AlwaysGetsBackToTheLobby) {
  player.ComeToLobby();
  auto& inventory = *Player::Game().m_inventory;
  inventory.Transaction("xp", int(ExpUtils::TotalExpForLevel(20)), "gift", "test");
  inventory.Transaction("coins", 10'000'000, "gift", "test");
  std::map<std::string, int> errors;
  for (int trip = 0; trip < 10; ++trip) {
    m_deeds.push_back("trip " + std::to_string(trip + 1));
    // The helpers report a wait in vain by throwing. Catching it here adds the last 60 deeds and
    // the log to the failure, without which a random run could hardly be understood.
    try {
      if (trip % 3 == 2) {  // begin at the summary
        player.ChooseStage("Coconut Cove");
        // This happens on trips 2, 5 and 8, for which the formula gives 1, 2 and 1.
        player.StartRound(Cards(trip % 2 + 1));
        player.PlayRound();
      }
      for (int deed = 0; deed < 40; ++deed) {
        DoAnything();
        if (Draw(3) == 0) player.Pass(float(Draw(20)) / 10);
        engine::ForgetQuitRequest();
      }
      // Whoever is paying waits for the store's answer, which may take minutes.
      if (trip % 2 == 0 || Player::Game().m_paymentProvider->PurchaseInProgress()) Repair();
      // On odd trips the way may have to be found amid the troubles. They end before the coins are
      // compared, since that needs services that answer.
      player.FindWayToLobby();
      Repair();
      EXPECT_EQ(player.CoinsAtServices(), player.Coins()) << "after trip " << trip;
    } catch (const std::exception& error) {
      std::string deeds;
      if (m_deeds.size() > 60) m_deeds.erase(m_deeds.begin(), m_deeds.end() - 60);
      for (auto& deed : m_deeds) deeds += deed + "\n";
      for (auto& line : player.log.Take()) deeds += line.substr(0, 200) + "\n";
      FAIL() << error.what() << " after\n" << deeds;
    }
    // Errors don't fail the test. They are cut to 150 characters behind the prefix, counted by
    // text and printed at the end.
    for (auto& line : player.log.Take())
      if (line.starts_with("error: ")) ++errors[line.substr(7, 150)];
  }
  for (auto& [error, count] : errors) fmt::print("The game complained {} times: {}\n", count, error);
}

// The end is excluded, so there are three runs: 1, 2 and 3. With a random seed of 2 they draw from
// 201, 202 and 203, so different seeds never share a run.
INSTANTIATE_TEST_SUITE_P(Seeds, MonkeyTest, testing::Range(1, 4));
