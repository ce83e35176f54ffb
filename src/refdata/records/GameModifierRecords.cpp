#include "refdata/records/GameModifierRecords.h"

JSON_FIELDS(RDGameModifier, AllStages, stageReferences, unlockLevel, minimumBetPerRound, megaBingoUnlockTier,
            baseXpPerRound, masteryReference, jackpots, bingoPayoutMultiplier, collectionPointMultiplier,
            powerupMachineRef, riggedBingos, shadowCardThreshold, clickable, bonusGameType)
JSON_FIELDS(RDGameModifierEvent, gameModifier, schedule, alertRef, hudIconReference, lobbyBanner, userSegment)
