// The coin store: its pages and items, and what the platform's store sells at which price.
#pragma once
#include "refdata/records/BaseEntityDocument.h"
#include "refdata/records/Ref.h"

enum class VexoPurchaseType : std::int32_t { Consumable, NonConsumable, Subscription };
JSON_ENUM(VexoPurchaseType, Consumable, NonConsumable, Subscription)

struct RDIAPProduct : BaseEntityDocument {
  std::string vendorID;  // the product's name in the platform's store
  std::string currencyCode;
  float currencyCost = 0;
  VexoPurchaseType purchaseType = VexoPurchaseType::Consumable;
  JSON_LISTED_FROM(BaseEntityDocument)
};

// The price point of every segment.
struct RDIAPSegment : BaseEntityDocument {
  struct SegmentData {
    Ref<RDUserSegment> userSegment;
    Ref<RDIAPProduct> iapProduct;
    JSON_LISTED
  };
  std::vector<SegmentData> segments;
  JSON_LISTED_FROM(BaseEntityDocument)
};

// How much of one item every price buys.
struct RDPriceSet : BaseEntityDocument {
  struct PriceSetData {
    Ref<RDIAPProduct> iapReference;
    int quantity = 0;
    JSON_LISTED
  };
  Ref<RDItem> itemName;
  std::vector<PriceSetData> priceMap;
  Ref<RDScaleSet> scaleSetReference;  // by player level
  JSON_LISTED_FROM(BaseEntityDocument)
};

struct RDStore : BaseEntityDocument {
  enum class StoreType : std::int32_t {
    Generic,
    Cherries,
    Coins,
    StandardDaubers,
    CherryDrip,
    LockedDaubers,
    Club,
    DailyBonus,
    CardPacks,
    Featured
  };
  std::string name;
  Ref<Art> featuredBanner;
  bool defaultStore = false;  // the page that stays when pages don't follow the player
  int storePriority = 0;
  int sortOrder = 0;
  StoreType storeType = StoreType::Generic;  // older form of storeCategory
  int storeCategory = 0;
  Refs<RDUserSegment> userSegmentReferences;
  Refs<RDStoreItem> storeItemReferences;
  JSON_LISTED_FROM(BaseEntityDocument)
};
JSON_ENUM(RDStore::StoreType, Generic, Cherries, Coins, StandardDaubers, CherryDrip, LockedDaubers, Club, DailyBonus,
          CardPacks, Featured)

struct RDStoreItem : BaseEntityDocument {
  enum class ProductType : std::int32_t {
    Generic,
    Cherry,
    Coin,
    Dauber,
    Scratcher,
    SpecialOffer,
    ExtraCalls,
    CherryDrip
  };
  // Kept for older data.
  ProductType productType = ProductType::Generic;
  float cost = 0;
  std::string currency;
  std::string inventoryName;
  std::string bannerTextLocalized;
  std::string nameLocalized;

  std::string name;
  std::string description;
  std::string bannerText;
  std::string payoutTextColor;
  Ref<Art> imagePath;
  int quantity = 0;
  int bonus = 0;
  int itemType = 0;
  Ref<RDRewardGroup> rewardGroupName;
  Ref<RDDynamicRewardGroup> dynamicRewardGroup;
  Ref<RDIAPProduct> iapProduct;
  JSON_LISTED_FROM(BaseEntityDocument)
};
JSON_ENUM(RDStoreItem::ProductType, Generic, Cherry, Coin, Dauber, Scratcher, SpecialOffer, ExtraCalls, CherryDrip)

struct RDLoyaltyCard : BaseEntityDocument {
  int requiredStamps = 0;
  float rewardMultiplier = 0;
  Ref<RDItem> rewardType;
  Ref<RDScaleSet> scaleSetReference;  // by player level
  Ref<RDEventSchedule> schedule;
  JSON_LISTED_FROM(BaseEntityDocument)
};
