/*
 * Ties the power-up records to JSON. A machine refers to its slots by name, while a slot holds its
 * weighted PowerupReference entries inside itself, so those have fields but no table entry.
 */
#include "refdata/records/PowerupRecords.h"

#include "refdata/records/RecordType.h"

TABLE_RECORD(RDPowerupConfig, powerupType, multiplier, description, imagePath, bingoRateModifier, daubRate)
JSON_FIELDS(RDPowerupSlot::PowerupReference, configReference, probability)
TABLE_RECORD(RDPowerupSlot, powerupReferences)
TABLE_RECORD(RDPowerupMachine, slots)
TABLE_RECORD(RDClickable, base_multiplier, single_bingo_mulitplier, double_bingo_multiplier, triple_bingo_mulitplier,
             mega_bingo_multiplier)
