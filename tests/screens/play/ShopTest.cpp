// Buying in the real game, over the local services.
#include <gmock/gmock.h>

#include "core/web/VexoTimeController.h"
#include "economy/inventory/InventoryController.h"
#include "kit/ServicesTest.h"
#include "screens/base/BoughtPopup.h"
#include "screens/play/Player.h"
#include "screens/store/FullStoreView.h"
#include "store/catalogue/Stores.h"
#include "ui/popups/OkPopup.h"
#include "ui/texts/LMText.h"

using services::Trouble;
using testing::HasSubstr;

namespace {

// An event that lends everybody a VIP tier ends with the day.
class LastEvening : public ServicesTest {
 protected:
  // Runs before the members of derived fixtures are built, so the player in ShopTest starts his
  // game a quarter of an hour before midnight.
  LastEvening() { m_server.SetTime(ReadTime("2027-01-07T23:45:00Z")); }
  static int ReadTime(const char* utc) { return engine::DateTime::Parse(utc).value().ToUnix(); }
};

class ShopTest : public LastEvening {
 protected:
  // Every test here begins in the lobby with the platform's store ready, so a purchase that fails
  // does so for the reason the test has set up.
  ShopTest() {
    player.ComeToLobby();
    player.WaitFor("the local store", [] { return Player::Game().m_paymentProvider->IsIAPInitialized(); });
  }
  // The first thing on the first page; answers what the game says in the end.
  std::string Buy(const std::string& answer) {
    // Goes to the store only if its first product isn't there yet, so a test can call this several
    // times in a row.
    if (!player.Find("Products/Product/Buy")) player.Tap("Bottom/Store");
    player.Pass(1);
    player.Buy("Products/Product/Buy", answer);
    std::string words;
    player.WaitFor("the result", [&] {
      for (auto* popup : player.FindAll<OkPopup>()) {
        auto* message = popup->GetObject().FindChild("Message");
        // Popups without a message speak through their title. The wait goes on while the words are
        // empty, so a popup that isn't filled in yet doesn't end it.
        words = (message ? message : popup->GetObject().FindChild("Title"))->GetInChildren<LMText>()->GetText();
      }
      return !words.empty();
    });
    player.Pass(1);
    player.CloseLastPopup();
    player.Pass(1.5f);
    return words;
  }
  // The first thing on the page that is in sight.
  void BuyFromPage() {
    // The page must already be open, as the first item is taken without a check. The popup with
    // the goods is left open for the caller to look at or close.
    player.Tap(*engine::FindInScope(player.FindAll<StoreItemView>().front()->GetObject(), "Buy"));
    player.WaitFor("the question whether to pay", [&] { return player.Find("Payment/Window/Panel") != nullptr; });
    player.Pass(1);
    player.Tap("Payment/Window/Panel/Buy");
    player.WaitFor("what was bought", [&] { return !player.FindAll<BoughtPopup>().empty(); });
    player.Pass(1);
  }
  // The VIP tier adds to it, and so do some days of the year.
  static int Worth() {
    // Reckoned from the store's rewards at the moment of the call, so a test that crosses midnight
    // can't use it for what was bought before.
    auto& stores = *Player::Game().m_stores;
    return stores.GetRewards(*stores.Get("coin_store_ref")->items[0])->Rewards[0].GetQuantity();
  }
  static int Owned(const std::string& item) { return Player::Game().m_inventory->QuantityOfItem(item); }
  void PassMidnight() {
    const int time = ReadTime("2027-01-08T00:00:01Z");
    m_server.SetTime(time);
    // The game keeps a time of its own, so moving the services' clock alone wouldn't bring it the
    // new day.
    Player::Game().m_time->Configure(player.Now(), player.Now(), time);
    player.Pass(1);
  }
  void ComeBackWhenItIsPaid() {
    // A hundred seconds let a delayed payment go through. Even the test that does this three times
    // stays before midnight, with 300 of 900 seconds used.
    m_server.SetTime(m_server.Time() + 100);
    player.PressBack();
    player.Pass(1);
    player.Tap("TopBar/Menu");
    player.Pass(1);
    player.Tap("Entries/Profile");
    player.Pass(3);
    player.PressBack();  // the lobby looks at receipts when it opens
    player.WaitFor("the purchase", [] { return !Player::Game().m_paymentProvider->GetUnclaimedPurchases().empty(); });
    player.ClosePopups();
    player.Tap("Bottom/Store");
    player.Pass(2);
  }
  void KillTheGameAndStartAgain() {
    // Built again in the same place, so the fixture's helpers go on using the same name. No time
    // passes before the end, so whatever was still to be sent has to be made up for by the next
    // game.
    std::destroy_at(&player);
    std::construct_at(&player, m_server);
    player.ComeToLobby();
  }
  int Count(const char* rows) {
    // The text follows FROM as it is, so callers can add a WHERE to the table's name.
    return int(m_server.GetDatabase().Run("SELECT count(*) FROM " + std::string(rows))[0].Int(0));
  }
  void SetVerdict(const char* verdict) {
    // Sent past the game, straight to the services. The loop waits in real time and lets no frame
    // pass, so the new verdict holds before the game does anything more.
    engine::WebFetch order({.url = m_server.Url("/control/purchases"),
                            .body = engine::JsonText({{"verdict", verdict}}),
                            .headers = {{"Lumora-Control", "1"}}});
    while (!order.IsDone()) std::this_thread::yield();
  }
  Player player{m_server};
};

}  // namespace

