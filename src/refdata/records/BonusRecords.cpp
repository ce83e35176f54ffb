#include "refdata/records/BonusRecords.h"

JSON_FIELDS(RDJackpot, maxTimeUntilJackpot, payoutMultiplier, megaBingosRequired, name, basePayoutMultiplier,
            cardsRequired, jackpotCardsUnlocked, minimumBetTier, jackpotIndex, color, baseRewardGroup, eventStartTime,
            eventEndTime, minBotWinInterval, maxBotWinInterval, winRate)
JSON_FIELDS(RDMinigame, rewards, jackpots, assetBundle, sceneName, costType, maxPlaysPerTrigger, minActions, maxActions,
            mostFrequentActions, rewardScalar, headerText, rulesText)
JSON_FIELDS(RDAdConfig, maxAdViews, payoutQuantity, payoutMultiplier, isIntersitialConfig, roundsBetweenAds,
            userSegmentReferences, payoutScaleSetReference)
JSON_FIELDS(RDAdsConfigGroup, adsConfigs)
