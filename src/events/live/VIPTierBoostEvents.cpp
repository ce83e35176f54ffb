/*
 * Picks one boost from the active events.
 */
#include "events/live/VIPTierBoostEvents.h"

std::shared_ptr<VIPTierBoostEvent> VIPTierBoostEvents::GetActiveVIPTierBoost() {
  std::shared_ptr<VIPTierBoostEvent> best;
  for (auto& event : GetActiveEvents()) {
    const int boost = event->GetVIPTierBoost(), most = best ? best->GetVIPTierBoost() : 0;
    // A boost of 0 can be chosen, a negative one can't; of 2, 3 and 3 the later-ending 3 wins.
    if (boost > most || (boost == most && (!best || event->ResourceEndTime() > best->ResourceEndTime()))) best = event;
  }
  return best;
}
