// Buying in the real game, over the local services.
#include <gmock/gmock.h>

#include "economy/inventory/InventoryController.h"
#include "kit/ServicesTest.h"
#include "screens/play/Player.h"
#include "store/catalogue/Stores.h"
#include "ui/popups/OkPopup.h"
#include "ui/texts/LMText.h"

using services::Trouble;
using testing::HasSubstr;

namespace {

class ShopTest : public ServicesTest {
 protected:
  ShopTest() {
    player.ComeToLobby();
    player.WaitFor("the local store", [] { return Player::Game().m_paymentProvider->IsIAPInitialized(); });
  }
  // The first thing on the first page; answers what the game says in the end.
  std::string Buy(const std::string& answer) {
    if (!player.Find("Products/Product/Buy")) player.Tap("Bottom/Store");
    player.Pass(1);
    player.Buy("Products/Product/Buy", answer);
    std::string words;
    player.WaitFor("the result", [&] {
      for (auto* popup : player.FindAll<OkPopup>()) {
        auto* message = popup->GetObject().FindChild("Message");
        words = (message ? message : popup->GetObject().FindChild("Title"))->GetInChildren<LMText>()->GetText();
      }
      return !words.empty();
    });
    player.Pass(1);
    player.CloseLastPopup();
    player.Pass(1.5f);
    return words;
  }
  // The VIP tier adds to it, and so do some days of the year.
  static int Worth() {
    auto& stores = *Player::Game().m_stores;
    return stores.GetRewards(*stores.Get("coin_store_ref")->items[0])->Rewards[0].GetQuantity();
  }
  int Owned(const char* item) { return Player::Game().m_inventory->QuantityOfItem(item); }
  int Count(const char* rows) {
    return int(m_server.GetDatabase().Run("SELECT count(*) FROM " + std::string(rows))[0].Int(0));
  }
  void SetVerdict(const char* verdict) {
    engine::WebFetch order({.url = m_server.Url("/control/purchases"),
                            .body = engine::JsonText({{"verdict", verdict}}),
                            .headers = {{"Lumora-Control", "1"}}});
    while (!order.IsDone()) std::this_thread::yield();
  }
  Player player{m_server};
};

}  // namespace

TEST_F(ShopTest, APurchaseIsThreeTapsAndItsCoinsArrive) {
  const int before = player.Coins();
  EXPECT_THAT(Buy("Buy"), HasSubstr("Transaction Successful"));
  EXPECT_EQ(player.Coins(), before + Worth());
  EXPECT_EQ(Owned("vip_points"), 20);
  EXPECT_EQ(Owned("loyalty_stamps"), 1);
  EXPECT_EQ(player.CoinsAtServices(), player.Coins());
  player.WaitFor("the last word to the service", [&] { return Count("purchases WHERE state = 'finalized'") == 1; });
  EXPECT_EQ(Count("store_orders WHERE open = 0"), 1);
}

TEST_F(ShopTest, TellsWhatCameOfAPurchase) {
  const int before = player.Coins();
  EXPECT_EQ(Buy("Others/Cancel"), "Purchase was cancelled.");
  EXPECT_EQ(Buy("Others/Decline"), "Something went wrong. Please try again later.");
  EXPECT_EQ(Count("purchases WHERE state = 'cancelled'"), 2);
  SetVerdict("invalid");
  EXPECT_EQ(Buy("Buy"), "Something went wrong. Please try again later.");
  EXPECT_EQ(player.Coins(), before);
}

TEST_F(ShopTest, WhatIsPaidLaterComesLater) {
  const int before = player.Coins();
  EXPECT_THAT(Buy("Others/Later"), HasSubstr("on its way"));
  EXPECT_EQ(player.Coins(), before);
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
  EXPECT_THAT(player.WordsInSight(), HasSubstr("Transaction Successful")) << "it doesn't come in silence";
  EXPECT_EQ(player.Coins(), before + Worth());
  player.ClosePopups();
  player.Pass(1);
  EXPECT_TRUE(player.Find("TopBar/Menu")) << "the way back has gone with the store";
}

TEST_F(ShopTest, WhoHasPaidIsNeverToldThatItFailed) {
  m_server.Disturb(Trouble::Fail, "/purchases/validate", 100);
  EXPECT_THAT(Buy("Buy"), HasSubstr("on its way"));
}
