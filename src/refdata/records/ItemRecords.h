// What players own: how items look, what new players get, collectible points and event tickets.
#pragma once
#include <optional>

#include "engine/base/DateTime.h"
#include "refdata/records/BaseEntityDocument.h"
#include "refdata/records/Ref.h"

// The base of records that are items of a kind of their own.
struct RDItemType : BaseEntityDocument {
  JSON_RECORD_AS(RDItemType, BaseEntityDocument)
};

struct RDItem : BaseEntityDocument {
  std::string depot;  // the class of the records that say more about this item
  Ref<Art> smallImage;
  Ref<Art> largeImage;
  Ref<Art> productImage;
  std::string name;
  std::string namePlural;
  int frameStyle = 0;
  Ref<RDDynamicRewardData> dynamicRewardData;
  bool isScalable = false;
  bool isVisible = true;  // on the reward screen
  JSON_LISTED_FROM(BaseEntityDocument)
};

struct RDInventoryDefault : BaseEntityDocument {
  Ref<RDItem> item_reference;
  std::string item_type;  // outdated, not read
  int quantity = 0;
  JSON_LISTED_FROM(BaseEntityDocument)
};

struct RDCollectionItem : RDItemType {
  struct PointImage {
    Ref<Art> imagePath;
    std::string description;
    JSON_LISTED
  };
  std::string summary_name;
  Ref<Art> summary_icon;
  std::vector<PointImage> pointImages;  // for growing values, lowest first
  JSON_LISTED_FROM(RDItemType)

  // The picture of a cell that holds so many points; empty when there are none to choose from.
  std::string GetImageForValue(int pointValue, int minPointsOnCell, int maxPointsOnCell) const;
};

// Opens one event for one player for some time.
struct RDEventTicketItem : RDItemType {
  std::string displayName;
  std::string eventDepot;     // the class of the event's record
  std::string itemReference;  // the event
  int duration = 0;           // seconds
  Ref<Art> iconPath;
  Ref<RDAlert> alertRef;
  float eventTicketScalar = 1;
  JSON_LISTED_FROM(RDItemType)
};

// ---------- loaded, not read
struct RDMetaDataItem : BaseEntityDocument {
  JSON_RECORD_AS(RDMetaDataItem, BaseEntityDocument)
};
struct RDUserInventoryItem : BaseEntityDocument {
  std::string item_type;
  engine::DateTime expires_at;
  std::optional<int> min_quantity;
  std::optional<int> max_quantity;
  double last_claimed_at = 0;
  JSON_LISTED_FROM(BaseEntityDocument)
};

// ---------- of no table
struct RDCatalogueItem : BaseEntityDocument {
  Ref<Art> image;
  std::string name;
  std::string description;
  JSON_LISTED_FROM(BaseEntityDocument)
};
struct RDPowerupItem : BaseEntityDocument {
  Ref<Art> image;
  std::string name;
  std::string description;
  JSON_LISTED_FROM(BaseEntityDocument)
};
