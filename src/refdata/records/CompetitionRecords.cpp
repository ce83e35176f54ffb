#include "refdata/records/CompetitionRecords.h"

JSON_FIELDS(RDGlobalLeaderboard, repeatingSchedule, rewards)
JSON_FIELDS(RDEventTeam, teamName, teamLargeImagePath, teamSmallImagePath, teamColorHexCode)
JSON_FIELDS(RDEventTeamConfig, assignmentMethod, eventTeams, fillInBucketSize)
JSON_FIELDS(RDTeamLeaderboardEvent, eventSchedule, hudIconReference, lobbyBannerReference, eventTeamConfig, mission,
            rewards, userScaleSet, assetBundle, visualizationPrefab, backgroundImage, eventName, objectiveDisplayName,
            startNotification, endNotification, hidden)
JSON_FIELDS(RDLeagueTier, displayNumber, iconImagePath, dailyBonus, rewardScaleSet)
JSON_FIELDS(RDLeagueDivision, displayName, iconImagePath, leagueTiers, bannerGradientTop, bannerGradientBottom,
            outlineGradientTop, outlineGradientBottom, textGradientTop, textGradientBottom, textShadowColor,
            particleColorPrimary, particleColorSecondary, particleColorTertiary)
JSON_FIELDS(RDLeague::DivisionData, tiers)
JSON_FIELDS(RDLeague, leagueId, entityType, hasDailyBonus, displayName, numTop, leaguePointsUnlockCost,
            singleBingoMultiplier, doubleBingoMultiplier, tripleBingoMultiplier, quadrupleBingoMultiplier,
            internalScaleSet, assetBundle, divisionViewBackgroundPath, helpPopup, helpAlertReference, divisions,
            leagueDivisions)
