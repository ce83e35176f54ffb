// One item that dynamic prizes may hold: what it is worth, and how much this player should want it.
#pragma once

#include "economy/items/ItemProfiler.h"
#include "economy/items/ItemView.h"
#include "refdata/DepotController.h"
#include "refdata/records/RewardRecords.h"

struct DynamicReward {
  std::shared_ptr<const ItemView> m_item;
  std::shared_ptr<const RDDynamicRewardData> m_dynamicRewardData;
  int m_satisfiedQualifiers = 0;  // how many of its conditions hold for the player now
  int m_Quantity = 0;             // set when it is drawn

  const std::string& ItemReference() const { return m_item->GetReference(); }
  float Value() const { return m_dynamicRewardData->value; }
  float LeastValue() const { return Value() * float(m_dynamicRewardData->leastQuantity); }
  int GetQuantityFor(float money) const;
  float DropWeight() const { return m_dynamicRewardData->dropWeight; }
  bool IsReservable() const { return m_dynamicRewardData->isReservable; }
  bool IsQualified() const { return m_satisfiedQualifiers > 0; }
  float Desirability() const { return m_dynamicRewardData->desirability * float(m_satisfiedQualifiers + 1); }
  Reward ConvertToReward() const;
};

class DynamicRewardData : public DepotController {
 public:
  DynamicRewardData(CasualDataStoreController* dataStoreController, ItemProfiler* itemProfiler)
      : DepotController(dataStoreController, kRecordName<RDDynamicRewardData>), m_itemProfiler(itemProfiler) {}
  // None for an item without such data. An item keeps the data that it had at first.
  std::optional<DynamicReward> GetReward(const std::shared_ptr<const ItemView>& item);

 private:
  ItemProfiler* const m_itemProfiler;
  Kept<const RDDynamicRewardData, ForGood> m_drdCache;  // by the item's reference
};
