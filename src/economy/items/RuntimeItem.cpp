/*
 * Answers a grant with the item itself, in the asked quantity, under the Generic source.
 */
#include "economy/items/RuntimeItem.h"

FinalRewards RuntimeItem::GetFinalRewards(int quantity) const {
  RewardGroup itself;
  itself.AddReward(reference, quantity);
  return {{RewardSource::Generic, std::move(itself)}};
}
