#include "refdata/records/DauberRecords.h"

JSON_FIELDS(RDDauber, type, rarity, image_small, image_large, dauberBooster, levelDefinition, duplicateReward)
JSON_FIELDS(RDDauberBooster, scaleSet, modifier)
JSON_FIELDS(RDDauberSet, displayName, priority, daubers, LevelRewards)
