// Older sales, with tables of their own and the records that an older game has left.
#include <gmock/gmock.h>

#include "kit/FakeStore.h"
#include "spare/sales/LTOSets.h"
#include "spare/sales/OlderSales.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Result = VexoPurchaseResult;

class DynamicSalesTest : public testing::Test {
 protected:
  DynamicSalesTest() { SetChain(RDLTOSet::LTOIncrementMethod::Purchase); }
  // Both chains get the same content, small and then big, so they can differ only in the place
  // that each has reached. The update comes after the tables are filled, for the chains to take up
  // the new records.
  void SetChain(RDLTOSet::LTOIncrementMethod method) {
    auto chain = [&](auto& record) {
      record.userSegments = {{"everybody"}};
      record.surfacePoints = {1};
      record.ltoReferences = {{"small", "big"}};
      record.incrementMethod = method;
    };
    game.Data().LTOSets_2_1->SetDocuments({Named<RDLTOSet>("chain", chain), Named<RDLTOSet>("other_chain", chain)});
    chains.OnDataUpdated();
  }
  void PassMinutes(double minutes) { game->m_time->Configure(0, 0, game->GetTime() + int(minutes * 60)); }
  std::string Current(const std::string& chain = "chain") {
    const auto sale = chains.Get(chain)->GetCurrentLTO();
    return sale ? sale->m_dynamicSaleItemData->reference : "none";
  }
  // A purchase may be answered before the store has anything to finish, so Finish is called only
  // if no answer came yet. If none comes at all, value() throws and the test fails instead of
  // comparing a result that nobody gave.
  Result Buy(const DynamicSaleItems::SalePtr& sale, Result result) {
    std::optional<Result> told;
    sale->Purchase([&](Result answer, auto) { told = answer; });
    if (!told) store.Finish(result);
    return told.value();
  }

  RealGame game;
  // The order of these members matters: OlderSales fills the tables and records while it is built,
  // sales takes its store and sale items, and chains takes sales.
  OlderSales tables{game};
  FakeStore store{*game.game};
  std::vector<std::string> shown;
  // Takes the place of the popup: it notes which sale came, records the view and reports it as
  // shown at once. Without the recorded view the limits on views would have nothing to count.
  DynamicSaleItems sales{*game.game, tables.Store(), tables.saleItems, [this](auto& sale, auto onShown) {
                           shown.push_back(sale->m_dynamicSaleItemData->reference);
                           sale->RecordView();
                           onShown();
                           return true;
                         }};
  LTOSets chains{*game.game, tables.Store(), sales};
};

TEST_F(DynamicSalesTest, AreBoughtOnceAndTakenBackOnFailure) {
  const auto sale = sales.Get("small");
  EXPECT_TRUE(sale->IsVisible());
  // Just one purchase is allowed, so an attempt that failed but still counted would hide the sale.
  for (auto result : {Result::Failed, Result::Cancelled}) {
    EXPECT_EQ(Buy(sale, result), result);
    EXPECT_TRUE(sale->IsVisible()) << "nothing was bought";
  }
  EXPECT_EQ(Buy(sale, Result::Success), Result::Success);
  EXPECT_FALSE(sale->IsVisible());
  // Nobody bought big, so only the time can hide it: 61 minutes are one more than its offer lasts.
  PassMinutes(61);
  EXPECT_FALSE(sales.Get("big")->IsVisible()) << "its time is over";
  EXPECT_EQ(sales.Get("none"), nullptr);
}

TEST_F(DynamicSalesTest, CountWhileTheirPaymentIsAwaited) {
  const auto sale = sales.Get("small");
  EXPECT_EQ(Buy(sale, Result::InProgress), Result::InProgress);
  EXPECT_FALSE(sale->IsVisible()) << "paid later, it would be sold twice";
}

TEST_F(DynamicSalesTest, HaveRecordsWhileTheirTimeRuns) {
  auto records = SalesRecord::GetActiveSalesRecords(*game.game);
  ASSERT_EQ(records.size(), 2u);
  EXPECT_EQ(records[1].GetIndex(), 1);
  EXPECT_EQ(records[1].DynamicSaleReference(), "big");
  // The record of big now names chest_small, while its table lists chest_big alone.
  records[1].SetSaleReference("chest_small");
  EXPECT_FALSE(sales.Get("big")->IsVisible()) << "it is offered something that it doesn't sell";
  PassMinutes(60);
  EXPECT_THAT(SalesRecord::GetActiveSalesRecords(*game.game), IsEmpty());
}

