#pragma once
#include <vector>

#include "core/JSONHelper.h"
#include "economy/inventory/Item.h"

// The points that a player has won and not redeemed yet, with what the event remembers of him.
class CollectionItem : public Item {
 public:
  static constexpr const char* CollectionIterationKey = "collection_iteration";
  static constexpr const char* CurrentSegmentedScalarKey = "current_segment_index";

  // The iteration that the points belong to, as the text of its number; empty before the first one.
  std::string collection_iteration() const { return GetTraitString(CollectionIterationKey); }
  // How long it hands out points, in seconds. Costs and rewards grow with this, so it is written once.
  int GetDuration() const { return GetTraitInt("collection_duration"); }
  void SetIteration(const std::string& iterationValue, int duration) {
    SetItemTrait(CollectionIterationKey, iterationValue);
    SetItemTrait("collection_duration", duration);
    if (GetOpenUntil() != 0) SetItemTrait("open_until", 0);
  }
  // Of its prizes. Were they worked out anew after an update of the tables, one could be paid twice or be left out.
  std::vector<int> GetTierCosts() const {
    auto kept = JSONHelper::Parse<TierCosts>(GetTraitString("tier_costs"));
    return kept.iteration == collection_iteration() ? std::move(kept.costs) : std::vector<int>();
  }
  void SetTierCosts(const std::vector<int>& costs) {
    SetItemTrait("tier_costs", engine::ToJson(TierCosts{collection_iteration(), costs}));
  }

  // The place of the player's factors in the event's list; -1 for none.
  int currentSegmentedScalar() const { return GetTraitInt(CurrentSegmentedScalarKey, -1); }
  void SetCurrentSegmentedScalar(int segmentIndex) {
    if (segmentIndex != currentSegmentedScalar()) SetItemTrait(CurrentSegmentedScalarKey, segmentIndex);
  }

  // The end of an iteration that a ticket has opened or stretched, in Unix seconds: it outlives the ticket.
  int GetOpenUntil() const { return GetTraitInt("open_until"); }
  void SetOpenUntil(int time) {
    if (time > GetOpenUntil()) SetItemTrait("open_until", time);
  }

  int GetLastConfirmedRewardAmount() const { return GetTraitInt("last_confirmed_reward_amount"); }
  void SetLastConfirmedRewardAmount(int newAmount, bool allowReduction) {
    if (allowReduction || newAmount > GetLastConfirmedRewardAmount())
      SetItemTrait("last_confirmed_reward_amount", std::to_string(newAmount));
  }

 private:
  struct TierCosts {
    std::string iteration;  // a device with an older version may begin the next one, and leaves them as they are
    std::vector<int> costs;
    JSON_RECORD(TierCosts, iteration, costs)
  };
};
