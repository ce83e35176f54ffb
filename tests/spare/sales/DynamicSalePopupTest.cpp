/*
 * Opens the popup of a sale on a real screen and follows it until it is bought or its time is
 * over. The sales decide what is due at a surface point and then call the function given to them
 * here, which opens the popup on the current screen. The store answers only when a test tells it
 * to, so the popup that waits for the payment can be seen in between.
 */
#include <gmock/gmock.h>

#include "kit/FakeStore.h"
#include "kit/ScreenGame.h"
#include "screens/base/LMCasualViewController.h"
#include "spare/sales/DynamicSalePopup.h"
#include "spare/sales/LTOSets.h"
#include "spare/sales/OlderSales.h"
#include "ui/popups/NoButtonPopup.h"

using Result = VexoPurchaseResult;

namespace {

class DynamicSalePopupTest : public testing::Test {
 protected:
  DynamicSalePopupTest() {
    game.Open("UserProfile");
    game.Pass(2);
  }
  void Show() {
    sales.ShowSalesAtSurfacePoint(2);
    game.Pass(2);
  }
  static bool IsOpen() { return dynamic_cast<DynamicSalePopup*>(PopupView::GetFrontMostPopup()); }
  LMCasualViewController& Screen() {
    for (auto& root : game.world.GetActiveScene().GetRoots())
      if (auto* screen = root->GetInChildren<LMCasualViewController>()) return *screen;
    throw std::logic_error("there is no screen");
  }

  ScreenGame game;
  OlderSales tables{game};
  FakeStore store{*game.game};
  DynamicSaleItems sales{*game.game, tables.Store(), tables.saleItems, [this](auto& sale, auto onShown) {
                           return DynamicSalePopup::DownloadAndShow(Screen(), sale, std::move(onShown));
                         }};
};

}  // namespace

TEST_F(DynamicSalePopupTest, SellsAndSaysWhatCameOfIt) {
  Show();
  ASSERT_TRUE(IsOpen());
  EXPECT_EQ(game.Text("Buy/Label"), "4.99 USD");
  EXPECT_EQ(game.Text("Description"), "Only today");
  EXPECT_EQ(game.Text("Badge/Top"), "2x");
  const int before = game.Owned("tokens");
  game.Tap("Buy");
  game.Pass(3);
  EXPECT_TRUE(dynamic_cast<NoButtonPopup*>(PopupView::GetFrontMostPopup()));
  store.Finish(Result::Success);
  game.Pass(2);
  // The 50 come from the product gems, which pays the reward group tokens.
  EXPECT_EQ(game.Owned("tokens"), before + 50);
  EXPECT_FALSE(IsOpen());
  EXPECT_FALSE(sales.Get("small")->IsVisible());
}

TEST_F(DynamicSalePopupTest, GoesWhenItsTimeIsOver) {
  Show();
  // 3700 seconds are 100 more than the hour for which OlderSales offers the sale.
  game->m_time->Configure(0, 0, game->GetTime() + 3700);
  game.Pass(2);
  EXPECT_FALSE(IsOpen());
}
