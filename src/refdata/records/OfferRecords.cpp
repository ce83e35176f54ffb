/*
 * Ties the offer, sale and trigger records to JSON and gives each table record the functions that
 * read and write it without its class being known. The four structs nested in RDDynamicOffer are
 * parts of an offer, never records of a table, so they get JSON_FIELDS only and travel with the
 * offer that holds them.
 */
#include "refdata/records/OfferRecords.h"

#include "refdata/records/RecordType.h"

// Only the class's own fields stand in these lists; those of BaseEntityDocument come in through
// JSON_LISTED_FROM in the header.
TABLE_RECORD(RDPurchaseItem, rewardGroup, badgeTextTop, badgeTextBottom, imageURL)
TABLE_RECORD(RDSale, purchaseItems, iapProduct, virtualCurrency, virtualCost, bannerText, badgeTextTop, badgeTextBottom)
JSON_FIELDS(RDDynamicOffer::SaleSegmentData, userSegment, sale, bonusItem)
JSON_FIELDS(RDDynamicOffer::Product, priceSet, isFreeBonus, showBadge, m_percentage)
JSON_FIELDS(RDDynamicOffer::FixedProduct, itemName, quantity)
JSON_FIELDS(RDDynamicOffer::FixedOverride, fixedProducts, iapReference)
TABLE_RECORD(RDDynamicOffer, viewDurationInMinutes, saleSegments, bannerText, badgeTextTop, badgeTextBottom, priceSets,
             IAPSegment, fixedProducts, fixedProductsOverride)
TABLE_RECORD(RDDynamicOfferSet, offers, incrementMethod, userSegmentReferences, viewLimit, viewIntervalInMinutes,
             popupLimit, isUnlimited, purchaseLimit, hudIcon, lobbyBannerReference, prefabPath, title, subtitle,
             description, backgroundType, backgroundPath, timerDescription)
TABLE_RECORD(RDLTO, surfacePoints, schedule, offerSet)
TABLE_RECORD(RDGameTrigger, triggerType, threshold)
TABLE_RECORD(RDTSO, activationIntervalMinutes, surfacePoints, schedule, offerSet, gameTrigger, triggerChance,
             allowOverlap)
