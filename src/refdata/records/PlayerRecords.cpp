/*
 * Lets segments, VIP tiers, profile fields and tips be read and written through their RecordType;
 * the field names, mixed letter case included, match the members exactly.
 */
#include "refdata/records/PlayerRecords.h"

#include "refdata/records/RecordType.h"

TABLE_RECORD(RDUserSegment, bingoQualifiers)
TABLE_RECORD(RDVIPTier, Tier, RequiredVIPPoints, PurchaseScaleMultiplier, dailySpinnerMultiplier, LargeIconPath,
             SmallIconPath, TierName)
TABLE_RECORD(RDUserProfileField, viewData, fieldName, IsVisible, FallbackText, localization, displayOrder)
TABLE_RECORD(RDGameTip, tips, imagePath, userSegement)
