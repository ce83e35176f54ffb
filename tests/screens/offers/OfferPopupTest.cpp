// Offers as players meet them in the lobby, with the tables that ship.
#include <gmock/gmock.h>

#include "events/offers/TSOs.h"
#include "kit/FakeStore.h"
#include "kit/ScreenGame.h"
#include "screens/lobby/EventNavigationController.h"
#include "screens/offers/DynamicOfferPopup.h"
#include "screens/offers/PurchaseItemView.h"
#include "ui/popups/NoButtonPopup.h"
#include "ui/popups/OkPopup.h"

using testing::ElementsAre;
using Result = VexoPurchaseResult;

namespace {

class OfferPopupTest : public testing::Test {
 protected:
  // A plain player to start from: no VIP points, 20 gems and a login an hour ago. Each test
  // changes just what should alter the offer, before it enters the lobby.
  OfferPopupTest() {
    game.ReachLevel(7);
    game.Own("vip_points", 0);
    game.Own("tokens", 20);
    Know("last_login_unix_timestamp", RealGame::kServerTime - 3600);
  }
  void Know(const char* trait, engine::JsonValue value) {
    game->m_inventory->GetItem("iap_record")->SetItemTrait(trait, value);
  }
  // Into the lobby, past the daily bonus.
  void Enter() {
    // The bonus is closed if it is in front, but an offer stays open. That lets a test enter a
    // second time, when there may be no bonus to close.
    game.Open("Lobby");
    game.Pass(2);
    if (auto* popup = PopupView::GetFrontMostPopup(); popup && !dynamic_cast<DynamicOfferPopup*>(popup)) {
      popup->ClosePopup();
      game.Pass(4);
    }
  }
  // Null both when no popup is open and when one of another kind lies in front, so an offer that
  // is covered counts as absent.
  DynamicOfferPopup* Offer() { return dynamic_cast<DynamicOfferPopup*>(PopupView::GetFrontMostPopup()); }
  std::vector<std::string> Lines() {
    std::vector<std::string> lines;
    for (auto* line : game.Find("Items")->GetAllInChildren<PurchaseItemView>())
      lines.push_back(line->GetObject().FindChild("Amount")->Get<engine::Text>()->GetText() + " " +
                      line->GetObject().FindChild("Name")->Get<engine::Text>()->GetText());
    return lines;
  }
  void PressBack() {
    engine::Input::Get().KeyDown(engine::Key::Back);
    game.Pass(1);
  }
  // Reads what came of it.
  void Confirm() {
    game.Pass(1);
    // The cast to a reference throws if the front popup is of another kind, so this also checks
    // that the player was told something.
    dynamic_cast<OkPopup&>(*PopupView::GetFrontMostPopup()).OnOkButtonPressed();
    game.Pass(1);
  }
  ScreenGame game;
  // Declared after the game because it is built from it; members are made in this order and
  // destroyed in the reverse one.
  FakeStore store{*game.game};
};

}  // namespace

TEST_F(OfferPopupTest, MakesEachPlayerAnOfferOfHisOwn) {
  Enter();
  ASSERT_TRUE(Offer());
  EXPECT_THAT(Lines(), ElementsAre("180,000 Coins", "55 Gems"));
  EXPECT_EQ(game.Text("Buy/Label"), "4.99 USD");
  EXPECT_EQ(game.Text("Badge/Top"), "50%");
}
TEST_F(OfferPopupTest, AsksSpendersForMore) {
  // The trait holds the sum as text. Compared with the offer to somebody who has spent nothing,
  // both the price and the contents go up.
  Know("iap_total", "59.97");
  Enter();
  ASSERT_TRUE(Offer());
  EXPECT_THAT(Lines(), ElementsAre("450,000 Coins", "120 Gems"));
  EXPECT_EQ(game.Text("Buy/Label"), "9.99 USD");
}
TEST_F(OfferPopupTest, WelcomesWhoWasLongAway) {
  Know("last_login_unix_timestamp", RealGame::kServerTime - 30 * 86400);
  Enter();
  ASSERT_TRUE(Offer());
  EXPECT_THAT(Lines(), ElementsAre("25,000 Coins", "5 Gems"));
  EXPECT_EQ(game.Text("Buy/Label"), "Free");
  const int before = game.Owned("tokens");
  game.Tap("Buy");
  Confirm();
  // What the offer calls gems is kept in the inventory as "tokens". No store answer is needed,
  // since the offer is free.
  EXPECT_EQ(game.Owned("tokens"), before + 5);
  EXPECT_FALSE(Offer()) << "and nothing is sold to him today";
}

TEST_F(OfferPopupTest, GivesWayToTheNextOneWhenItsTimeIsOver) {
  Know("last_login_unix_timestamp", RealGame::kServerTime - 30 * 86400);
  Enter();
  PressBack();
  // With the clock moved on by 49 hours, the old login would lie 32 days back. This one leaves an
  // absence of two days and an hour.
  Know("last_login_unix_timestamp", RealGame::kServerTime);
  game->m_time->Configure(0, 0, RealGame::kServerTime + 49 * 3600);
  Enter();
  ASSERT_TRUE(Offer());
  EXPECT_THAT(Lines(), ElementsAre("110 Gems"));
  PressBack();
  // Closing the first offer is enough to bring up the second; the lobby isn't entered again.
  ASSERT_TRUE(Offer()) << "and then that of another set";
  EXPECT_THAT(Lines(), ElementsAre("180,000 Coins", "55 Gems"));
}

