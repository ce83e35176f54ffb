/*
 * Lists the fields of daubers, their boosters and the sets that gather daubers by reference.
 */
#include "refdata/records/DauberRecords.h"

#include "refdata/records/RecordType.h"

TABLE_RECORD(RDDauber, type, rarity, image_small, image_large, dauberBooster, levelDefinition, duplicateReward)
TABLE_RECORD(RDDauberBooster, scaleSet, modifier)
TABLE_RECORD(RDDauberSet, displayName, priority, daubers, LevelRewards)
