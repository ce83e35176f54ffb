/*
 * Lists the fields of missions, goals and what groups goals. A goal names the mission that counts
 * its progress, while requirement and rewards have scale sets beside them. An event reaches its
 * goals through a pool set and its pools, or through the older goal sets, which name goals
 * directly. Segmented scalars can hang on pools, pool sets and goal sets alike.
 */
#include "refdata/records/GoalRecords.h"

#include "refdata/records/RecordType.h"

// Action is a plain int so that the game's own actions fit beside the enum, which runs from 2000
// to RedeemCollectionPoints at 2004.
TABLE_RECORD(RDMission, RequiredProgress, AllOrNothing, Action, DepotReference, ReferencesForMission)
JSON_FIELDS(RDGoalRewardGroup, rewardGroupReference, scaleSetReference)
TABLE_RECORD(RDGoal, displayName, descriptionFormatString, iconImageSourcePath, missionReference, baseRequirement,
             requirementScaleSetReference, goalRewards, allOrNothingProgress, tag, userSegments)
TABLE_RECORD(RDGoalPool, goalsInPool, goalSegmentedScalars, numberOfGoalsToPull)
TABLE_RECORD(RDGoalPoolSet, eventSchedule, scaleByDuration, goalPools, canRefreshGoals, timeToRefresh,
             rewardForCompletingAllGoals, levelScaleSet, userSegmentScalars, completionGoalTitle, isSequential,
             numberOfIterations, iterationRequirementScaleSet, iterationRewardScaleSet, showInView)
JSON_FIELDS(RDGoalSegmentedScalar::GoalScalarSet, requirementsScalar, rewardsScalar)
TABLE_RECORD(RDGoalSegmentedScalar, userSegmentReference, goalScalarSets)
JSON_FIELDS(RDGoalSetCycleSchedule, startDay, startHour, startMinute)
TABLE_RECORD(RDGoalSet, goalSetItem, startTimestamp, endTimestamp, cycleSchedule, scheduleType, loopingIterations,
             goals, userSegmentPreconditions, rewardsScaleSet, requirementsScaleSet, hidden, unlockLevel,
             goalSegmentedScalars)
TABLE_RECORD_WITHOUT_FIELDS(RDGoalSetItem)
TABLE_RECORD(RDGoalEvent, eventSchedule, connectedGoalSets, connectedGoalPoolSet, hudIconReference,
             lobbyBannerReference, displayName, goalEventViewVisualPrefab, userSegmentPreconditions, startNotification,
             endNotification, scaleByDuration)
