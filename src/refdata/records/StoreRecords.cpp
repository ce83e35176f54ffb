#include "refdata/records/StoreRecords.h"

JSON_FIELDS(RDIAPProduct, vendorID, currencyCode, currencyCost, purchaseType)
JSON_FIELDS(RDIAPSegment::SegmentData, userSegment, iapProduct)
JSON_FIELDS(RDIAPSegment, segments)
JSON_FIELDS(RDPriceSet::PriceSetData, iapReference, quantity)
JSON_FIELDS(RDPriceSet, itemName, priceMap)
JSON_FIELDS(RDStore, name, featuredBanner, defaultStore, storePriority, sortOrder, storeType, storeCategory,
            userSegmentReferences, storeItemReferences)
JSON_FIELDS(RDStoreItem, productType, cost, currency, inventoryName, bannerTextLocalized, nameLocalized, name,
            description, bannerText, payoutTextColor, imagePath, quantity, bonus, itemType, rewardGroupName,
            dynamicRewardGroup, iapProduct)
JSON_FIELDS(RDLoyaltyCard, requiredStamps, rewardMultiplier, rewardType, schedule)
