/*
 * Lists the fields of modifiers and their events. The Optional wrappers are templates and list
 * their own fields in the header, beside their definitions.
 */
#include "refdata/records/GameModifierRecords.h"

#include "refdata/records/RecordType.h"

TABLE_RECORD(RDGameModifier, AllStages, stageReferences, unlockLevel, minimumBetPerRound, megaBingoUnlockTier,
             baseXpPerRound, masteryReference, jackpots, bingoPayoutMultiplier, collectionPointMultiplier,
             powerupMachineRef, riggedBingos, shadowCardThreshold, clickable, bonusGameType)
TABLE_RECORD(RDGameModifierEvent, gameModifier, schedule, alertRef, hudIconReference, lobbyBanner, userSegment)
