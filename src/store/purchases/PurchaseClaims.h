// Sees to it that a purchase is granted once, whatever is lost or killed on the way.
//
// The id of a granted purchase is kept in the inventory, beside the goods: both are saved together and reach the
// inventory service in one batch. Only then is the purchase finalised, and only when that succeeded is the id dropped.
// If the batch is refused, since another device holds the inventory, goods and id go together with the next load, and
// the purchase is still among the unclaimed ones.
//
// That holds only for items that the service knows: what was never there outlives a download. So all that purchases may
// bring is made known to it before the first one.
#pragma once
#include <functional>
#include <set>
#include <string>
#include <vector>

#include "core/GrowingPause.h"
#include "core/WebSend.h"
#include "economy/inventory/InventoryController.h"

class PurchaseClaims : public engine::Living {
 public:
  static constexpr const char* kRecord = "iap_record";  // the item that remembers them
  using LogFailure = std::function<void(const std::string& transactionID, const std::string& reason)>;
  PurchaseClaims(Inventory::InventoryController& inventory, std::string finalizePurchaseURL, WebSend webInterface,
                 LogFailure logFailure = {});

  using Items = std::vector<std::string>;
  void Expect(const Items& items);    // that purchases may bring
  bool CanGrant(const Items& items);  // now; if not, it comes to that as soon as the service takes changes
  // False: it can't be granted now. True without a call of `grant`: it was granted before.
  bool Claim(const std::string& transactionID, const Items& items, const std::function<void()>& grant);
  bool IsGranted(const std::string& transactionID) const;
  void Update(float deltaTime);

 private:
  std::vector<std::string> Granted() const;
  void Remember(const std::vector<std::string>& transactionIDs);
  void Finalize(const std::string& transactionID);

  Inventory::InventoryController& m_inventory;
  const std::string m_finalizePurchaseURL;
  const WebSend m_webInterface;
  const LogFailure m_logFailure;
  std::set<std::string> m_finalized;  // in this run; a list that took its time may still name them
  std::set<std::string> m_tried;      // in this round
  std::set<std::string> m_expected;   // items that the service may not know
  std::set<std::string> m_known;      // and those that it does
  bool m_isFinalizing = false;
  GrowingPause m_pause{10, 300};  // until the next round
};
