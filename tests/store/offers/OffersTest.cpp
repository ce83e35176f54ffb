// What offers sell, and at which price.
#include <gmock/gmock.h>

#include "economy/levels/ExpUtils.h"
#include "kit/EconomyGame.h"
#include "kit/FakeStore.h"
#include "store/catalogue/PriceSets.h"
#include "store/catalogue/Stores.h"
#include "store/offers/DynamicOffers.h"
#include "store/offers/Sales_Legacy2019.h"

using testing::ElementsAre;
using testing::Pair;
using Result = VexoPurchaseResult;

namespace {

RDIAPProduct Price(const char* reference, float cost) {
  RDIAPProduct price;
  price.reference = price.vendorID = reference;
  price.currencyCost = cost;
  price.currencyCode = "USD";
  return price;
}

class OffersTest : public testing::Test {
 protected:
  OffersTest() {
    auto& tables = m_game.Data();
    tables.VIPTiers_2_1->SetDocuments({});
    tables.IAPProducts_2_1->SetDocuments({Price("cheap", 4.99f), Price("dear", 10), Price("same", 10)});
    RDUserSegment nobody, everybody;
    nobody.reference = "nobody";
    everybody.reference = "everybody";
    everybody.bingoQualifiers.emplace();
    tables.UserSegments_2_1->SetDocuments({nobody, everybody});
    RDIAPSegment segment;
    segment.reference = "prices";
    segment.segments = {{"nobody", "dear"}, {"everybody", "same"}, {"lost", "cheap"}, {"everybody", "cheap"}};
    tables.IAPSegments_2_4->SetDocuments({segment});
    RDPriceSet coins;
    coins.reference = "coins";
    coins.itemName = "coins";
    coins.priceMap = {{"cheap", 7}, {"cheap", 99}};
    tables.PriceSets_2_4->SetDocuments({coins});
    m_offer.reference = "pack";
    m_offer.IAPSegment = "prices";
  }
  DynamicOffer::SalePtr GetSale() {
    m_game.Data().DynamicOffers_2_3->SetDocuments({m_offer});
    const auto offer = DynamicOffers(*m_game.game, m_game->m_dataStoreController).Get("pack", "summer");
    return offer ? offer->GetCurrentSale() : nullptr;
  }
  Result Buy(const Sale& sale) {
    std::optional<Result> result;
    sale.Purchase(sale.GetItems(), [&](Result answer, auto) { result = answer; });
    return result.value();
  }
  EconomyGame m_game;
  RDDynamicOffer m_offer;
};

}  // namespace

TEST_F(OffersTest, SellWhatThePriceOfThisPlayerBuys) {
  m_offer.priceSets = {{.priceSet = "coins", .showBadge = true, .m_percentage = 1.5f}, {.priceSet = "lost"}};
  m_offer.fixedProducts = {{"parrot", 1}};
  auto sale = GetSale();
  ASSERT_TRUE(sale);
  EXPECT_EQ(sale->Reference(), "summer_pack_4.99") << "the dear one is for nobody, and hides the other of its price";
  EXPECT_THAT(sale->GetItems(), ElementsAre(Pair("coins", 10), Pair("parrot", 1)));
  EXPECT_EQ(sale->GetPurchaseItems()[0]->BadgeTextTop(), "50%");

  m_offer.priceSets[0].isFreeBonus = true;
  m_offer.priceSets[0].m_percentage = 0.25f;
  m_offer.fixedProductsOverride = {{{{"crab", 2}}, "cheap"}};
  sale = GetSale();
  EXPECT_THAT(sale->GetItems(), ElementsAre(Pair("coins", 2), Pair("crab", 2)));
  EXPECT_EQ(sale->GetPurchaseItems()[0]->BadgeTextTop(), "25%");

  RDVIPTier tier;
  tier.Tier = 1;
  tier.PurchaseScaleMultiplier = 3;
  m_game.Data().VIPTiers_2_1->SetDocuments({tier});
  EXPECT_THAT(sale->GetItems(), ElementsAre(Pair("coins", 6), Pair("crab", 2))) << "only coins and gems grow";
}

TEST_F(OffersTest, WithoutLinesAreNeitherMadeNorSold) {
  m_offer.priceSets = {{.priceSet = "lost"}};
  EXPECT_FALSE(GetSale());
  FakeStore store(*m_game.game);
  EXPECT_EQ(Buy(Sale(*m_game.game, {.reference = "empty", .iapProduct = std::make_shared<RDIAPProduct>()}, {})),
            Result::Failed);
  EXPECT_FALSE(store.PurchaseInProgress());
}

