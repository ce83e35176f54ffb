// Events that lift every player by some tiers while they last.
#pragma once
#include "events/live/EventDepotController.h"
#include "refdata/records/LobbyRecords.h"

class VIPTierBoostEvent : public GameEvent {
 public:
  VIPTierBoostEvent(CasualGame& game, std::shared_ptr<const RDVIPTierBoostEvent> record)
      : GameEvent(game, record), m_referenceData(std::move(record)) {}
  int GetVIPTierBoost() const { return m_referenceData->vipTierBoost; }

 private:
  const std::shared_ptr<const RDVIPTierBoostEvent> m_referenceData;
};

class VIPTierBoostEvents : public EventDepotController<RDVIPTierBoostEvent, VIPTierBoostEvent> {
 public:
  using EventDepotController::EventDepotController;
  // The one that lifts most, of equal ones the one that ends last. They don't add up, and none lowers anybody.
  std::shared_ptr<VIPTierBoostEvent> GetActiveVIPTierBoost();
};
