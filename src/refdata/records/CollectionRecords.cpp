/*
 * Lists the fields of the collection event records. An event points at two others, one with the
 * rules and one with the art, and the rules point on to the distributor that governs the points on
 * cards. Tiers, segment scalars and mode overrides have no base record and no key, so they are
 * listed as parts of the record that holds them.
 */
#include "refdata/records/CollectionRecords.h"

#include "refdata/records/RecordType.h"

// tierRewardOverrides goes by TierNumber, which need not equal a tier's place in the list.
TABLE_RECORD(RDCollectionEvent, eventDataSet, eventArtSet, tierRewardOverrides, vipTierRewardOverrides,
             RewardCutoffDays, eventSchedule, userSegmentReferences, isFTUE)
TABLE_RECORD(RDCollectionEventArt, hudIconReference, popupWindow, mountainImages, assetBundle, backgroundImage,
             mountainName, currencyDisplayName, displayName, collectionItemImagePath, viewPrefab,
             adventurePathPippetBody, adventurePathRoad, builderBaseImagePath, showRewards, stageBoosterIcon)
JSON_FIELDS(RDCollectionEventData::CollectionEventTier, amountRequired, TierNumber, rewardGroup, vipRewardGroup)
JSON_FIELDS(RDCollectionEventData::CollectionSegmentedScalar, userSegmentReference, requirementsScalar, rewardsScalar)
TABLE_RECORD(RDCollectionEventData, useScale, rewardScaleFactor, pointsScaleFactor, tiersPerMountain, tiers,
             vipTierRequirement, vipRewardMultipliers, m_collectionScales, hasUserLeaderboard,
             m_basicLeaderboardRewards, hasClubLeaderboard, m_clubLeaderboardRewards, m_clubUserScaleSet,
             rewardDistributor, showDynamicPopup, startNotification, endNotification, showLobbyBanner,
             lobbyBannerPrefabPath, lobbyBannerThemePath, lobbyBannerLocation, lobbyBannerImageType)
JSON_FIELDS(ModeConfig, modeReference, PointMultiplier)
TABLE_RECORD(RDRewardDistributor, globalMinTiles, maxPointsPerCard, pointMultiplier, modeOverrides,
             distributionVariance, hiddenOnCard)
