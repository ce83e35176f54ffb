#include "refdata/records/PlayerRecords.h"

JSON_FIELDS(RDUserSegment, bingoQualifiers)
JSON_FIELDS(RDVIPTier, Tier, RequiredVIPPoints, PurchaseScaleMultiplier, dailySpinnerMultiplier, LargeIconPath,
            SmallIconPath, TierName)
JSON_FIELDS(RDUserProfileField, viewData, fieldName, IsVisible, FallbackText, localization, displayOrder)
JSON_FIELDS(RDGameTip, tips, imagePath, userSegement)
