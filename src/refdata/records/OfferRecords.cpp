#include "refdata/records/OfferRecords.h"

JSON_FIELDS(RDPurchaseItem, rewardGroup, badgeTextTop, badgeTextBottom, imageURL)
JSON_FIELDS(RDSale, purchaseItems, iapProduct, virtualCurrency, virtualCost, bannerText, badgeTextTop, badgeTextBottom)
JSON_FIELDS(RDDynamicOffer::SaleSegmentData, userSegment, sale, bonusItem)
JSON_FIELDS(RDDynamicOffer::Product, priceSet, isFreeBonus, showBadge, m_percentage)
JSON_FIELDS(RDDynamicOffer::FixedProduct, itemName, quantity)
JSON_FIELDS(RDDynamicOffer::FixedOverride, fixedProducts, iapReference)
JSON_FIELDS(RDDynamicOffer, viewDurationInMinutes, saleSegments, bannerText, badgeTextTop, badgeTextBottom, priceSets,
            IAPSegment, fixedProducts, fixedProductsOverride)
JSON_FIELDS(RDDynamicOfferSet, offers, incrementMethod, userSegmentReferences, viewLimit, viewIntervalInMinutes,
            popupLimit, isUnlimited, purchaseLimit, hudIcon, lobbyBannerReference, prefabPath, title, subtitle,
            description, backgroundType, backgroundPath, timerDescription)
JSON_FIELDS(RDLTO, surfacePoints, schedule, offerSet)
JSON_FIELDS(RDGameTrigger, triggerType, threshold)
JSON_FIELDS(RDTSO, activationIntervalMinutes, surfacePoints, schedule, offerSet, gameTrigger, triggerChance,
            allowOverlap)
