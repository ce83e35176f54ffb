// Dynamic offers: sales priced for each segment, in sets that pop up for a limited time or after something happened.
#pragma once
#include "refdata/records/BaseEntityDocument.h"
#include "refdata/records/GameEventRecord.h"

// What one purchase grants in a sale.
struct RDPurchaseItem : BaseEntityDocument {
  Ref<RDRewardGroup> rewardGroup;  // only its first reward is shown
  std::string badgeTextTop;
  std::string badgeTextBottom;
  std::string imageURL;  // none: the picture of the item
  JSON_LISTED_FROM(BaseEntityDocument)
};

// Paid with money, with virtual currency, or free when it names neither.
struct RDSale : BaseEntityDocument {
  Refs<RDPurchaseItem> purchaseItems;
  Ref<RDIAPProduct> iapProduct;
  Ref<RDItem> virtualCurrency;
  int virtualCost = 0;
  std::string bannerText;
  std::string badgeTextTop;
  std::string badgeTextBottom;
  JSON_LISTED_FROM(BaseEntityDocument)
};

struct RDDynamicOffer : BaseEntityDocument {
  struct SaleSegmentData {
    Ref<RDUserSegment> userSegment;
    Ref<RDSale> sale;
    Ref<RDPurchaseItem> bonusItem;
    JSON_LISTED
  };
  struct Product {
    Ref<RDPriceSet> priceSet;
    bool isFreeBonus = false;
    bool showBadge = false;
    float m_percentage = 1;  // of what the store gives for the price
    JSON_LISTED
  };
  struct FixedProduct {
    Ref<RDItem> itemName;
    int quantity = 0;
    JSON_LISTED
  };
  struct FixedOverride {
    std::vector<FixedProduct> fixedProducts;
    Ref<RDIAPProduct> iapReference;
    JSON_LISTED
  };
  int viewDurationInMinutes = 0;
  std::vector<SaleSegmentData> saleSegments;
  std::string bannerText;
  std::string badgeTextTop;
  std::string badgeTextBottom;
  std::vector<Product> priceSets;
  Ref<RDIAPSegment> IAPSegment;
  std::vector<FixedProduct> fixedProducts;           // in every sale of the offer
  std::vector<FixedOverride> fixedProductsOverride;  // in place of them at certain prices
  JSON_LISTED_FROM(BaseEntityDocument)
};

struct RDDynamicOfferSet : BaseEntityDocument, IRDGameEvent {
  enum class IncrementMethod : std::int32_t { None, ExpiryWithoutPurchase, Purchase };
  enum class ImageSourceType : std::int32_t { Invalid, None, URL, Sprite };

  Refs<RDDynamicOffer> offers;
  IncrementMethod incrementMethod = IncrementMethod::None;
  Refs<RDUserSegment> userSegmentReferences;
  int viewLimit = 0;  // older form of popupLimit
  int viewIntervalInMinutes = 0;
  int popupLimit = 1;
  bool isUnlimited = false;
  int purchaseLimit = 0;
  Ref<RDHudIcon> hudIcon = "default";
  Ref<RDLobbyBanner> lobbyBannerReference;
  Ref<Prefab> prefabPath;
  std::string title;
  std::string subtitle;
  std::string description;
  ImageSourceType backgroundType = ImageSourceType::Invalid;
  std::string backgroundPath;
  std::string timerDescription;
  JSON_LISTED_FROM(BaseEntityDocument)
  GAME_EVENT_ANSWERS("", userSegmentReferences, hudIcon, lobbyBannerReference)  // scheduled by those who name the set
};
JSON_ENUM(RDDynamicOfferSet::IncrementMethod, None, ExpiryWithoutPurchase, Purchase)
JSON_ENUM(RDDynamicOfferSet::ImageSourceType, Invalid, None, URL, Sprite)

// Surface points are codes of the places where an offer may pop up.
struct RDLTO : BaseEntityDocument {
  std::vector<int> surfacePoints;
  Ref<RDEventSchedule> schedule;
  Ref<RDDynamicOfferSet> offerSet;
  JSON_LISTED_FROM(BaseEntityDocument)
};

struct RDGameTrigger : BaseEntityDocument {
  enum class GameTriggerType : std::int32_t {
    Invalid = 0,
    CollectionProgress = 1,
    GoalEventProgress = 2,
    TutorialComplete = 5,
    LapsedSpenderMinutes,
    LevelUp,
    CancelStorePurchase,
    SoftCurrencyLessThan,
    HardCurrencyLessThan
  };
  GameTriggerType triggerType = GameTriggerType::Invalid;
  float threshold = 0;
  JSON_LISTED_FROM(BaseEntityDocument)
};
JSON_ENUM(RDGameTrigger::GameTriggerType, Invalid, CollectionProgress, GoalEventProgress, TutorialComplete,
          LapsedSpenderMinutes, LevelUp, CancelStorePurchase, SoftCurrencyLessThan, HardCurrencyLessThan)

struct RDTSO : BaseEntityDocument {
  int activationIntervalMinutes = 0;
  std::vector<int> surfacePoints;
  Ref<RDEventSchedule> schedule;
  Ref<RDDynamicOfferSet> offerSet;
  Ref<RDGameTrigger> gameTrigger;
  float triggerChance = 1;
  bool allowOverlap = false;
  JSON_LISTED_FROM(BaseEntityDocument)
};
