// How one item looks, what it is called, and what becomes of it when it is granted.
#pragma once
#include <memory>
#include <string>

#include "economy/items/RuntimeItem.h"
#include "refdata/records/ItemRecords.h"

enum class ItemFrames {
  defaultframe,
  bronzeFrame,
  silverFrame,
  goldFrame,
  eventTicketFrame,
  bronzeCardFrame,
  silverCardFrame,
  goldCardFrame
};

class ItemView;

// What one granted reward became.
struct FinalizedReward {
  std::shared_ptr<const ItemView> sourceItem;
  int originalQuantity = 0;
  FinalRewards finalRewards;
  int GetDuplicateSourceItemQty() const;  // how many of the source item were turned into something else
};
// What a grant has given in all: sums by item, in the order in which the items first came.
engine::OrderedMap<std::string, int> GetGrantedItems(const std::vector<FinalizedReward>& rewards);

class ItemView : public std::enable_shared_from_this<ItemView> {
 public:
  // A view on the record of another item, the fallback, says which item it stands for.
  explicit ItemView(std::shared_ptr<const RDItem> itemData, IRuntimeItemController* runtimeItemController = nullptr,
                    std::string generatedReference = "")
      : m_itemData(std::move(itemData)),
        m_runtimeItemCntrl(runtimeItemController),
        m_generatedReference(std::move(generatedReference)) {}

  const std::string& GetReference() const;                                // of the item itself: this is what is granted
  const std::string& Reference() const { return m_itemData->reference; }  // of the record
  const std::string& Name() const { return m_itemData->name; }
  const std::string& NamePlural() const { return m_itemData->namePlural; }
  const std::string& GetName(int quantity) const { return quantity > 1 ? NamePlural() : Name(); }
  const std::string& SmallImage() const { return m_itemData->smallImage; }
  const std::string& LargeImage() const { return m_itemData->largeImage; }
  const std::string& GetProductImage() const;
  ItemFrames FrameStyle() const { return ItemFrames(m_itemData->frameStyle); }
  const std::string& Depot() const { return m_itemData->depot; }  // the class of the records that say more about it
  bool IsScalable() const { return m_itemData->isScalable; }
  bool IsVisible() const { return m_itemData->isVisible; }
  const std::string& DynamicRewardData() const { return m_itemData->dynamicRewardData; }

  std::shared_ptr<const RuntimeItem> GetRuntimeItem() const;
  FinalizedReward GetFinalRewards(int quantity) const;
  bool IsLevelledItem() const { return GetRuntimeItem()->IsLevelledItem(); }
  RuntimeItem::LevelDelta GetLevelDelta(int quantityDelta, bool isPostTransaction) const {
    return GetRuntimeItem()->GetLevelDelta(quantityDelta, isPostTransaction);
  }

 private:
  const std::shared_ptr<const RDItem> m_itemData;
  IRuntimeItemController* const m_runtimeItemCntrl;
  const std::string m_generatedReference;
};
