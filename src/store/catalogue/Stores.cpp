/*
 * Turns the store tables into pages, picks the page that a player sees, works out what an item
 * brings, and takes a purchase from the order to the goods. Purchase writes the shown amounts into
 * the payload, and WhatIsGranted reads them back once the payment is there. Both
 * IAPGrantTransaction and ProcessUnclaimedPurchases end in Grant, which claims the transaction ID
 * and awards the goods together. A success is then queued in an outbox, which Update drives and
 * Report empties into the analytics.
 */
#include "store/catalogue/Stores.h"

#include <algorithm>

#include "analytics/CasualTallix.h"
#include "core/CasualGame.h"
#include "core/web/NetworkStatusCentre.h"
#include "economy/dynamic/DynamicRewardGroups.h"
#include "economy/inventory/InventoryController.h"
#include "economy/items/ItemController.h"
#include "economy/items/RewardTables.h"
#include "economy/player/UserSegments.h"
#include "economy/vip/VIPController.h"
#include "engine/base/Log.h"
#include "refdata/Features.h"
#include "refdata/records/OfferRecords.h"
#include "store/catalogue/PurchaseProfiler.h"

// The claims get the member m_finalizePurchaseURL, since the parameter has been moved from by
// then. That needs the member to stay declared before m_claims in the class.
Stores::Stores(CasualGame& game, CasualDataStoreController* dataStoreController, const IAPProducts* products,
               std::string finalizePurchaseURL, WebSend webInterface)
    : DepotController(dataStoreController, kRecordName<RDStore>),
      m_game(game),
      m_products(products),
      m_finalizePurchaseURL(std::move(finalizePurchaseURL)),
      m_claims(
          *game.m_inventory, m_finalizePurchaseURL, std::move(webInterface),
          [this](const std::string& transactionID, const std::string& reason) {
            m_game.LogEvent("iap", "finalization_failure", {{"transaction_id", transactionID}, {"reason", reason}});
          }),
      m_successes({*game.m_inventory, PurchaseClaims::kRecord, "unreported_purchases"},
                  [this](const Success& success, const auto& tell) {
                    // The report comes before the word that it arrived. The other way round, a
                    // crash in between could lose it.
                    Report(success.purchase);
                    tell(Delivery::Arrived);
                  }) {}

void Stores::Update(float deltaTime) {
  m_claims.Update(deltaTime);
  m_successes.Update(deltaTime);
}

// ---------- the catalogue

std::shared_ptr<const Store> Stores::Get(const std::string& storeRef) {
  // Both tables are asked for before the cache, so a call that comes before they are loaded gets
  // none without touching it.
  auto stores = Data().Stores();
  auto items = Data().StoreItems();
  if (storeRef.empty() || !stores || !items) return nullptr;
  return m_storeCache.Get(storeRef, [&]() -> std::shared_ptr<const Store> {
    auto record = stores->Get(storeRef);
    if (!record) return nullptr;
    auto store = std::make_shared<Store>(Store{record, {}});
    for (auto& reference : record->storeItemReferences) {
      if (auto item = items->Get(reference)) {
        store->items.push_back(std::make_shared<StoreItem>(StoreItem{item, m_products->Get(item->iapProduct)}));
      } else {
        // The rest of the page still sells. An index into items may therefore differ from the one
        // in storeItemReferences.
        engine::LogError("Error missing StoreItem ({}) found in RDStore data: {}", std::string(reference), storeRef);
      }
    }
    return store;
  });
}

