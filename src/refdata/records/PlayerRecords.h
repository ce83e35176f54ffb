// Who the player is to the game: segments, VIP tiers, the fields of the profile, and the tips shown to some.
#pragma once
#include <optional>

#include "refdata/records/BaseEntityDocument.h"
#include "refdata/records/Qualifier.h"
#include "refdata/records/Ref.h"

struct RDUserSegment : BaseEntityDocument {
  std::optional<std::vector<UserQualifier>> bingoQualifiers;  // an empty list is everyone, none is nobody
  JSON_LISTED_FROM(BaseEntityDocument)
};

struct RDVIPTier : BaseEntityDocument {
  int Tier = 0;
  int RequiredVIPPoints = 0;
  float PurchaseScaleMultiplier = 0;
  float dailySpinnerMultiplier = 0;
  Ref<Art> LargeIconPath;
  Ref<Art> SmallIconPath;
  std::string TierName;
  JSON_LISTED_FROM(BaseEntityDocument)
};

struct RDUserProfileField : BaseEntityDocument {
  Ref<RDItem> viewData;
  std::string fieldName;   // in the user analytics
  bool IsVisible = false;  // to others
  std::string FallbackText;
  Ref<RDLocalization> localization;
  int displayOrder = 0;  // lower ones stand first
  JSON_LISTED_FROM(BaseEntityDocument)
};

struct RDGameTip : BaseEntityDocument {
  std::string tips;
  Ref<Art> imagePath;
  Ref<RDUserSegment> userSegement;  // none: everyone
  JSON_LISTED_FROM(BaseEntityDocument)
};
