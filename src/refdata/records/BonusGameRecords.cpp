/*
 * Lists the fields of both bonus games and their shared base, which has no single table.
 */
#include "refdata/records/BonusGameRecords.h"

#include "refdata/records/RecordType.h"

JSON_FIELDS(RDBonusGame, m_helpScreenAsset, GameType)
TABLE_RECORD(RDPrizeWheel, m_prizeSetRef)
TABLE_RECORD(RDFiftyFifty, m_colorMatchChance, m_multipliers, m_multiplierWeights, m_modifierMultiplier)
TABLE_RECORD(RDMysteryBoxItem, rewardGroup)