// The store sells for money, and so do offers.
void Stores::OnFreshTables() {
  // Collects the names of whatever a payment could bring, from the store's items and from the
  // offers. A name may appear more than once, and groups that aren't found are left out.
  std::vector<std::string> items;
  const auto addGroup = [&](const std::string& reference) {
    if (const auto group = m_game.m_rewardGroups->Get(reference))
      for (auto& reward : group->Rewards) items.push_back(reward.ItemName);
  };
  const auto addProducts = [&](const std::vector<RDDynamicOffer::FixedProduct>& products) {
    for (auto& product : products) items.push_back(product.itemName);
  };
  const auto forEach = [](const auto& table, const auto& add) {
    if (table)
      for (auto& record : table->GetDocuments()) add(*record);
  };
  forEach(Data().StoreItems(), [&](auto& item) { addGroup(item.rewardGroupName); });
  // The line above follows rewardGroupName only, not the dynamicRewardGroup of drawn items. Items
  // with dynamic reward data are therefore added by themselves.
  for (auto& item : m_game.m_items->GetAll())
    if (!item->DynamicRewardData().empty()) items.push_back(item->GetReference());
  forEach(Data().PurchaseItems(), [&](auto& line) { addGroup(line.rewardGroup); });
  forEach(Data().PriceSets(), [&](auto& prices) { items.push_back(prices.itemName); });
  forEach(Data().DynamicOffers(), [&](auto& offer) {
    addProducts(offer.fixedProducts);
    for (auto& own : offer.fixedProductsOverride) addProducts(own.fixedProducts);
  });
  m_claims.Expect(items);
}

std::vector<std::shared_ptr<const Store>> Stores::GetAllStores() {
  std::vector<std::shared_ptr<const Store>> all;
  if (auto stores = Data().Stores())
    for (auto& record : stores->GetDocuments())
      if (auto store = Get(record->reference)) all.push_back(std::move(store));
  // Ascending, and pages of equal priority stay in the order of the table. The methods that choose
  // a single page take the highest priority instead.
  std::ranges::stable_sort(all, {}, [](auto& store) { return store->m_store->storePriority; });
  return all;
}

std::shared_ptr<const Store> Stores::GetAvailableStoreByType(int storeCategory) {
  const auto stores = Data().Stores();
  if (!stores) return nullptr;
  // Without the feature the first default page of the category wins, whatever its priority. With
  // it, segments decide who may see a page, and the highest priority wins; of priorities 1, 5 and
  // 5 it is the first 5, as only a greater one replaces what was found.
  const bool isDynamic = m_game.m_features->GetValue("DynamicStorePricing");
  const auto isForPlayer = [&](const RDStore& store) {
    return isDynamic ? m_game.m_userSegments->FitsAll(store.userSegmentReferences) : store.defaultStore;
  };
  std::shared_ptr<const RDStore> found;
  for (auto& store : stores->GetDocuments())
    if (store->storeCategory == storeCategory && isForPlayer(*store) &&
        (!found || (isDynamic && store->storePriority > found->storePriority)))
      found = store;
  return found ? Get(found->reference) : nullptr;
}

// The default page of its category, where this one is made for some players. None where it has a tab of its own.
std::shared_ptr<const Store> Stores::FindPageBelow(const RDStore& page) {
  if (page.defaultStore || page.userSegmentReferences.empty()) return nullptr;
  // The table isn't checked here. GetTabs and GetPageBehind pass pages from GetAllStores, which
  // gives none without it; a new caller must see to that as well.
  for (auto& store : Data().Stores()->GetDocuments())
    if (store->defaultStore && store->storeCategory == page.storeCategory) return Get(store->reference);
  return nullptr;
}

std::vector<std::shared_ptr<const Store>> Stores::GetTabs() {
  auto tabs = GetAllStores();
  // A page made for some players stays a tab if its category has no default page, or nobody could
  // reach it through the tabs.
  std::erase_if(tabs, [this](auto& store) { return FindPageBelow(*store->m_store) != nullptr; });
  return tabs;
}

std::shared_ptr<const Store> Stores::GetPageBehind(const std::shared_ptr<const Store>& tab) {
  if (!m_game.m_features->GetValue("DynamicStorePricing")) return tab;
  auto pages = GetAllStores();
  std::erase_if(pages, [&](auto& page) {
    // Compares pointers, not references. This works because Get hands out the cached object, so
    // the tab must come from this class too.
    return FindPageBelow(*page->m_store) != tab ||
           !m_game.m_userSegments->FitsAll(page->m_store->userSegmentReferences);
  });
  const auto best = std::ranges::max_element(pages, {}, [](auto& page) { return page->m_store->storePriority; });
  // The tab's own priority doesn't count: any page behind it that fits the player goes before it,
  // and the tab is shown only when none does.
  return best == pages.end() ? tab : *best;
}

RewardGroup Stores::AddVIPBonus(const RewardGroup& goods) const {
  const auto tier = m_game.m_vipController->GetCurrentVIPTier(true);
  return tier ? goods.CreateScaledClone(tier->PurchaseScaleMultiplier) : goods;
}

