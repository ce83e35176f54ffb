/*
 * Lists the fields of capsule machines and their events. An event names one machine by reference;
 * price, free pulls and prize tiers belong to the machine, so events that share it share these
 * too.
 */
#include "refdata/records/GachaRecords.h"

#include "refdata/records/RecordType.h"

JSON_FIELDS(RDGachaBox::GachaPrizeTier, weight, rewardGroup, alternateReward, guarantee)
TABLE_RECORD(RDGachaBox, name, description, currencyItem, cost, numRolls, showTimer, usesFreePulls, freePullCooldown,
             freePullBuyoutCostPerMin, m_adConfigGroup, m_adCooldownReductionMinutes, imageURL, userSegments,
             lockedText, capsuleImage, prizeTiers)
TABLE_RECORD(RDGachaEvent, GachaBoxReference, EventSchedule, HUDIconReference, lobbyBannerReference,
             UserSegmentReferences, isOnlineOnly, notificationReference)
