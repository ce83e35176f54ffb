// Rounds that win a bonus game, and players who can't wait, lose the network or switch the device off.
#include <gmock/gmock.h>

#include "bingo/round/BonusRoundSummaryData.h"
#include "bingo/round/LMGameLogicConfig.h"
#include "economy/inventory/InventoryController.h"
#include "economy/levels/ExpUtils.h"
#include "engine/ui/Selectable.h"
#include "kit/ServicesTest.h"
#include "refdata/LMDataStoreController.h"
#include "refdata/records/PowerupRecords.h"
#include "screens/play/Player.h"

namespace {

class BonusGameTest : public ServicesTest {
 protected:
  // Replaces the player while the services keep running, so a second call in a test is a restart
  // of the program with the same account data.
  void Start() {
    player.emplace(m_server);
    player->ComeToLobby();
  }
  // Where cards daub themselves.
  void ReachLevelFive() {
    Player::Game().m_inventory->Transaction("xp", int(ExpUtils::TotalExpForLevel(5)), "gift", "test");
  }
  // Every power-up fills the meter.
  void WinBonusGame(const std::string& stage) {
    auto& table = *static_cast<LMDataStoreController*>(Player::Game().m_dataStoreController)->Data().PowerupSlots_2_1;
    std::vector<RDPowerupSlot> slots;
    for (auto& slot : table.GetDocuments()) {
      slots.push_back(*slot);
      // A single entry with probability 1 replaces whatever the slot could give, so chance has no
      // say in which power-up comes.
      slots.back().powerupReferences = {{.configReference = "BonusRoundTile", .probability = 1}};
    }
    // Must be in place before the round starts, which is why the stage is chosen afterwards.
    table.SetDocuments(slots);
    player->ChooseStage(stage);
    player->StartRound(Cards::Fifteen);
    // The config belongs to the running round, so it can be changed only once that has started.
    // With one point needed, the first power-up is enough.
    Player::Game().m_gameLogicConfig->m_pointsNeededForBonus = 1;
    player->WaitFor("the bonus game",
                    [&] { return player->Scene() == "PrizeWheel" || player->Scene() == "FiftyFifty"; });
    // What the player has on reaching the bonus game. Both tests measure the payout against this
    // sum.
    m_roundPaid = player->Coins();
  }
  // Places that the present scene lacks are skipped, so this serves both kinds of bonus game.
  // Going back is tried first.
  void TapEverything() {
    player->PressBack();
    for (const char* place : {"Side", "Left", "Right", "Winnings", "TopBar/Portrait"})
      if (auto* part = player->Find(place))
        for (auto* button : part->GetAllInChildren<engine::Selectable>())
          if (Player::IsInSight(button->GetObject())) player->Tap(button->GetObject());
  }

  std::optional<Player> player;
  int m_roundPaid = 0;
};

}  // namespace

TEST_F(BonusGameTest, IsPaidOnceWhateverIsTapped) {
  Start();
  ReachLevelFive();
  for (const char* stage : {"Coconut Cove", "Castle Dream"})
    for (bool isOnline : {true, false}) {
      SCOPED_TRACE(fmt::format("{}, {}", stage, isOnline ? "online" : "offline"));
      WinBonusGame(stage);
      if (!isOnline) m_server.Stop();
      player->WaitFor("the summary", [&] {
        // Asked before anything is tapped, so that the summary's own buttons are left alone. Until
        // then each look at the condition taps everything again.
        if (player->Scene() == "GameSummary") return true;
        TapEverything();
        return false;
      });
      const auto bonus = Player::Game().m_lastBonusRoundSummary;
      EXPECT_FALSE(bonus->m_summarizedRewards.empty());
      // An exact sum: a second payout, or one lost with the network, would both show here.
      EXPECT_EQ(player->Coins(), m_roundPaid + bonus->GetCoinPayout());
      m_server.Start();
      player->WaitFor("the network", [] { return Player::Game().IsOnline(); });
      player->WaitFor("the end of the count", [&] { return player->Find("Replay"); });
      player->GoToLobby();
      // After an offline round this also proves that the payout has reached the services once they
      // were back.
      EXPECT_EQ(player->CoinsAtServices(), player->Coins());
    }
}

TEST_F(BonusGameTest, PaysNothingWhenTheProgramEndsBefore) {
  Start();
  ReachLevelFive();
  WinBonusGame("Coconut Cove");
  player->Pass(2);
  player->Tap("Side/Spin");
  player->Pass(9);  // the wheel has shown what it would bring
  // Ends the program after the spin but before the payout. The next start must find the coins as
  // they were before the wheel.
  player.reset();
  Start();
  EXPECT_EQ(player->Coins(), m_roundPaid);
}
