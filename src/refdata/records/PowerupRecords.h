// What helps in a round: power-ups, the machine that deals them, and things to click while the cards daub themselves.
#pragma once
#include "refdata/records/BaseEntityDocument.h"
#include "refdata/records/PowerupType.h"
#include "refdata/records/Ref.h"

struct RDPowerupConfig : BaseEntityDocument {
  PowerupType powerupType = PowerupType::ExtraDaub;
  float multiplier = 0;
  std::string description;
  Ref<Art> imagePath;
  std::vector<float> bingoRateModifier;  // by the bingos of a card
  float daubRate = 0;                    // the chance that its cell gets daubed; daubs and bingos don't use it
  JSON_LISTED_FROM(BaseEntityDocument)
};

struct RDPowerupSlot : BaseEntityDocument {
  struct PowerupReference {
    Ref<RDPowerupConfig> configReference;
    float probability = 0;
    JSON_LISTED
  };
  std::vector<PowerupReference> powerupReferences;
  JSON_LISTED_FROM(BaseEntityDocument)
};

struct RDPowerupMachine : BaseEntityDocument {
  Refs<RDPowerupSlot> slots;
  JSON_LISTED_FROM(BaseEntityDocument)
};

// Payout multipliers of something to click, by the bingos of the card; the names are those of the data.
struct RDClickable : BaseEntityDocument {
  float base_multiplier = 0;
  float single_bingo_mulitplier = 0;
  float double_bingo_multiplier = 0;
  float triple_bingo_mulitplier = 0;
  float mega_bingo_multiplier = 0;
  JSON_LISTED_FROM(BaseEntityDocument)
};
