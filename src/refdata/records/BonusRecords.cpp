/*
 * Lists the fields of jackpots, mini-games and ads. Ad configs are records of their own, which a
 * group gathers by reference, so one config can stand in several groups.
 */
#include "refdata/records/BonusRecords.h"

#include "refdata/records/RecordType.h"

// Inherited fields are left out here; JSON_LISTED_FROM in the struct names their base.
TABLE_RECORD(RDJackpot, maxTimeUntilJackpot, payoutMultiplier, megaBingosRequired, name, basePayoutMultiplier,
             cardsRequired, jackpotCardsUnlocked, minimumBetTier, jackpotIndex, color, baseRewardGroup, eventStartTime,
             eventEndTime, minBotWinInterval, maxBotWinInterval, winRate)
TABLE_RECORD(RDMinigame, rewards, jackpots, assetBundle, sceneName, costType, maxPlaysPerTrigger, minActions,
             maxActions, mostFrequentActions, rewardScalar, headerText, rulesText)
TABLE_RECORD(RDAdConfig, maxAdViews, payoutQuantity, payoutMultiplier, isIntersitialConfig, roundsBetweenAds,
             userSegmentReferences, payoutScaleSetReference)
TABLE_RECORD(RDAdsConfigGroup, adsConfigs)
