#include "refdata/records/PatternRecords.h"

JSON_FIELDS(RDBingoPattern, pattern, displayName)
JSON_FIELDS(RDCardPattern, pattern)
JSON_FIELDS(RDBingoRateConfig, maxLevel, bingoRates)