std::optional<RewardGroup> Stores::GetGoods(const StoreItem& item) const {
  const auto group =
      item.isDrawn() ? GetDrawnGroup(item) : m_game.m_rewardGroups->Get(item.m_storeItemData->rewardGroupName);
  if (!group) return {};
  // WhatIsGranted settles with the same check, so what is shown and what is granted follow one
  // rule.
  return group->Settle([this](auto& name) { return m_game.CanAwardItem(name); });
}

std::optional<RewardGroup> Stores::GetRewards(const StoreItem& item) const {
  const auto goods = GetGoods(item);
  return goods ? std::optional(AddVIPBonus(*goods)) : std::nullopt;
}

// The same until the day of the services ends. What it brings on every day is listed.
std::optional<RewardGroup> Stores::GetDrawnGroup(const StoreItem& item) const {
  // The draw depends on the item and on the end of the current day. At second 100000 the day is 1,
  // so the end is 2 * 86400 = 172800; at exactly 86400 it is 172800 too, so the end lies after the
  // present moment. If nothing can be drawn, the listed rewards aren't given alone either.
  constexpr int kDay = 86400;
  const auto drawn = m_game.m_dynamicRewardGroups->Get(item.m_storeItemData->dynamicRewardGroup);
  auto group = drawn ? drawn->GetRewardGroup(item.reference(), (m_game.GetTime() / kDay + 1) * kDay) : std::nullopt;
  if (const auto listed = m_game.m_rewardGroups->Get(item.m_storeItemData->rewardGroupName); group && listed)
    for (auto& reward : listed->Rewards) group->AddReward(reward);
  return group;
}

// ---------- buying

// The amounts go with the purchase: until it is paid, a new day may have begun, or an event for VIPs have ended.
static VexoPurchasePayload MakePayload(const StoreItem& item, const RewardGroup& rewards) {
  // Rewards of the same item are added up: 100 and 50 coins become one entry of 150.
  engine::OrderedMap<std::string, int> items;
  for (auto& reward : rewards.Rewards) items[reward.ItemName] += reward.GetQuantity();
  // WhatIsGranted looks the reference up as a group only if the payload has no items. For a drawn
  // item it can therefore be the item's own reference, which tells the record of purchases what
  // was bought.
  return {.items = std::move(items),
          .reference = item.isDrawn() ? item.reference() : item.m_storeItemData->rewardGroupName};
}

StorePurchaseResult ToStoreResult(VexoPurchaseResult result) {
  using Payment = VexoPurchaseResult;
  using Store = StorePurchaseResult;
  // InvalidItem, ConnectionRequired and StoreNotAvailable have no counterpart here; Purchase gives
  // them itself before a payment begins.
  switch (result) {
    case Payment::Success:
      return Store::Success;
    case Payment::Cancelled:
      return Store::Cancelled;
    case Payment::NotDeliverable:
      return Store::NotDeliverable;
    case Payment::PurseFull:
      return Store::PurseFull;
    case Payment::InProgress:
      return Store::OnItsWay;
    case Payment::EarlierUnpaid:
      return Store::EarlierUnpaid;
    case Payment::Unanswered:
      return Store::Unanswered;
    default:
      return Store::Failed;
  }
}

void Stores::Purchase(const StoreItem& storeItem, const RewardGroup& rewards, OnPurchased onComplete) {
  // Holds its own copy of onComplete, as it may still be needed when OpenStore calls back after
  // this method has returned.
  const auto refuse = [onComplete](PurchaseResult why, const char* error = nullptr) {
    if (error) engine::LogError("{}", error);
    if (onComplete) onComplete(false, why, {});
  };
  if (rewards.Rewards.empty()) return refuse(PurchaseResult::InvalidItem);
  if (m_finalizePurchaseURL.empty()) return refuse(PurchaseResult::Failed, "Purchase Finalization URL is not set");
  if (!m_game.m_networkStatus->IsNetworkAvailable()) return refuse(PurchaseResult::ConnectionRequired);
  if (storeItem.vendorProductId().empty())
    return refuse(PurchaseResult::InvalidItem, "VendorProductID not set on IAP item");
  auto& provider = *m_game.m_paymentProvider;
  // Product and payload are made now and kept by value. The caller's item and rewards needn't live
  // until the callback, and the amounts stay those that were shown.
  provider.OpenStore([=, &provider, product = storeItem.vendorProductId(), payload = MakePayload(storeItem, rewards)] {
    if (!provider.IsIAPInitialized()) return refuse(PurchaseResult::StoreNotAvailable, "IAP is not initialized");
    provider.Purchase(product, payload,
                      [onComplete](VexoPurchaseResult result, const VexoPaymentProduct*, Rewards granted) {
                        if (!onComplete) return;
                        // Only a finished payment counts as success. One in progress arrives as
                        // false with OnItsWay, though its goods may still come, so callers should
                        // look at the result before they speak of failure.
                        onComplete(result == VexoPurchaseResult::Success, ToStoreResult(result), std::move(granted));
                      });
  });
}

