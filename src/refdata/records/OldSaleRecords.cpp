/*
 * Ties the older sale records to JSON and decides which of them are complete. RDSaleItem answers
 * with a single silent expression, while RDDynamicSaleItem and RDLTOSet hand their conditions to
 * AllHold, which logs the first one that fails. The checks look at one record at a time and don't
 * ask whether the records it refers to exist.
 */
#include "refdata/records/OldSaleRecords.h"

#include "engine/base/Log.h"
#include "refdata/records/RecordType.h"

TABLE_RECORD(RDProduct, bingoPrefabType, itemName, quantity, isScalable, rewardGroup, showsBadge,
             badgeTextTopFormatString, badgeTextBottomFormatString, percentBonus, bonusMultiplier,
             backgroundImageSourceType, backgroundImageSourcePath, itemImageSourceType, itemImageSourcePath)
TABLE_RECORD(RDSaleItem, bingoPrefabType, productReferences, userSegmentReferences, iapProduct, price, currency,
             backgroundImageSourceType, backgroundImageSourcePath, displayPriority, displayNameSingular,
             descriptionLongFormatString, showsBadge, badgeTextTopFormatString, badgeTextBottomFormatString)
TABLE_RECORD(RDDynamicSaleItem, hudIconReference, lobbyBannerReference, bingoSurfacePoints, saleItemReferences,
             scheduleRef, userSegments, viewDuration, displayPriority, viewLimit, viewIntervalInMinutes, isUnlimited,
             purchaseLimit, useGlobalScarcity, startingQuantity, timerDescriptionFormatString, title, subtitle,
             excludeIfNewSalesActive)
TABLE_RECORD(RDLTOSet, userSegments, surfacePoints, ltoReferences, incrementMethod, assetBundle, prefabPath, title,
             description, backgroundPath, customImages, customTexts)

bool RDSaleItem::IsValid() const {
  // The segments need only be present; an empty list passes. A background of None needs no path,
  // but URL and Sprite do: Sprite with an empty path fails, None with an empty path holds.
  return !iapProduct.empty() && !productReferences.empty() && userSegmentReferences &&
         backgroundImageSourceType != ImageSourceType::Invalid &&
         (backgroundImageSourceType == ImageSourceType::None || !backgroundImageSourcePath.empty());
}

namespace {
struct Check {
  // True when the record is bad, so the conditions below are written as faults and not as
  // requirements.
  bool fails;
  const char* complaint;
};
// Stops at the first failing check, so a record gets at most one line in the log and the order of
// the checks decides which.
bool AllHold(const std::string& reference, std::initializer_list<Check> checks) {
  for (auto& check : checks) {
    if (!check.fails) continue;
    // The record's reference follows directly, so the complaint has to bring its own separator.
    engine::LogInfo("{}{}", check.complaint, reference);
    return false;
  }
  return true;
}
}  // namespace

// The whole list is worked out before AllHold looks at any of it, so each test for an empty list
// must first make sure that there is a list. With saleItemReferences missing, only the first
// condition about it is true and nothing is dereferenced.
bool RDDynamicSaleItem::IsValid() const {
  return AllHold(reference, {{!saleItemReferences, "null sale item reference in: "},
                             {saleItemReferences && saleItemReferences->empty(), "No sale item references: "},
                             {scheduleRef.empty(), "Null schedule reference: "},
                             {!bingoSurfacePoints, "null surface points: "},
                             {bingoSurfacePoints && bingoSurfacePoints->empty(), "No sourface points: "},
                             {!timerDescriptionFormatString, "null timerDescriptionFormatStringreference in: "}});
}

// Stricter about segments than RDSaleItem: here an empty list fails as well as a missing one.
bool RDLTOSet::IsValid() const {
  return AllHold(reference, {{!ltoReferences, "null sale item reference in: "},
                             {ltoReferences && ltoReferences->empty(), "No sale item references: "},
                             {!surfacePoints, "null surface points: "},
                             {surfacePoints && surfacePoints->empty(), "No surface points: "},
                             {!userSegments, "null userSegments: "},
                             {userSegments && userSegments->empty(), "No userSegments: "}});
}
