/*
 * Lists the JSON fields of the reward, scale set and level bonus records; RDScaleSetEntry gets a
 * list without a table because it lives inside RDScaleSet.
 */
#include "refdata/records/RewardRecords.h"

#include "refdata/records/RecordType.h"

// ConvertToRewardGroup builds its result from just these two.
TABLE_RECORD(RDRewardGroup, grantMethod, Rewards)
JSON_FIELDS(RDScaleSetEntry, lowerBound, upperBound, scalar)
TABLE_RECORD(RDScaleSet, scaleSetEntries)
TABLE_RECORD(RDRewardScaleSet, rewardGroup, scaleSet)
TABLE_RECORD(RDDynamicRewardData, value, leastQuantity, quantityStep, scaleSetReference, desirability, dropWeight,
             isReservable, itemQualifiers)
TABLE_RECORD(RDDynamicRewardGroup, totalValue, numItems, randomizationType, preferredItemTypes)
TABLE_RECORD(RDLevelUpBonus, maxLevel, rewardSetReference)
TABLE_RECORD(RDBonusConfig, maxLevel, bonusAmount)
