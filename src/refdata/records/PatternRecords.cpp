/*
 * Gives the pattern and rate records their JSON fields and their entries for the table reader.
 */
#include "refdata/records/PatternRecords.h"

#include "refdata/records/RecordType.h"

TABLE_RECORD(RDBingoPattern, pattern, displayName)
TABLE_RECORD(RDCardPattern, pattern)
TABLE_RECORD(RDBingoRateConfig, maxLevel, bingoRates)
