#include "refdata/records/GoalRecords.h"

JSON_FIELDS(RDMission, RequiredProgress, AllOrNothing, Action, DepotReference, ReferencesForMission)
JSON_FIELDS(RDGoalRewardGroup, rewardGroupReference, scaleSetReference)
JSON_FIELDS(RDGoal, displayName, descriptionFormatString, iconImageSourcePath, missionReference, baseRequirement,
            requirementScaleSetReference, goalRewards, allOrNothingProgress, tag, userSegments)
JSON_FIELDS(RDGoalPool, goalsInPool, goalSegmentedScalars, numberOfGoalsToPull)
JSON_FIELDS(RDGoalPoolSet, eventSchedule, scaleByDuration, goalPools, canRefreshGoals, timeToRefresh,
            rewardForCompletingAllGoals, levelScaleSet, userSegmentScalars, completionGoalTitle, isSequential,
            numberOfIterations, iterationRequirementScaleSet, iterationRewardScaleSet, showInView)
JSON_FIELDS(RDGoalSegmentedScalar::GoalScalarSet, requirementsScalar, rewardsScalar)
JSON_FIELDS(RDGoalSegmentedScalar, userSegmentReference, goalScalarSets)
JSON_FIELDS(RDGoalSetCycleSchedule, startDay, startHour, startMinute)
JSON_FIELDS(RDGoalSet, goalSetItem, startTimestamp, endTimestamp, cycleSchedule, scheduleType, loopingIterations, goals,
            userSegmentPreconditions, rewardsScaleSet, requirementsScaleSet, hidden, unlockLevel, goalSegmentedScalars)
JSON_FIELDS(RDGoalEvent, eventSchedule, connectedGoalSets, connectedGoalPoolSet, hudIconReference, lobbyBannerReference,
            displayName, goalEventViewVisualPrefab, userSegmentPreconditions, startNotification, endNotification,
            scaleByDuration)
