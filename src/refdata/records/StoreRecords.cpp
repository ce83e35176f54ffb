/*
 * Lists the JSON fields of the store's pages and items, of platform products with their prices per
 * segment, and of loyalty cards. SegmentData and PriceSetData get plain field lists because they
 * are stored inside RDIAPSegment and RDPriceSet.
 */
#include "refdata/records/StoreRecords.h"

#include "refdata/records/RecordType.h"

// Segments and price sets refer to this record, so a price is written once.
TABLE_RECORD(RDIAPProduct, vendorID, currencyCode, currencyCost, purchaseType)
JSON_FIELDS(RDIAPSegment::SegmentData, userSegment, iapProduct)
TABLE_RECORD(RDIAPSegment, segments)
JSON_FIELDS(RDPriceSet::PriceSetData, iapReference, quantity)
TABLE_RECORD(RDPriceSet, itemName, priceMap, scaleSetReference)
TABLE_RECORD(RDStore, name, featuredBanner, defaultStore, storePriority, sortOrder, storeType, storeCategory,
             userSegmentReferences, storeItemReferences)
TABLE_RECORD(RDStoreItem, productType, cost, currency, inventoryName, bannerTextLocalized, nameLocalized, name,
             description, bannerText, payoutTextColor, imagePath, quantity, bonus, itemType, rewardGroupName,
             dynamicRewardGroup, iapProduct)
TABLE_RECORD(RDLoyaltyCard, requiredStamps, rewardMultiplier, rewardType, scaleSetReference, schedule)
