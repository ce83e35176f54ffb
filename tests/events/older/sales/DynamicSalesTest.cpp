// Older sales, with tables of their own and the records that an older game has left.
#include <gmock/gmock.h>

#include "engine/platform/Settings.h"
#include "events/older/sales/LTOSets.h"
#include "events/schedules/EventSchedules.h"
#include "kit/EconomyGame.h"
#include "refdata/records/ScheduleRecords.h"
#include "store/catalogue/SaleItems.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr int kMinute = 60;

template <class Record>
Record Named(const std::string& reference, std::function<void(Record&)> fill = {}) {
  Record record;
  record.reference = reference;
  if (fill) fill(record);
  return record;
}

// Two sales, of which the player may buy each once within an hour, and a chain of them.
class DynamicSalesTest : public testing::Test {
 protected:
  DynamicSalesTest() {
    game.SetTime("2026-06-01T12:00:00Z");
    game.ReachLevel(30);
    auto& tables = game.Data();
    tables.UserSegments_2_1->SetDocuments(
        {Named<RDUserSegment>("everybody", [](auto& segment) { segment.bingoQualifiers.emplace(); })});
    tables.IAPProducts_2_1->SetDocuments(
        {Named<RDIAPProduct>("price", [](auto& price) { price.vendorID = "vendor"; })});
    tables.Products_2_1->SetDocuments({Named<RDProduct>("chest")});
    game->m_products->OnDataUpdated();
    auto sale = [](auto& record) {
      record.iapProduct = "price";
      record.productReferences = {"chest"};
      record.backgroundImageSourceType = RDSaleItem::ImageSourceType::None;
    };
    tables.SaleItems_2_1->SetDocuments({Named<RDSaleItem>("chest_small", sale), Named<RDSaleItem>("chest_big", sale)});
    tables.Schedules_2_1->SetDocuments({Named<RDEventSchedule>("june", [](auto& schedule) {
      schedule.timeSlots = {{Time("2026-06-01T00:00:00Z"), Time("2026-06-30T00:00:00Z")}};
    })});
    game->m_schedules->OnDataUpdated();
    auto offer = [](const std::string& name, std::vector<int> points) {
      return Named<RDDynamicSaleItem>(name, [&](auto& record) {
        record.saleItemReferences = {{"chest_" + name}};
        record.bingoSurfacePoints = points;
        record.scheduleRef = "june";
        record.purchaseLimit = 1;
        record.viewLimit = 2;
        record.viewIntervalInMinutes = 10;
        record.startingQuantity = 100;
        record.timerDescriptionFormatString = "Ends in {0}";
      });
    };
    tables.DynamicSaleItems_2_1->SetDocuments({offer("small", {2}), offer("big", {3})});
    SetChain(RDLTOSet::LTOIncrementMethod::Purchase);
    game->m_saleItems->m_payments.Purchase = [this](auto&, auto, auto onComplete) { pay = std::move(onComplete); };
    Offer(0, "small");
    Offer(1, "big");
  }
  static engine::DateTime Time(const char* text) { return engine::DateTime::Parse(text).value(); }
  void SetChain(RDLTOSet::LTOIncrementMethod method) {
    game.Data().LTOSets_2_1->SetDocuments({Named<RDLTOSet>("chain", [&](auto& chain) {
      chain.userSegments = {{"everybody"}};
      chain.surfacePoints = {1};
      chain.ltoReferences = {{"small", "big"}};
      chain.incrementMethod = method;
    })});
    chains.OnDataUpdated();
  }
  void Offer(int slot, const std::string& sale, int minutes = 60) {
    const auto item = game->m_inventory->GetItem<MetadataItem>("sales_records");
    auto set = [&](const char* trait, const std::string& value) {
      item->SetTraitValue(std::to_string(slot) + trait, value);
    };
    set("_dynamic_sale_item_reference", sale);
    set("_sale_item_reference", "chest_" + sale);
    set("_iteration", std::to_string(Time("2026-06-01T00:00:00Z").ToUnix()));
    set("_purchase_count", "0");
    set("_timer_end_time",
        std::to_string((game->GetCurrentTime() + engine::TimeSpan::Seconds(minutes * kMinute)).Ticks()));
  }
  void PassMinutes(double minutes) { game->m_time->Configure(0, 0, game->GetTime() + int(minutes * kMinute)); }
  std::string Current() {
    const auto sale = chains.Get("chain")->GetCurrentLTO();
    return sale ? sale->m_dynamicSaleItemData->reference : "none";
  }
  VexoPurchaseResult Buy(const DynamicSaleItems::SalePtr& sale, VexoPurchaseResult result) {
    std::optional<VexoPurchaseResult> told;
    sale->Purchase([&](VexoPurchaseResult answer, auto) { told = answer; });
    if (!told) pay(result, nullptr, {});
    return told.value();
  }