TEST_F(OffersTest, ListSalesForSegments) {
  RDRewardGroup pearls;
  pearls.reference = "pearls";
  pearls.Rewards = {{.ItemName = "pearl", .QuantityMin = 5, .QuantityMax = 5}};
  m_game.Data().RewardGroups_2_1->SetDocuments({pearls});
  RDPurchaseItem line, hollow;
  line.reference = "line";
  line.rewardGroup = "pearls";
  hollow.reference = "hollow";
  hollow.rewardGroup = "lost";
  m_game.Data().PurchaseItems_2_4->SetDocuments({line, hollow});
  RDSale gift, deal, broken, empty;
  gift.reference = "gift";
  gift.purchaseItems = deal.purchaseItems = {"line"};
  deal.reference = "deal";
  deal.virtualCurrency = "tokens";
  deal.virtualCost = 10;
  broken.reference = "broken";
  broken.purchaseItems = {"line", "lost"};
  empty.reference = "empty";
  empty.purchaseItems = {"line", "hollow"};
  m_game.Data().Sales_2_3->SetDocuments({gift, deal, broken, empty});

  m_offer.saleSegments = {{"nobody", "gift"}, {"", "deal"}};
  auto sale = GetSale();
  ASSERT_TRUE(sale);
  m_game.Give("tokens", 9 - m_game.Owned("tokens"));
  EXPECT_EQ(Buy(*sale), Result::Failed);
  EXPECT_EQ(m_game.Take(), "");
  m_game.Give("tokens", 1);
  EXPECT_EQ(Buy(*sale), Result::Success);
  EXPECT_EQ(m_game.Take(), "tokens -10 virtual_purchase deal\npearl +5 virtual_purchase_rewards deal\n");

  m_offer.saleSegments = {{"everybody", "gift"}};
  EXPECT_EQ(Buy(*GetSale()), Result::Success);
  EXPECT_EQ(m_game.Take(), "pearl +5 collect_reward_offer gift\n");

  m_game.Give("pearl", INT32_MAX);
  m_game.Give("tokens", 10);
  EXPECT_EQ(Buy(*sale), Result::PurseFull);
  EXPECT_EQ(m_game.Take(), "") << "or he would pay for what he can't keep";
  for (auto* unsound : {"broken", "empty", "lost"}) {
    m_offer.saleSegments = {{"everybody", unsound}};
    EXPECT_FALSE(GetSale()) << unsound;
  }
}

// "50% OFF" of what the same would cost in the store, for every price and level that the offer may have.
TEST(ShippedOffers, SaveWhatTheirBadgesSay) {
  EconomyGame game;
  auto costInStore = [&](const std::string& item, int quantity) {
    float cost = 0;
    for (const char* tab : {"coin_store_ref", "gem_store"})
      for (auto& product : game->m_stores->GetPageBehind(game->m_stores->Get(tab))->items) {
        const auto group = game->m_stores->GetRewards(*product);
        for (auto& reward : group->Rewards)
          if (reward.ItemName == item && reward.QuantityMin == quantity) cost = product->cost();
      }
    return cost;
  };
  int badges = 0;
  const auto check = [&](const DynamicOffer& offer, const std::string& reference) {
    const auto sale = offer.GetSaleByReference(reference);
    ASSERT_TRUE(sale) << reference;
    float cost = 0;
    for (auto& line : sale->GetPurchaseItems()) {
      const auto reward = line->GetVisualizedReward();
      if (reward->ItemName != "coins" && reward->ItemName != "tokens") continue;
      // A bonus of 100% makes two of what the store sells.
      const int times = line->ShowsBadge() ? 1 + std::stoi(line->BadgeTextTop()) / 100 : 1;
      const float each = costInStore(reward->ItemName, reward->QuantityMin / times);
      EXPECT_GT(each, 0) << reference << ": the store sells no such amount of " << reward->ItemName;
      cost += float(times) * each;
      badges += times - 1;
    }
    if (!sale->ShowsBadge()) return;
    EXPECT_EQ(std::stoi(sale->BadgeTextTop()), std::lround(100 * (1 - sale->GetIAPPrice() / cost)));
    ++badges;
  };
  for (const int level : {1, 21, 31, 51, 81}) {  // also when it has begun on a lower one
    game.Give("xp", int(ExpUtils::TotalExpForLevel(level)) - game.Owned("xp"));
    for (auto& record : game.Data().DynamicOffers_2_3->GetDocuments()) {
      const bool hasCoins = std::ranges::count(record->priceSets, "coins", &RDDynamicOffer::Product::priceSet) > 0;
      if (record->IAPSegment.empty() || (level > 1 && !hasCoins)) continue;
      const auto offer = game->m_dynamicOffers->Get(record->reference, "test");
      for (auto& price : game->m_iapSegments->Get(record->IAPSegment)->GetAllIAPs())
        check(*offer, fmt::format("test_{}_{}", record->reference, price.m_iapProduct->currencyCost));
      EXPECT_EQ(offer->GetCurrentSale()->Reference(), fmt::format("test_{}_4.99", record->reference));
    }
  }
  EXPECT_GT(badges, 0);
}