// ---------- granting

std::optional<RewardGroup> Stores::WhatIsGranted(const VexoPurchasePayload& payload) const {
  // Amounts in the payload go first and get no VIP bonus here, since they were fixed with the
  // order. Only a payload without items falls back on its group, with the bonus of the present
  // tier.
  std::optional<RewardGroup> group;
  if (payload.items && !payload.items->empty()) {
    group.emplace();
    for (auto& [item, quantity] : *payload.items) group->AddReward(item, quantity);
  } else if (const auto goods = m_game.m_rewardGroups->Get(payload.reference)) {
    group = AddVIPBonus(*goods);
  } else {
    engine::LogError("Reward group not found");
  }
  if (group) group = group->Settle([this](auto& item) { return m_game.CanAwardItem(item); });
  // A group from which nothing is left counts as none, so that such a purchase isn't claimed for
  // nothing.
  return group && !group->Rewards.empty() ? group : std::nullopt;
}

// For the record of purchases: of single items the hard currency counts first, of a group whatever it lists first.
std::string Stores::CurrencyOf(const VexoPurchasePayload& payload, const RewardGroup& granted) const {
  const std::string hard = m_game.HardCurrencyName(), soft = m_game.SoftCurrencyName();
  // With 500 soft and 10 hard in the payload the answer is hard. A group without payload items
  // that lists soft before hard gives soft, and one with neither gives an empty name.
  if (payload.items && payload.items->contains(hard)) return hard;
  auto found = std::ranges::find_if(granted.Rewards,
                                    [&](auto& reward) { return reward.ItemName == hard || reward.ItemName == soft; });
  return found == granted.Rewards.end() ? "" : found->ItemName;
}

static PurchaseClaims::Items ItemsOf(const RewardGroup& group) {
  PurchaseClaims::Items items;
  for (auto& reward : group.Rewards) items.push_back(reward.ItemName);
  return items;
}

bool Stores::HasRoomFor(const RewardGroup& goods) const {
  return std::ranges::all_of(goods.Rewards, [this](const Reward& reward) {
    // Added in 64 bits, because the sum may exceed an int: 2147483000 owned and 1000 more make
    // 2147484000, which is above 2147483647, so there is no room.
    return std::int64_t(m_game.m_inventory->QuantityOfItem(reward.ItemName)) + reward.GetQuantity() <= INT32_MAX;
  });
}

std::optional<VexoPurchaseResult> Stores::FindObstacle(const VexoPurchasePayload& payload) {
  const auto granted = WhatIsGranted(payload);
  // What can't be delivered is reported before a full purse, as making room wouldn't help it. No
  // value at the end means that nothing stands in the way.
  if (!granted || !m_claims.CanGrant(ItemsOf(*granted))) return VexoPurchaseResult::NotDeliverable;
  return HasRoomFor(*granted) ? std::nullopt : std::optional(VexoPurchaseResult::PurseFull);
}

std::optional<Stores::Rewards> Stores::IAPGrantTransaction(const VexoPaymentTransaction& transaction) {
  auto rewards = Grant(transaction);
  // Callers must tell an empty list from none: empty means granted with nothing to list, none
  // means not granted.
  if (rewards && !transaction.m_customPayload.items) rewards->clear();
  return rewards;
}