TEST_F(LastEvening, TheStoreOpensAlsoForWhoBeganWithoutANetwork) {
  // This player is gone at the end of the line. He leaves behind a device that has been online
  // once, so the next start without a network can still reach the lobby.
  Player(m_server).ComeToLobby();
  m_server.Stop();
  Player player(m_server);
  player.ComeToLobby();
  player.Pass(10);
  m_server.Start();
  player.WaitFor("the network", [] { return Player::Game().IsOnlineAndTimeValid(); });
  player.Pass(30);
  EXPECT_TRUE(Player::Game().m_paymentProvider->IsIAPInitialized());
}

TEST_F(LastEvening, WhoBeganWithoutANetworkNeedNotRestartToBuy) {
  Player(m_server).ComeToLobby();
  m_server.Stop();
  Player player(m_server);
  player.ComeToLobby();
  player.Pass(10);
  // The network returns, but the platform's store still refuses to open, which separates the two
  // kinds of trouble.
  m_server.Disturb(Trouble::Fail, "/platformstore/open", 100);
  m_server.Start();
  player.WaitFor("the services", [] {
    auto& game = Player::Game();
    return game.IsOnlineAndTimeValid() && !game.m_stores->FindObstacle({.items = {}, .reference = "coins_1"});
  });
  player.ClosePopups();
  player.Tap("Bottom/Store");
  player.Pass(1);
  // Had the store opened by now, the purchase below would prove nothing: it is the tap that has to
  // get it opened.
  ASSERT_FALSE(Player::Game().m_paymentProvider->IsIAPInitialized());
  m_server.Calm();
  player.Buy("Products/Product/Buy");
  player.WaitFor("the coins", [&] { return !player.FindAll<BoughtPopup>().empty(); });
}

TEST_F(ShopTest, APurchaseIsThreeTapsAndItsCoinsArrive) {
  const int before = player.Coins();
  EXPECT_THAT(Buy("Buy"), HasSubstr("Transaction Successful"));
  EXPECT_EQ(player.Coins(), before + Worth());
  EXPECT_EQ(Owned("vip_points"), 20);
  EXPECT_EQ(Owned("loyalty_stamps"), 1);
  EXPECT_EQ(player.CoinsAtServices(), player.Coins());
  // The coins are paid out before the purchase is finalized, so the database has to be waited for.
  player.WaitFor("the last word to the service", [&] { return Count("purchases WHERE state = 'finalized'") == 1; });
  EXPECT_EQ(Count("store_orders WHERE open = 0"), 1);
}

TEST_F(ShopTest, CallsTheNewVIPTierAsTheStoreDoes) {
  // The purchase brings 20 points, as the test above shows, which makes 119. That gives him Silver
  // of his own, and the lent tier lifts it to Gold.
  Player::Game().m_inventory->Transaction("vip_points", 99, "test", "test");
  player.Tap("Bottom/Store");
  player.Pass(1);
  player.Buy("Products/Product/Buy");
  player.WaitFor("the coins", [&] { return !player.FindAll<BoughtPopup>().empty(); });
  player.Pass(1);
  EXPECT_THAT(player.WordsInSight(), HasSubstr("You are VIP Gold now!")) << "Silver, and a lent tier";
}

TEST_F(ShopTest, CoinsFallForCoinsOnly) {
  const auto areFalling = [&] {
    return engine::FindInScope(player.FindAll<FullStoreView>().front()->GetObject(), "Coins")->IsRunning();
  };
  Buy("Buy");
  EXPECT_TRUE(areFalling());
  player.Pass(1);
  player.FindAll<FullStoreView>().front()->SwitchPanel("gem_store");
  player.Pass(1);
  BuyFromPage();
  player.CloseLastPopup();
  // The same pause that Buy makes after closing its popup, so both checks look at the same moment
  // after a purchase.
  player.Pass(1.5f);
  EXPECT_FALSE(areFalling());
}

