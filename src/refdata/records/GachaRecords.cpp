#include "refdata/records/GachaRecords.h"

JSON_FIELDS(RDGachaBox::GachaPrizeTier, weight, rewardGroup, alternateReward, guarantee)
JSON_FIELDS(RDGachaBox, name, description, currencyItem, cost, numRolls, showTimer, usesFreePulls, freePullCooldown,
            freePullBuyoutCostPerMin, m_adConfigGroup, m_adCooldownReductionMinutes, imageURL, userSegments, lockedText,
            capsuleImage, prizeTiers)
JSON_FIELDS(RDGachaEvent, GachaBoxReference, EventSchedule, HUDIconReference, lobbyBannerReference,
            UserSegmentReferences, isOnlineOnly, notificationReference)