TEST_F(DynamicSalesTest, SayWhatIsLeft) {
  const auto sale = sales.Get("small");
  // The minutes add up from row to row. The quantity falls with the time left: after 30.5 of 60
  // minutes 29.5 remain, and 100 * 29.5 / 60 is 49.2, shown as 49.
  for (auto [minutes, left, quantity] : {std::tuple{0., "Ends in 60m 00s", "100"},
                                         {30., "Ends in 30m 00s", "50"},
                                         {0.5, "Ends in 29m 30s", "49"},
                                         {30., "Ends in 00d 00h", "0"}}) {
    PassMinutes(minutes);
    EXPECT_EQ(sale->GetTimerDescription(), left);
    EXPECT_EQ(sale->GetQuantityRemaining(), quantity);
  }
}

TEST_F(DynamicSalesTest, AreShownAsOftenAsTheyMay) {
  auto come = [&](int point) {
    shown.clear();
    sales.ShowSalesAtSurfacePoint(point);
    return shown;
  };
  EXPECT_THAT(come(7), IsEmpty());
  EXPECT_THAT(come(2), ElementsAre("small"));
  EXPECT_THAT(come(3), IsEmpty()) << "another popup was just there";
  PassMinutes(4);
  EXPECT_THAT(come(2), IsEmpty()) << "it was just there itself";
  EXPECT_THAT(come(3), ElementsAre("big"));
  // Small was last seen 14 minutes ago, more than its interval of 10, and this is its second and
  // last view.
  PassMinutes(10);
  EXPECT_THAT(come(2), ElementsAre("small"));
  PassMinutes(10);
  EXPECT_THAT(come(2), IsEmpty()) << "twice is enough";
  game.SetOnline(false);
  // Big was seen once, 20 minutes ago, and would be due again, so it is the lost network that
  // holds it back.
  EXPECT_THAT(come(3), IsEmpty());
}

TEST_F(DynamicSalesTest, FollowEachOtherOnceTheyAreBought) {
  EXPECT_EQ(Current(), "small");
  const auto sale = chains.Get("chain")->GetCurrentLTO();
  sale->Purchase([](auto, auto) {});
  EXPECT_EQ(Current(), "small") << "it isn't paid";
  store.Finish(Result::Cancelled);
  EXPECT_EQ(Current(), "small");
  Buy(sale, Result::Success);
  EXPECT_EQ(Current(), "big");
  // Only the two chains name surface point 1 in the tables; small and big themselves name 2 and 3.
  EXPECT_EQ(sales.GetSalesForSurfacePoint(1).size(), 2u);
  EXPECT_FALSE(sales.Get("small")->GetSalesRecord());
  chains.OnDataUpdated();
  EXPECT_EQ(Current(), "big") << "after a restart";
}

TEST_F(DynamicSalesTest, FollowEachOtherWhenTheirTimeIsOver) {
  SetChain(RDLTOSet::LTOIncrementMethod::ExpiryWithoutPurchase);
  // With the usual 60 minutes big would end together with small. With 90 it has 29 left after the
  // first 61 minutes and none after 121.
  tables.Offer(1, "big", 90);
  EXPECT_EQ(Current(), "small");
  PassMinutes(61);
  EXPECT_EQ(Current(), "big");
  PassMinutes(60);
  EXPECT_EQ(Current(), "none");
}

TEST_F(DynamicSalesTest, KeepTheirPlaceBesideOtherChains) {
  Buy(chains.Get("chain")->GetCurrentLTO(), Result::Success);
  EXPECT_EQ(Current(), "big");
  // This writes the record of small anew with no purchases, so it is for sale again. The other
  // chain may begin with it, but the first one, already past it, must not fall back.
  tables.Offer(0, "small");
  EXPECT_EQ(Current("other_chain"), "small");
  chains.OnDataUpdated();
  EXPECT_EQ(Current(), "big");
}

}  // namespace
