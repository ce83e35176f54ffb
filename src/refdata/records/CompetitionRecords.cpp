/*
 * Lists the fields of leaderboards, team events and leagues. A team event reaches its teams
 * through a config record, and the teams lie inline in it. A league reaches its divisions by
 * reference or holds them inline, and so do divisions with their tiers.
 */
#include "refdata/records/CompetitionRecords.h"

#include "refdata/records/RecordType.h"

// DivisionData further down lists just its tiers, as the rest belongs to RDLeagueDivision.
// TierData needs no list, being another name for RDLeagueTier.
TABLE_RECORD(RDGlobalLeaderboard, repeatingSchedule, rewards)
JSON_FIELDS(RDEventTeam, teamName, teamLargeImagePath, teamSmallImagePath, teamColorHexCode)
TABLE_RECORD(RDEventTeamConfig, assignmentMethod, eventTeams, fillInBucketSize)
TABLE_RECORD(RDTeamLeaderboardEvent, eventSchedule, hudIconReference, lobbyBannerReference, eventTeamConfig, mission,
             rewards, userScaleSet, assetBundle, visualizationPrefab, backgroundImage, eventName, objectiveDisplayName,
             startNotification, endNotification, hidden)
TABLE_RECORD(RDLeagueTier, displayNumber, iconImagePath, dailyBonus, rewardScaleSet)
TABLE_RECORD(RDLeagueDivision, displayName, iconImagePath, leagueTiers, bannerGradientTop, bannerGradientBottom,
             outlineGradientTop, outlineGradientBottom, textGradientTop, textGradientBottom, textShadowColor,
             particleColorPrimary, particleColorSecondary, particleColorTertiary)
JSON_FIELDS(RDLeague::DivisionData, tiers)
TABLE_RECORD(RDLeague, leagueId, entityType, hasDailyBonus, displayName, numTop, leaguePointsUnlockCost,
             singleBingoMultiplier, doubleBingoMultiplier, tripleBingoMultiplier, quadrupleBingoMultiplier,
             internalScaleSet, assetBundle, divisionViewBackgroundPath, helpPopup, helpAlertReference, divisions,
             leagueDivisions)
