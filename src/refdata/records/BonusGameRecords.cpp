#include "refdata/records/BonusGameRecords.h"

JSON_FIELDS(RDBonusGame, m_helpScreenAsset, GameType)
JSON_FIELDS(RDPrizeWheel, m_prizeSetRef)
JSON_FIELDS(RDFiftyFifty, m_colorMatchChance, m_multipliers, m_multiplierWeights, m_modifierMultiplier)
JSON_FIELDS(RDMysteryBoxItem, rewardGroup)
