// What is handed out: groups of rewards, how they grow with a level or a rank, and how dynamic ones are put together.
#pragma once
#include "refdata/records/BaseEntityDocument.h"
#include "refdata/records/Qualifier.h"
#include "refdata/records/Ref.h"
#include "refdata/rewards/RewardGroup.h"

struct RDRewardGroup : BaseEntityDocument {
  using GrantMethod = ::GrantMethod;
  GrantMethod grantMethod = GrantMethod::All;
  std::vector<Reward> Rewards;
  JSON_LISTED_FROM(BaseEntityDocument)
  RewardGroup ConvertToRewardGroup() const { return RewardGroup(grantMethod, Rewards); }
};

struct RDScaleSetEntry {
  int lowerBound = 0;  // both bounds belong to the range
  int upperBound = 0;
  float scalar = 0;
  JSON_LISTED
};
struct RDScaleSet : BaseEntityDocument {
  std::vector<RDScaleSetEntry> scaleSetEntries;
  JSON_LISTED_FROM(BaseEntityDocument)
};

struct RDRewardScaleSet : BaseEntityDocument {
  Ref<RDRewardGroup> rewardGroup;
  Ref<RDScaleSet> scaleSet;
  JSON_LISTED_FROM(BaseEntityDocument)
};

struct RDDynamicRewardData : BaseEntityDocument {
  float value = 0;                    // of one unit, in money
  int leastQuantity = 1;              // less of it isn't worth a word
  int quantityStep = 1;               // it comes in multiples of that
  Ref<RDScaleSet> scaleSetReference;  // by player level: how many times as much the same money brings
  float desirability = 0;             // higher ones are chosen first
  float dropWeight = 0;               // decides between equals
  bool isReservable = false;
  std::vector<ItemQualifier> itemQualifiers;
  JSON_LISTED_FROM(BaseEntityDocument)
};

struct RDDynamicRewardGroup : BaseEntityDocument {
  // Greedy draws may leave out items that the player qualifies for, Generous ones all others.
  enum class RandomizationType : std::int32_t { Any, Greedy, Generous };
  float totalValue = 0;
  int numItems = 0;
  RandomizationType randomizationType = RandomizationType::Any;
  std::vector<std::string> preferredItemTypes;  // classes of records
  JSON_LISTED_FROM(BaseEntityDocument)
};
JSON_ENUM(RDDynamicRewardGroup::RandomizationType, Any, Greedy, Generous)

struct RDLevelUpBonus : BaseEntityDocument {
  int maxLevel = 0;  // inclusive; the row with the smallest one that fits the player counts, here and below
  Ref<RDRewardGroup> rewardSetReference;
  JSON_LISTED_FROM(BaseEntityDocument)
};

// The coins of the timed bonus.
struct RDBonusConfig : BaseEntityDocument {
  int maxLevel = 0;
  int bonusAmount = 0;
  JSON_LISTED_FROM(BaseEntityDocument)
};