TEST_F(OfferPopupTest, SellsWhatItShowsThoughAVIPTierHasEnded) {
  game.Own("vip_points", 100);
  Enter();
  // The tier adds a tenth: 180,000 becomes 198,000, and 55 gems become 60.5, shown as 60.
  EXPECT_THAT(Lines(), ElementsAre("198,000 Coins", "60 Gems"));
  // The tier ends between showing and buying. If the amounts were worked out anew at the sale, the
  // player would get 180,000 coins instead of the 198,000 he saw.
  game.Own("vip_points", 0);
  const int before = game.Owned("coins");
  game.Tap("Buy");
  store.Finish(Result::Success);
  EXPECT_EQ(game.Owned("coins"), before + 198'000);
}

TEST_F(OfferPopupTest, TellsWhatWasSoldThoughItRaisesTheVIPTier) {
  // One point below the tier. The purchase itself brings 50 points, making 149, so a report worked
  // out after the sale would name 198,000 coins.
  game.Own("vip_points", 99);
  Enter();
  game.Tap("Buy");
  store.Finish(Result::Success);
  ASSERT_GT(game.Owned("vip_points"), 100);
  // The events are looked up in the file of unsent ones, so the game has to quit before it is
  // read.
  game.world.Quit();
  const auto events = engine::ReadFile(engine::FolderPath(engine::Folder::Persistent) / "unsent_tallixs.bin");
  EXPECT_THAT(events.value(), testing::ContainsRegex("purchase_complete.*180000"));
}

TEST_F(OfferPopupTest, StaysWhileThePlayerBuys) {
  Enter();
  const int before = game.Owned("coins");
  game.Tap("Buy");
  game.Pass(3);
  EXPECT_TRUE(dynamic_cast<NoButtonPopup*>(PopupView::GetFrontMostPopup()));
  PressBack();
  game.GoOffline();
  game.Pass(20);
  // Offer() would return null here, as the waiting popup lies in front. Looking for the list of
  // items finds the offer underneath.
  EXPECT_TRUE(game.Find("Items")) << "neither the key nor the network ends it";
  game.SetOnline(true);
  store.Finish(Result::Success);
  Confirm();
  EXPECT_FALSE(Offer());
  EXPECT_EQ(game.Owned("coins"), before + 180'000);
  EXPECT_EQ(game.Owned("vip_points"), 50);

  const auto set = game->m_offerSets->Get("special_offers");
  EXPECT_TRUE(set->IsResourceActive());
  game->m_eventNavigation->OpenEvent(set, "Lobby");
  game.Pass(1);
  ASSERT_TRUE(Offer()) << "the next one follows, and waits behind the icon";
  EXPECT_THAT(Lines(), ElementsAre("360,000 Coins"));
  game.Tap("Buy");
  game.Open("UserProfile");
  store.Finish(Result::Cancelled);  // when its screen has long gone
  // Zero also shows that the purchase of the first offer isn't counted for the one that followed
  // it.
  EXPECT_EQ(game->m_salesRecords->GetExistingSalesRecord("special_offers")->GetPurchaseCount(), 0);
}

TEST_F(OfferPopupTest, TakesANo) {
  Enter();
  PressBack();
  EXPECT_FALSE(Offer());
  Enter();
  EXPECT_FALSE(Offer()) << "he has seen it today";
  const int end = game->m_salesRecords->GetExistingSalesRecord("special_offers")->GetViewExpiry();
  // Two seconds before the end. The offer opens from its icon and is still there after 1.5
  // seconds, and 3 more take it past its time.
  game->m_time->Configure(0, 0, end - 2);
  game->m_offerSets->Get("special_offers")->OnSaleHudIconClicked();
  game.Pass(1.5f);
  ASSERT_TRUE(Offer());
  game.Pass(3);
  EXPECT_FALSE(Offer()) << "its time is over";
}

TEST_F(OfferPopupTest, ComesAloneAndOnlyWithItsPicture) {
  auto sets = game.Data().DynamicOfferSets_2_4->GetDocuments();
  std::vector<RDDynamicOfferSet> changed;
  // The records are copied, changed and put back as a whole table, which must happen before the
  // lobby looks for an offer.
  for (auto& set : sets) changed.push_back(*set);
  for (auto& set : changed) {
    set.backgroundType = RDDynamicOfferSet::ImageSourceType::Sprite;
    // The picture of "special_offers" can't be found, so this set must stay away while the others
    // may come.
    set.backgroundPath = set.reference == "special_offers" ? "nowhere" : "backgrounds/lobby";
  }
  game.Data().DynamicOfferSets_2_4->SetDocuments(changed);
  game->m_TSOs->ReportTrigger(TSOs::GameTriggerType::CollectionProgress, 0.4f, 0.6f);
  Enter();
  ASSERT_TRUE(Offer());
  // This offer costs gems, and the 20 from the constructor cover it. The purchase is therefore
  // settled without an answer from the store.
  EXPECT_EQ(game.Text("Buy/Label"), "10 Gems");
  game.Tap("Buy");
  Confirm();
  EXPECT_FALSE(Offer()) << "once is enough";
  game->m_offerSets->Get("special_offers")->OnSaleHudIconClicked();
  Confirm();  // who asks for the other one is told
  EXPECT_FALSE(Offer());
}