std::optional<Stores::Rewards> Stores::Grant(const VexoPaymentTransaction& transaction) {
  // An empty list, not none. A purchase that was granted but never claimed from the provider can
  // so be claimed later without paying out twice.
  if (m_claims.IsGranted(transaction.m_transactionID)) return Rewards();
  const auto granted = WhatIsGranted(transaction.m_customPayload);
  // The purse may have filled since it was ordered. What doesn't fit would be lost, so it waits.
  if (!granted || !HasRoomFor(*granted)) return {};
  Rewards rewards;
  // The award and its records are made inside the claim, and if that fails the purchase counts as
  // not granted. The callback fills locals by reference, so Claim has to run it before it returns.
  const bool isClaimed = m_claims.Claim(transaction.m_transactionID, ItemsOf(*granted), [&] {
    rewards = m_game.Transaction(*granted, transaction.m_eventName, transaction.m_sourceSink, true);
    if (m_game.m_purchaseProfiler->IsInitialized())
      m_game.m_userProfiler->RecordIAP(transaction.m_customPayload.reference,
                                       CurrencyOf(transaction.m_customPayload, *granted), transaction.m_price);
    if (OnPurchaseClaimed) OnPurchaseClaimed(*granted, transaction.m_price);
    // The outbox is set up on the same inventory record as the claims. Queued here, the report
    // belongs to the grant and doesn't depend on the analytics at this moment.
    m_successes.Add({.purchase = transaction});
  });
  if (!isClaimed) return {};
  return rewards;
}

// Saved at once: from now on nothing else remembers it.
void Stores::Report(const VexoPaymentTransaction& purchase) {
  // Rebuilt from the stored transaction alone, since the report may come when the provider no
  // longer holds the purchase.
  const VexoPaymentProduct product{.m_vendorID = purchase.m_vendorID,
                                   .m_customPayload = purchase.m_customPayload,
                                   .m_currencyCode = purchase.m_currencyCode,
                                   .m_currencyCost = purchase.m_price,
                                   .m_transactionID = purchase.m_transactionID};
  m_game.m_tallixController->LogPurchaseComplete(VexoPurchaseResult::Success, &product, purchase.m_logData);
  m_game.m_tallixController->SaveToDisk();
}

bool Stores::HasPaidForTooMuch() const {
  return std::ranges::any_of(m_game.m_paymentProvider->GetUnclaimedPurchases(), [this](auto& purchase) {
    // Purchases that were granted already, or that would give nothing, don't count: more room
    // wouldn't change them.
    const auto goods = IsGranted(purchase.first) ? std::nullopt : WhatIsGranted(*purchase.second.m_customPayload);
    return goods && !HasRoomFor(*goods);
  });
}

Stores::Rewards Stores::ProcessUnclaimedPurchases() {
  Rewards all;
  auto& provider = *m_game.m_paymentProvider;
  // Walks a copy, because ClaimPurchase in the loop may change the provider's own collection.
  for (auto& [id, purchase] : VexoPaymentProvider::Purchases(provider.GetUnclaimedPurchases())) {
    auto* product = provider.GetProduct(purchase.m_vendorID);
    // A negative cost stands for an unknown price. Cost and currency then both come from the
    // product, so that they match: -1 with a product at 4.99 is recorded as 4.99, and without a
    // product as 0.
    const auto& priced = purchase.m_currencyCost < 0 && product ? *product : purchase;
    // Asked before Grant, after which old and new purchases would look the same.
    const bool isNew = !m_claims.IsGranted(id);
    // Calls Grant and not IAPGrantTransaction, so the rewards of groups are listed here too.
    auto rewards = Grant({.m_customPayload = *purchase.m_customPayload,
                          .m_eventName = "unclaimed_purchase",
                          .m_sourceSink = purchase.m_customPayload->reference,
                          .m_transactionID = id,
                          .m_price = std::max(0.0f, priced.m_currencyCost),
                          .m_currencyCode = priced.m_currencyCode,
                          .m_vendorID = purchase.m_vendorID});
    if (!rewards) continue;
    // Claimed only after the grant. In the other order, a stop in between would lose what was paid
    // for; what wasn't granted stays unclaimed for the next call.
    provider.ClaimPurchase(id);
    if (isNew && OnGrantedLate) OnGrantedLate(purchase.m_customPayload->reference);
    std::ranges::move(*rewards, std::back_inserter(all));
  }
  return all;
}
