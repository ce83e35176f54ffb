// The older sales: products, the offers that sell them, and chains of such offers.
#pragma once
#include <optional>

#include "refdata/records/OfferRecords.h"

// What it grants can stand in two forms side by side, the reward group and the older item fields.
// The record doesn't choose between them; that is left to its reader.
struct RDProduct : BaseEntityDocument {
  using ImageSourceType = RDDynamicOfferSet::ImageSourceType;
  int bingoPrefabType = 0;
  std::string itemName;  // older form of the reward group, like the next two
  int quantity = 0;
  bool isScalable = false;
  Ref<RDRewardGroup> rewardGroup;  // only its first reward is shown
  bool showsBadge = false;
  std::string badgeTextTopFormatString;
  std::string badgeTextBottomFormatString;
  float percentBonus = 0;
  float bonusMultiplier = 0;
  ImageSourceType backgroundImageSourceType = ImageSourceType::Invalid;
  std::string backgroundImageSourcePath;
  ImageSourceType itemImageSourceType = ImageSourceType::Invalid;
  std::string itemImageSourcePath;
  JSON_LISTED_FROM(BaseEntityDocument)
};

struct RDSaleItem : BaseEntityDocument {
  using ImageSourceType = RDDynamicOfferSet::ImageSourceType;
  int bingoPrefabType = 0;
  Refs<RDProduct> productReferences;
  // Starts as an empty list, which IsValid accepts; only having no list at all fails.
  std::optional<Refs<RDUserSegment>> userSegmentReferences = Refs<RDUserSegment>();
  Ref<RDIAPProduct> iapProduct;
  float price = 0;
  std::string currency;
  // IsValid refuses the starting value, so a sale item has to state its background, if only as
  // None.
  ImageSourceType backgroundImageSourceType = ImageSourceType::Invalid;
  std::string backgroundImageSourcePath;
  int displayPriority = 0;
  std::string displayNameSingular;
  std::string descriptionLongFormatString;
  bool showsBadge = false;
  std::string badgeTextTopFormatString;
  std::string badgeTextBottomFormatString;
  JSON_LISTED_FROM(BaseEntityDocument)

  bool IsValid() const;
};

// The next two say in the log why they are not valid.
struct RDDynamicSaleItem : BaseEntityDocument, IRDGameEvent {
  // Names the icon record "default", so an item that sets none still refers to one.
  Ref<RDHudIcon> hudIconReference = "default";
  Ref<RDLobbyBanner> lobbyBannerReference;
  // Starts with no value, like the sale items below. IsValid refuses both a missing and an empty
  // list but logs them differently.
  std::optional<std::vector<int>> bingoSurfacePoints;
  std::optional<Refs<RDSaleItem>> saleItemReferences;
  Ref<RDEventSchedule> scheduleRef;
  Refs<RDUserSegment> userSegments;
  int viewDuration = 60;
  int displayPriority = 0;
  int viewLimit = 0;
  int viewIntervalInMinutes = 0;
  bool isUnlimited = false;
  int purchaseLimit = 0;
  bool useGlobalScarcity = false;  // all players share what is left
  int startingQuantity = 0;
  // Starts as an empty text, which counts as present, so IsValid complains only when the value is
  // missing altogether.
  std::optional<std::string> timerDescriptionFormatString = "";
  std::string title;
  std::string subtitle;
  bool excludeIfNewSalesActive = false;
  JSON_LISTED_FROM(BaseEntityDocument)
  GAME_EVENT_ANSWERS(scheduleRef, userSegments, hudIconReference, lobbyBannerReference)

  bool IsValid() const;
  // Returns a copy, empty when there is no list, so callers can loop without a check. Whoever must
  // tell missing from empty has to look at the field itself.
  std::vector<int> SurfacePoints() const { return bingoSurfacePoints.value_or(std::vector<int>()); }
};

struct RDLTOSet : BaseEntityDocument {
  // The numbers differ from RDDynamicOfferSet::IncrementMethod, which begins with None:
  // ExpiryWithoutPurchase is 0 here and 1 there, Purchase 1 here and 2 there. Convert by name, not
  // by cast.
  enum class LTOIncrementMethod : std::int32_t { ExpiryWithoutPurchase, Purchase };
  // This list and the next two start present but empty, and IsValid wants at least one entry in
  // each, so a set left at its defaults is not valid.
  std::optional<Refs<RDUserSegment>> userSegments = Refs<RDUserSegment>();
  std::optional<std::vector<int>> surfacePoints = std::vector<int>();
  std::optional<Refs<RDDynamicSaleItem>> ltoReferences = Refs<RDDynamicSaleItem>();  // in the order of the chain
  LTOIncrementMethod incrementMethod = LTOIncrementMethod::ExpiryWithoutPurchase;
  std::string assetBundle;
  Ref<Prefab> prefabPath;
  std::string title;
  std::string description;
  Ref<Art> backgroundPath;
  Refs<Art> customImages;
  std::vector<std::string> customTexts;
  JSON_LISTED_FROM(BaseEntityDocument)

  bool IsValid() const;
  // A missing list comes out as an empty one, as in RDDynamicSaleItem.
  std::vector<int> SurfacePoints() const { return surfacePoints.value_or(std::vector<int>()); }
};
JSON_ENUM(RDLTOSet::LTOIncrementMethod, ExpiryWithoutPurchase, Purchase)
