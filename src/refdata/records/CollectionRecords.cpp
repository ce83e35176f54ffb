#include "refdata/records/CollectionRecords.h"

JSON_FIELDS(RDCollectionEvent, eventDataSet, eventArtSet, tierRewardOverrides, vipTierRewardOverrides, RewardCutoffDays,
            eventSchedule, userSegmentReferences, isFTUE)
JSON_FIELDS(RDCollectionEventArt, hudIconReference, popupWindow, mountainImages, assetBundle, backgroundImage,
            mountainName, currencyDisplayName, displayName, collectionItemImagePath, viewPrefab,
            adventurePathPippetBody, adventurePathRoad, builderBaseImagePath, showRewards, stageBoosterIcon)
JSON_FIELDS(RDCollectionEventData::CollectionEventTier, amountRequired, TierNumber, rewardGroup, vipRewardGroup)
JSON_FIELDS(RDCollectionEventData::CollectionSegmentedScalar, userSegmentReference, requirementsScalar, rewardsScalar)
JSON_FIELDS(RDCollectionEventData, useScale, rewardScaleFactor, pointsScaleFactor, tiersPerMountain, tiers,
            vipTierRequirement, vipRewardMultipliers, m_collectionScales, hasUserLeaderboard, m_basicLeaderboardRewards,
            hasClubLeaderboard, m_clubLeaderboardRewards, m_clubUserScaleSet, rewardDistributor, showDynamicPopup,
            startNotification, endNotification, showLobbyBanner, lobbyBannerPrefabPath, lobbyBannerThemePath,
            lobbyBannerLocation, lobbyBannerImageType)
JSON_FIELDS(ModeConfig, modeReference, PointMultiplier)
JSON_FIELDS(RDRewardDistributor, globalMinTiles, maxPointsPerCard, pointMultiplier, modeOverrides, distributionVariance,
            hiddenOnCard)
