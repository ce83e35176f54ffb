// Markers that players collect and level up.
#pragma once
#include "refdata/records/ItemRecords.h"

// A new dauber is eGeneral, the value 0, until its record says otherwise.
enum class EDauberType : std::int32_t { eGeneral, eStage, eEvent, eGacha };
JSON_ENUM(EDauberType, eGeneral, eStage, eEvent, eGacha)

struct RDDauber : RDItemType {
  // Common to Legendary run from 0 to 4, then Mastery jumps to 100. The order still tells which is
  // rarer, but the number can't serve as an index into a list of six.
  enum class ItemRarity : std::int32_t { Common, Uncommon, Rare, Epic, Legendary, Mastery = 100 };

  EDauberType type{};
  ItemRarity rarity{};
  Ref<Art> image_small;
  Ref<Art> image_large;
  Ref<RDDauberBooster> dauberBooster;
  Ref<RDScaleSet> levelDefinition;  // turns the pieces a player owns into a level
  Ref<RDRewardGroup> duplicateReward;
  JSON_LISTED_FROM(RDItemType)
};
JSON_ENUM(RDDauber::ItemRarity, Common, Uncommon, Rare, Epic, Legendary, Mastery)

struct RDDauberBooster : BaseEntityDocument {
  // With a single effect of value 0, a new booster already has it.
  enum class ModifierEffect : std::int32_t { Daubing_XP_Boost };
  Ref<RDScaleSet> scaleSet;
  ModifierEffect modifier{};
  JSON_LISTED_FROM(BaseEntityDocument)
};
JSON_ENUM(RDDauberBooster::ModifierEffect, Daubing_XP_Boost)

struct RDDauberSet : BaseEntityDocument {
  std::string displayName;
  int priority = 0;  // lower ones stand first
  Refs<RDDauber> daubers;
  Refs<RDRewardGroup> LevelRewards;
  JSON_LISTED_FROM(BaseEntityDocument)
};
