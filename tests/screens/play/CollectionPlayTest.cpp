// A collection event through its week: points won in a round, redeemed three times in one visit, a restart, the end
// with the board's prize, and the next event.
#include <gmock/gmock.h>

#include "accounts/inbox/PlatformInbox.h"
#include "economy/inventory/InventoryController.h"
#include "economy/levels/ExpUtils.h"
#include "events/collections/CollectionEvents.h"
#include "kit/ServicesTest.h"
#include "screens/lobby/LobbyFeaturedViewItem.h"
#include "screens/play/Player.h"

namespace {

class CollectionPlayTest : public ServicesTest {
 protected:
  void SetTime(const char* time) { m_server.SetTime(engine::DateTime::Parse(time).value().ToUnix()); }
  // Looks in the game that runs now, so the result must not be kept beyond a restart.
  static CollectionEvent& Event(const std::string& reference) {
    return *Player::Game().m_collectionEvents->Get(reference);
  }
  // By its banner in the lobby.
  static void OpenEvent(Player& player, const std::string& name) {
    engine::Object* banner = nullptr;
    player.WaitFor("the banner of " + name, [&] {
      player.ClosePopups();
      for (auto* item : player.FindAll<LobbyFeaturedViewItem>())
        if (engine::FindInScope(item->GetObject(), "Title")->Get<engine::Text>()->GetText().starts_with(name))
          banner = engine::FindInScope(item->GetObject(), "Button");
      // The banners move, so finding the right one isn't enough: the tap waits until its button
      // stands within one unit of the middle of the row. Popups that turn up meanwhile are closed
      // at each look.
      return banner && std::abs(banner->GetPosition().x - player.Find("Bottom/Featured")->GetPosition().x) < 1;
    });
    player.Tap(*banner);
    player.WaitFor("its screen", [&] { return player.Scene() == "CollectionEvent" && player.Find("Points/Add"); });
    player.Pass(1);
  }
};

}  // namespace

TEST_F(CollectionPlayTest, LivesItsWeek) {
  SetTime("2027-01-01T12:00:00Z");
  // Lives outside the blocks, since each block ends with the end of its player and so of the
  // program. The number is compared after the restart.
  int redeemed = 0;
  {
    Player player(m_server);
    player.ComeToLobby();
    player.Connect();
    player.FindWayToLobby();
    auto& inventory = *Player::Game().m_inventory;
    inventory.Transaction("xp", int(ExpUtils::TotalExpForLevel(5)), "gift", "test");
    // The event counts as active only when its art is there, and the round must not be played
    // before that.
    player.WaitFor("the event's art", [&] { return Event("carnival_event").IsResourceActive(); });

    player.ChooseStage("Coconut Cove");
    player.StartRound(Cards::Fifteen);
    player.PlayRound();
    const int won = Event("carnival_event").GetUnmergedPoints();
    EXPECT_GT(won, 0);
    player.FindWayToLobby();

    OpenEvent(player, "Carnival Week");
    const auto path = Event("carnival_event").GetPath();
    for (int prize = 0; prize < 3; ++prize) {
      const int more = prize == 2 ? 4000 : 0;  // for one of the first ten places on the board
      // Tops the points up to the next tier. With a cost of 500, 200 points redeemed and 120
      // waiting, 180 are missing. Costs are totals from the start of the path, so what was
      // redeemed earlier counts, too. If the round brought enough, nothing is added.
      const int missing = more + path.GetTierCost(prize) - Event("carnival_event").GetMergedPoints() -
                          Event("carnival_event").GetUnmergedPoints();
      inventory.Transaction("carnival_event_point_unmerged", std::max(missing, 0), "gift", "test");
      // Moves the waiting points over to the redeemed ones, which brings the prize.
      player.Tap("Points/Add");
      player.WaitFor("the prize", [&] { return player.FindPopup(); });
      player.ClosePopups();
      player.Pass(1);
    }
    redeemed = Event("carnival_event").GetMergedPoints();
    EXPECT_GE(redeemed, path.GetTierCost(2));
    EXPECT_EQ(player.CoinsAtServices(), player.Coins());
    player.FindWayToLobby();
  }
  SetTime("2027-01-06T12:00:00Z");
  {
    Player player(m_server);
    player.ComeToLobby();
    EXPECT_TRUE(Event("carnival_event").IsResourceActive());
    EXPECT_EQ(Event("carnival_event").GetMergedPoints(), redeemed);
    // Points redeemed before the restart must not come back as waiting ones, or they could be
    // redeemed twice.
    EXPECT_EQ(Event("carnival_event").GetUnmergedPoints(), 0);
  }
  SetTime("2027-01-07T12:00:00Z");
  Player player(m_server);
  player.ComeToLobby();
  EXPECT_FALSE(Event("carnival_event").IsResourceActive());
  player.WaitFor("the prize of the board", [&] {
    // The prize arrives as a letter, known by the event's reference in its data. It may take a
    // while, so it is waited for.
    return std::ranges::any_of(Player::Game().m_platformInbox->GetUnreadMessages(), [](auto& message) {
      return message->msgData.data.find("carnival_event|user|") != std::string::npos;
    });
  });
  OpenEvent(player, "Summit Fever");
}
