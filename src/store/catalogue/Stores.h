// The catalogue of the coin store: its pages, what lies on them, and how it is bought and granted.
//
//   auto store = stores->Get("coin_store_ref");
//   auto& item = *store->items[0];
//   stores->Purchase(item, *stores->GetRewards(item), [](bool success, auto result, auto granted) { ... });
#pragma once
#include <functional>
#include <optional>

#include "economy/inventory/Outbox.h"
#include "store/catalogue/IAPProducts.h"
#include "store/purchases/PurchaseClaims.h"
#include "store/purchases/VexoPaymentProvider.h"

class CasualGame;

struct StoreItem {
  std::shared_ptr<const RDStoreItem> m_storeItemData;
  std::shared_ptr<const RDIAPProduct> m_IAPproduct;  // none: it can't be bought
  const std::string& reference() const { return m_storeItemData->reference; }
  bool isDrawn() const { return !m_storeItemData->dynamicRewardGroup.empty(); }  // anew each day, for each player
  float cost() const { return m_IAPproduct ? m_IAPproduct->currencyCost : 0; }
  std::string vendorProductId() const { return m_IAPproduct ? m_IAPproduct->vendorID : ""; }
};

struct Store {
  std::shared_ptr<const RDStore> m_store;
  std::vector<std::shared_ptr<const StoreItem>> items;
  const std::string& reference() const { return m_store->reference; }
};

enum class StorePurchaseResult : int {
  Success,
  Failed,
  InvalidItem,
  NotEnoughCurrency,
  ConnectionRequired,
  Cancelled,
  StoreNotAvailable,
  NotDeliverable,
  PurseFull,
  OnItsWay,       // paid, or about to be; the store has it as soon as the services say so
  EarlierUnpaid,  // nothing more is sold at this price until an earlier purchase is paid
  Unanswered      // nobody knows whether it was paid; if so, it comes
};
StorePurchaseResult ToStoreResult(VexoPurchaseResult result);  // of a payment

class Stores : public DepotController {
 public:
  using PurchaseResult = StorePurchaseResult;
  using Rewards = VexoPaymentProvider::Rewards;
  using OnPurchased = std::function<void(bool success, PurchaseResult result, Rewards granted)>;

  Stores(CasualGame& game, CasualDataStoreController* dataStoreController, const IAPProducts* products,
         std::string finalizePurchaseURL, WebSend webInterface);
  void Update(float deltaTime) override;

  std::shared_ptr<const Store> Get(const std::string& storeRef);
  std::vector<std::shared_ptr<const Store>> GetAllStores();  // in the order of their priorities
  // The page of a category, as a rule always the same; with the feature "DynamicStorePricing" the best for this player.
  std::shared_ptr<const Store> GetAvailableStoreByType(int storeCategory);
  // All pages but those that are made for some players and lie behind the tab of their category's default page.
  std::vector<std::shared_ptr<const Store>> GetTabs();
  // What a tab shows this player now: its own page, or the one behind it that is made for him.
  std::shared_ptr<const Store> GetPageBehind(const std::shared_ptr<const Store>& tab);
  // What an item brings without the VIP tier's bonus. Some bring other things each day: whoever shows them keeps them.
  std::optional<RewardGroup> GetGoods(const StoreItem& item) const;
  RewardGroup AddVIPBonus(const RewardGroup& goods) const;             // of the tier in which the player is now
  std::optional<RewardGroup> GetRewards(const StoreItem& item) const;  // both

  // Sells what the player was shown, and that is granted whenever it is paid.
  void Purchase(const StoreItem& storeItem, const RewardGroup& rewards, OnPurchased onComplete);
  bool HasRoomFor(const RewardGroup& goods) const;  // in the purse: what doesn't fit would be paid for and lost
  std::optional<VexoPurchaseResult> FindObstacle(const VexoPurchasePayload& payload);  // to granting it now
  bool IsGranted(const std::string& transactionID) const { return m_claims.IsGranted(transactionID); }
  // Grants what was paid for. None when that gave nothing; the purchase then stays unclaimed. What a group of rewards
  // gave isn't listed.
  std::optional<Rewards> IAPGrantTransaction(const VexoPaymentTransaction& transaction);
  Rewards ProcessUnclaimedPurchases();  // all that came by it
  bool HasPaidForTooMuch() const;       // something waits until the purse has room for it

  std::function<void(const RewardGroup& granted, float price)> OnPurchaseClaimed;  // for whoever counts purchases
  std::function<void(const std::string& reference)> OnGrantedLate;  // of what was paid, and whose buyer heard nothing

 private:
  struct Success {
    std::string id;
    VexoPaymentTransaction purchase;
    bool Join(const Success&) { return false; }
    JSON_RECORD(Success, id, purchase)
  };

  void OnFreshTables() override;
  std::shared_ptr<const Store> FindPageBelow(const RDStore& page);
  std::optional<Rewards> Grant(const VexoPaymentTransaction& transaction);
  void Report(const VexoPaymentTransaction& purchase);
  std::optional<RewardGroup> WhatIsGranted(const VexoPurchasePayload& payload) const;
  std::optional<RewardGroup> GetDrawnGroup(const StoreItem& item) const;
  std::string CurrencyOf(const VexoPurchasePayload& payload, const RewardGroup& granted) const;

  CasualGame& m_game;
  const IAPProducts* const m_products;
  const std::string m_finalizePurchaseURL;
  PurchaseClaims m_claims;
  Inventory::Outbox<Success> m_successes;  // for the analytics
  Kept<const Store, ForGood> m_storeCache;
};
