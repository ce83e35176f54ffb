/*
 * Checks when a sale record becomes a sale, who may see it, which price it shows and how it is
 * bought. The fixture fills the store's tables with everything that the one record refers to by
 * name. Tests change that record, the tables or the payment functions and then fetch the sale anew
 * through Get, so a change counts from the next fetch on.
 */
#include <gmock/gmock.h>

#include "kit/CapturedLog.h"
#include "kit/EconomyGame.h"
#include "store/sales/SaleItems.h"

namespace {

using testing::ElementsAre;
using testing::Pair;

class SaleItemsTest : public testing::Test {
 protected:
  SaleItemsTest() {
    auto& tables = m_game.store.Data();
    RDFeature feature;
    feature.reference = "new_lto_system_2017";
    tables.Features_2_1->SetDocuments({feature});
    RDRewardGroup group;
    group.reference = "group";
    group.Rewards = {{.ItemName = "coins", .QuantityMin = 100, .QuantityMax = 100},
                     {.ItemName = "pearl", .QuantityMin = 5, .QuantityMax = 5}};
    tables.RewardGroups_2_1->SetDocuments({group});
    RDProduct chest, bag;
    chest.reference = "chest";
    bag.reference = "bag";
    chest.rewardGroup = bag.rewardGroup = "group";
    tables.Products_2_1->SetDocuments({chest, bag});
    // Sales find their products through m_products, which has to take in the table first.
    m_products.OnDataUpdated();
    RDIAPProduct price;
    price.reference = "price";
    price.vendorID = "vendor.price";
    price.currencyCode = "USD";
    price.currencyCost = 4.99f;
    tables.IAPProducts_2_1->SetDocuments({price});
    RDUserSegment everybody, nobody;
    everybody.reference = "everybody";
    // The bingo qualifier as it is by default lets the test's player in, while a segment without
    // qualifiers, like "nobody", doesn't.
    everybody.bingoQualifiers.emplace();
    nobody.reference = "nobody";
    tables.UserSegments_2_1->SetDocuments({everybody, nobody});

    m_record.reference = "sale";
    m_record.iapProduct = "price";
    m_record.productReferences = {"chest", "bag"};
    m_record.userSegmentReferences = {{"everybody"}};
    m_record.backgroundImageSourceType = RDSaleItem::ImageSourceType::None;
  }
  // Replaces the whole table, so the record passed in is the only sale. It has to keep the
  // reference "sale", by which it is looked up.
  std::optional<LMSaleItem> Get(const RDSaleItem& record) {
    m_game.store.Data().SaleItems_2_1->SetDocuments({record});
    return m_sales.Get("sale");
  }

  // The order matters: m_products and m_sales are built with pointers to the members above them.
  EconomyGame m_game;
  Products m_products{*m_game.game, &m_game.store};
  SaleItems m_sales{*m_game.game, &m_game.store, &m_products};
  RDSaleItem m_record;
};

TEST_F(SaleItemsTest, OffersOnlyWhatIsWholeAndOn) {
  struct Case {
    const char* what;
    std::function<void(RDSaleItem&)> change;
    bool isThere;
  };
  // Each case changes a fresh copy. A record without segments is still offered, but one unknown
  // segment withholds it, even beside a known one.
  for (auto& [what, change, isThere] : {
           Case{"as it is", [](auto&) {}, true},
           Case{"for everybody", [](auto& sale) { sale.userSegmentReferences->clear(); }, true},
           Case{"a segment is missing", [](auto& sale) { sale.userSegmentReferences->push_back("pirates"); }, false},
           Case{"the price is missing", [](auto& sale) { sale.iapProduct = "free"; }, false},
           Case{"nothing to sell", [](auto& sale) { sale.productReferences.clear(); }, false},
       }) {
    auto record = m_record;
    change(record);
    EXPECT_EQ(Get(record).has_value(), isThere) << what;
  }
  m_game.store.Data().Features_2_1->SetDocuments({});
  m_game.features.OnDataUpdated();
  EXPECT_FALSE(Get(m_record)) << "the feature is off";
}

TEST_F(SaleItemsTest, IsShownToItsSegments) {
  EXPECT_TRUE(Get(m_record)->CanShowUser(m_game.profiler));
  // A player has to be in every segment named, so adding one that doesn't match hides the sale.
  m_record.userSegmentReferences->push_back("nobody");
  EXPECT_FALSE(Get(m_record)->CanShowUser(m_game.profiler));
}

TEST_F(SaleItemsTest, ShowsThePriceOfThePlatformsStoreIfItKnowsOne) {
  using Text = LMSaleItem::DisplayText;
  EXPECT_EQ(Get(m_record)->GetDisplayText(Text::Price), "4.99 USD");
  // "N/A" counts as no price, and the record's own cost and currency are shown. The lambda holds
  // local by reference, so assigning it later changes the answer.
  std::string local = "N/A";
  m_sales.m_payments.GetFormattedPrice = [&](auto& vendorID) { return vendorID == "vendor.price" ? local : "?"; };
  EXPECT_EQ(Get(m_record)->GetDisplayText(Text::Price), "4.99 USD");
  local = "4,79 €";
  EXPECT_EQ(Get(m_record)->GetDisplayText(Text::Price), "4,79 €");
}

TEST_F(SaleItemsTest, BuysAllItsProductsAtOnce) {
  std::vector<VexoPurchaseResult> results;
  // The sale is a temporary that is gone when this statement ends, so a later answer arrives
  // without it.
  auto buy = [&] { Get(m_record)->Purchase([&](auto result, auto) { results.push_back(result); }); };
  buy();
  EXPECT_THAT(results, ElementsAre(VexoPurchaseResult::Failed)) << "there is no store yet";

  VexoPaymentProduct bought;
  SalePayments::OnComplete answer;
  // Keeps the callback instead of calling it, which leaves the purchase open until the test
  // answers.
  m_sales.m_payments.Purchase = [&](auto& vendorID, auto payload, auto onComplete) {
    bought.m_vendorID = vendorID;
    bought.m_customPayload = std::move(payload);
    answer = std::move(onComplete);
  };
  buy();
  // Still only the failure from the first attempt.
  EXPECT_EQ(results.size(), 1u);
  EXPECT_EQ(bought.m_vendorID, "vendor.price");
  EXPECT_EQ(bought.m_customPayload->reference, "sale");
  // Chest and bag share a group and show a quantity of 100 each. Both rewards are counted with
  // that, so the pearls too come to 2 * 100, although their own quantity is 5.
  EXPECT_THAT(*bought.m_customPayload->items, ElementsAre(Pair("coins", 200), Pair("pearl", 200)))
      << "each reward comes in the quantity that its product shows";
  answer(VexoPurchaseResult::Claimed, &bought, {});
  EXPECT_EQ(results.back(), VexoPurchaseResult::Claimed);
}

}  // namespace
