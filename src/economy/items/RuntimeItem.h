// How an item behaves when it is granted. Most stay what they are; some, like daubers, have levels and turn what is too
// much into something else.
#pragma once
#include <memory>
#include <string>

#include "engine/base/OrderedMap.h"
#include "refdata/rewards/RewardGroup.h"

// What a granted quantity became, by where each part comes from.
using FinalRewards = engine::OrderedMap<RewardSource, RewardGroup>;

struct ItemLevelState {
  int level = 1;
  int requirement = 1;  // what the next level needs
  int progress = 0;     // what there is towards it
  bool isLevelMax = false;
};

class RuntimeItem {
 public:
  explicit RuntimeItem(std::string itemReference) : reference(std::move(itemReference)) {}
  virtual ~RuntimeItem() = default;

  const std::string reference;
  virtual FinalRewards GetFinalRewards(int quantity) const;
  virtual bool IsLevelledItem() const { return false; }

  struct LevelDelta {
    ItemLevelState before, after;
  };
  virtual LevelDelta GetLevelDelta(int /*quantityDelta*/, bool /*isPostTransaction*/) const { return {}; }
};

// A table's service that knows the runtime items of its records.
class IRuntimeItemController {
 public:
  virtual ~IRuntimeItemController() = default;
  virtual std::shared_ptr<const RuntimeItem> GetRuntimeItem(const std::string& entityReference) = 0;
};
