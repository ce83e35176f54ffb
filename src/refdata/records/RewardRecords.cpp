#include "refdata/records/RewardRecords.h"

JSON_FIELDS(RDRewardGroup, grantMethod, Rewards)
JSON_FIELDS(RDScaleSetEntry, lowerBound, upperBound, scalar)
JSON_FIELDS(RDScaleSet, scaleSetEntries)
JSON_FIELDS(RDRewardScaleSet, rewardGroup, scaleSet)
JSON_FIELDS(RDDynamicRewardData, value, desirability, dropWeight, isReservable, itemQualifiers)
JSON_FIELDS(RDDynamicRewardGroup, totalValue, numItems, randomizationType, preferredItemTypes)
JSON_FIELDS(RDLevelUpBonus, maxLevel, rewardSetReference)
JSON_FIELDS(RDBonusConfig, maxLevel, bonusAmount)
