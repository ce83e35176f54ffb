#include "refdata/records/PowerupRecords.h"

JSON_FIELDS(RDPowerupConfig, powerupType, multiplier, description, imagePath, bingoRateModifier, daubRate)
JSON_FIELDS(RDPowerupSlot::PowerupReference, configReference, probability)
JSON_FIELDS(RDPowerupSlot, powerupReferences)
JSON_FIELDS(RDPowerupMachine, slots)
JSON_FIELDS(RDClickable, base_multiplier, single_bingo_mulitplier, double_bingo_multiplier, triple_bingo_mulitplier,
            mega_bingo_multiplier)