TEST_F(ShopTest, TellsWhatCameOfAPurchase) {
  const int before = player.Coins();
  EXPECT_EQ(Buy("Others/Cancel"), "Purchase was cancelled.");
  EXPECT_EQ(Buy("Others/Decline"), "Something went wrong. Please try again later.");
  // Declining is recorded like cancelling, although the player reads different words.
  EXPECT_EQ(Count("purchases WHERE state = 'cancelled'"), 2);
  SetVerdict("invalid");
  EXPECT_EQ(Buy("Buy"), "Something went wrong. Please try again later.");
  // Here the game can't know whether money has moved, so its words must leave that open.
  m_server.Disturb(Trouble::Fail, "/platformstore/buy", 3);
  EXPECT_THAT(Buy("Buy"), HasSubstr("If you have paid"));
  EXPECT_EQ(player.Coins(), before);
}

TEST_F(ShopTest, ATreatIsTheOneOnTheCardAlsoAfterMidnight) {
  player.Tap("Bottom/Store");
  player.Pass(1);
  auto* store = player.FindAll<FullStoreView>().front();
  store->SwitchPanel("today");
  player.Pass(1);
  auto& stores = *Player::Game().m_stores;
  const auto& treat = *stores.Get("today")->items.front();
  // Taken before midnight, as the same item will give something else afterwards.
  const auto goods = stores.GetGoods(treat).value();
  std::map<std::string, int> expected;
  for (auto& reward : goods.Rewards) expected[reward.ItemName] = Owned(reward.ItemName) + reward.GetQuantity();
  // More than one kind of goods, so that a mix-up can't pass by chance.
  ASSERT_GT(expected.size(), 1u);
  const int endOfTomorrow = ReadTime("2027-01-09T00:00:00Z");
  auto& inventory = *Player::Game().m_inventory;
  // Three traits with one prefix make a record for this very treat: what it is for, until when,
  // and what it gives. It is put in by hand so that the next day's goods are known to differ.
  inventory.SetItemTrait("dynamic_reward_records", "99_key", treat.reference());
  inventory.SetItemTrait("dynamic_reward_records", "99_expiry", endOfTomorrow);
  inventory.SetItemTrait("dynamic_reward_records", "99_payload", R"({"tokens": 1})");
  PassMidnight();
  // Makes sure that the day has really changed for the store, while the card on the page still
  // shows the old goods.
  ASSERT_EQ(stores.GetGoods(treat)->Rewards.front().ItemName, "tokens") << "that of the next day";
  BuyFromPage();
  for (auto& [item, quantity] : expected) EXPECT_EQ(Owned(item), quantity) << item;
  const auto* pictures = engine::FindInScope(player.FindAll<BoughtPopup>().front()->GetObject(), "Pictures");
  const auto seen = pictures->GetAllInChildren<engine::Image>();
  constexpr int kExtras = 2;  // VIP points and a stamp, which come without a picture
  // If five kinds are expected, three pictures must be showing.
  EXPECT_EQ(std::ranges::count_if(seen, [](auto* image) { return image->IsRunning(); }),
            std::ssize(expected) - kExtras);
}