  EconomyGame game;
  SalePayments::OnComplete pay;
  std::vector<std::string> shown;
  DynamicSaleItems sales{*game.game, &game.store, *game->m_saleItems, [this](auto& sale, auto onShown) {
                           shown.push_back(sale->m_dynamicSaleItemData->reference);
                           sale->RecordView();
                           onShown();
                           return true;
                         }};
  LTOSets chains{*game.game, &game.store, sales};
};

TEST_F(DynamicSalesTest, AreBoughtOnceAndTakenBackOnFailure) {
  const auto sale = sales.Get("small");
  EXPECT_TRUE(sale->IsVisible());
  for (auto result : {VexoPurchaseResult::Failed, VexoPurchaseResult::Cancelled}) {
    EXPECT_EQ(Buy(sale, result), result);
    EXPECT_TRUE(sale->IsVisible()) << "nothing was bought";
  }
  EXPECT_EQ(Buy(sale, VexoPurchaseResult::Success), VexoPurchaseResult::Success);
  EXPECT_FALSE(sale->IsVisible());
  PassMinutes(61);
  EXPECT_FALSE(sales.Get("big")->IsVisible()) << "its time is over";
  EXPECT_EQ(sales.Get("none"), nullptr);
}

TEST_F(DynamicSalesTest, SayWhatIsLeft) {
  const auto sale = sales.Get("small");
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
  PassMinutes(10);
  EXPECT_THAT(come(2), ElementsAre("small"));
  PassMinutes(10);
  EXPECT_THAT(come(2), IsEmpty()) << "twice is enough";
  game.SetOnline(false);
  EXPECT_THAT(come(3), IsEmpty());
}

TEST_F(DynamicSalesTest, FollowEachOtherOnceTheyAreBought) {
  EXPECT_EQ(Current(), "small");
  const auto sale = chains.Get("chain")->GetCurrentLTO();
  sale->Purchase([](auto, auto) {});
  EXPECT_EQ(Current(), "small") << "it isn't paid";
  pay(VexoPurchaseResult::Cancelled, nullptr, {});
  EXPECT_EQ(Current(), "small");
  Buy(sale, VexoPurchaseResult::Success);
  EXPECT_EQ(Current(), "big");
  EXPECT_EQ(sales.GetSalesForSurfacePoint(1).size(), 1u);
  EXPECT_FALSE(sales.Get("small")->GetSalesRecord());
  chains.OnDataUpdated();
  EXPECT_EQ(Current(), "big") << "after a restart";
}

TEST_F(DynamicSalesTest, FollowEachOtherWhenTheirTimeIsOver) {
  SetChain(RDLTOSet::LTOIncrementMethod::ExpiryWithoutPurchase);
  Offer(1, "big", 90);
  EXPECT_EQ(Current(), "small");
  PassMinutes(61);
  EXPECT_EQ(Current(), "big");
  PassMinutes(60);
  EXPECT_EQ(Current(), "none");
}

TEST_F(DynamicSalesTest, KeepTheirPlaceBesideOtherChains) {
  Buy(chains.Get("chain")->GetCurrentLTO(), VexoPurchaseResult::Success);
  EXPECT_EQ(Current(), "big");
  auto other = *game.Data().LTOSets_2_1->Get("chain");
  other.reference = "other";
  game.Data().LTOSets_2_1->SetDocuments({other, *game.Data().LTOSets_2_1->Get("chain")});
  chains.OnDataUpdated();
  Offer(0, "small");
  EXPECT_EQ(chains.Get("other")->GetCurrentLTO()->m_dynamicSaleItemData->reference, "small");
  chains.OnDataUpdated();
  EXPECT_EQ(Current(), "big");
}

}  // namespace
