// The lines of a sale: what it gives, as players see it.
#pragma once
#include <optional>

#include "economy/items/ItemView.h"
#include "engine/base/OrderedMap.h"
#include "refdata/DepotController.h"
#include "refdata/records/OfferRecords.h"
#include "refdata/rewards/RewardGroup.h"

class CasualGame;

class PurchaseItem {
 public:
  using Items = engine::OrderedMap<std::string, int>;  // quantities by item
  // So much of what a price buys in the store. A badge tells how much more that is or, for a free bonus, all of it.
  PurchaseItem(CasualGame& game, const std::string& item, int quantity, bool showsBadge = false, float percentage = 1,
               bool isBonus = false);
  PurchaseItem(CasualGame& game, const RDPurchaseItem& record);

  bool GivesSomething() const { return m_rewards && !m_rewards->Rewards.empty(); }
  void AddTo(Items& items) const;  // all that it gives now, with what the VIP tier adds; ranges are drawn anew

  // ---------- what is seen of it: the first of its rewards
  std::optional<Reward> GetVisualizedReward() const;  // in the quantity for this player
  std::shared_ptr<const ItemView> GetItem(const Reward& reward) const;
  bool IsURLImage() const { return !m_imageURL.empty(); }
  std::string GetImagePath(const Reward& reward) const;
  const std::string& BadgeTextTop() const { return m_badgeTextTop; }
  const std::string& BadgeTextBottom() const { return m_badgeTextBottom; }
  bool ShowsBadge() const { return !m_badgeTextTop.empty() || !m_badgeTextBottom.empty(); }

 private:
  std::vector<Reward> GetScaledRewards() const;

  CasualGame& m_game;
  std::optional<RewardGroup> m_rewards;
  std::string m_badgeTextTop, m_badgeTextBottom, m_imageURL;
};

class PurchaseItems : public DepotController {
 public:
  PurchaseItems(CasualGame& game, CasualDataStoreController* dataStoreController)
      : DepotController(dataStoreController, kRecordName<RDPurchaseItem>), m_game(game) {}
  std::shared_ptr<const PurchaseItem> Get(const std::string& reference);

 private:
  CasualGame& m_game;
  Kept<const PurchaseItem, ForGood> m_cachedPurchaseItems;
};