TEST_F(ShopTest, PaysWhatTheCardHasShownWheneverItIsPaid) {
  player.Tap("Bottom/Store");
  player.Pass(1);
  int before = player.Coins();
  EXPECT_THAT(player.WordsInSight(), HasSubstr("66,000")) << "60,000 and what a lent VIP tier adds";
  player.Tap("Products/Product/Buy");
  player.WaitFor("the question whether to pay", [&] { return player.Find("Payment/Window/Panel") != nullptr; });
  // Midnight falls between the tap on the card and the payment. The lent tier is gone by then, but
  // the 66,000 shown must still be paid.
  PassMidnight();
  player.Tap("Payment/Window/Panel/Buy");
  player.WaitFor("the coins", [&] { return player.Coins() != before; });
  EXPECT_EQ(player.Coins(), before + 66'000);
  player.Pass(1);
  player.ClosePopups();
  player.Pass(1);

  // Once that purchase is over, the card has to show the lower amount, and the next one pays just
  // that.
  EXPECT_THAT(player.WordsInSight(), testing::Not(HasSubstr("66,000")));
  before = player.Coins();
  EXPECT_THAT(Buy("Buy"), HasSubstr("Transaction Successful"));
  EXPECT_EQ(player.Coins(), before + 60'000);
}

TEST_F(ShopTest, SaysWhyNothingMoreIsSoldAtAPrice) {
  EXPECT_THAT(Buy("Others/Later"), HasSubstr("on its way"));
  // The first purchase is still unpaid, so a second one at the same price must be refused with a
  // reason, without asking for money.
  player.Tap("Products/Product/Buy");
  player.Pass(2);
  EXPECT_THAT(player.WordsInSight(), HasSubstr("An earlier purchase at this price is still being processed."));
}

TEST_F(ShopTest, SaysThatThePurseIsFull) {
  Player::Game().m_inventory->Transaction("coins", INT32_MAX, "test", "test");
  player.Tap("Bottom/Store");
  player.Pass(1);
  player.Tap("Products/Product/Buy");
  player.Pass(2);
  EXPECT_THAT(player.WordsInSight(), HasSubstr("Your purse is too full for this purchase"));
  // Refused before anything is bought, so there is no payment to give back.
  EXPECT_EQ(Count("purchases"), 0);
}

TEST_F(ShopTest, WhatIsPaidLaterComesLater) {
  for (const bool isOlder : {false, true}) {  // from a game that sent no amounts with a purchase
    const int before = player.Coins();
    EXPECT_THAT(Buy("Others/Later"), HasSubstr("on its way"));
    // The amounts become a JSON null in the stored purchase, so the game has to work out by itself
    // what to give.
    if (isOlder)
      m_server.GetDatabase().Run(
          "UPDATE purchases SET payload = json_replace(payload, '$.items', NULL) WHERE state = 'pending'");
    EXPECT_EQ(player.Coins(), before);
    ComeBackWhenItIsPaid();
    EXPECT_THAT(player.WordsInSight(), HasSubstr("Transaction Successful")) << "it doesn't come in silence";
    EXPECT_EQ(player.Coins(), before + Worth());
    player.ClosePopups();
    player.Pass(1);
    EXPECT_TRUE(player.Find("TopBar/Menu")) << "the way back has gone with the store";
  }
}

TEST_F(ShopTest, TheServicesHearOfEachPaymentOnceWheneverTheGameIsKilled) {
  const auto report = [&] {
    // total gives 0 where no row fits, while sum would give NULL.
    return m_server.GetEvents().Run(
        "SELECT count(*), total(json_extract(event, '$.event_info.data.usd_price')) FROM events WHERE type = 'iap'"
        " AND name = 'response' AND json_extract(event, '$.event_info.data.status') = 'success'")[0];
  };
  EXPECT_THAT(Buy("Buy"), HasSubstr("Transaction Successful"));
  KillTheGameAndStartAgain();
  // The game dies at once, after two seconds and after seventeen, to catch the report before,
  // during and after its sending.
  for (const float seconds : {0.f, 2.f, 17.f}) {  // after the coins have come
    EXPECT_THAT(Buy("Others/Later"), HasSubstr("on its way"));
    ComeBackWhenItIsPaid();
    player.Pass(seconds);
    KillTheGameAndStartAgain();
  }
  player.WaitFor("the last report", [&] { return report().Int(0) >= 4; });
  // Waiting for four isn't enough, as a repeated report could still be under way. One purchase
  // paid at once and three paid later make four, or 7.96 dollars.
  player.Pass(20);
  EXPECT_EQ(report().Int(0), 4);
  EXPECT_NEAR(report().Real(1), 4 * 1.99, 0.01);
}

TEST_F(ShopTest, WhatIsPaidLaterWaitsForRoomInThePurse) {
  EXPECT_THAT(Buy("Others/Later"), HasSubstr("on its way"));
  Player::Game().m_inventory->Transaction("coins", INT32_MAX, "test", "test");
  ComeBackWhenItIsPaid();
  EXPECT_THAT(player.WordsInSight(), HasSubstr("doesn't fit into your purse yet"));
  player.ClosePopups();
  // The purse stops at INT32_MAX, so taking out the same amount empties it, and the coins at the
  // end are exactly those of the purchase.
  Player::Game().m_inventory->Transaction("coins", -INT32_MAX, "test", "test");
  player.Tap("Bottom/Store");
  player.Pass(2);
  EXPECT_THAT(player.WordsInSight(), HasSubstr("Transaction Successful"));
  EXPECT_EQ(player.Coins(), Worth());
}

TEST_F(ShopTest, WhoHasPaidIsNeverToldThatItFailed) {
  // The platform has taken the money, but the game can't get it confirmed, so he may only hear
  // that his purchase is still coming.
  m_server.Disturb(Trouble::Fail, "/purchases/validate", 100);
  EXPECT_THAT(Buy("Buy"), HasSubstr("on its way"));
}
