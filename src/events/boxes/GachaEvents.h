// When each surprise box is sold, and to whom.
#pragma once
#include "events/live/EventDepotController.h"
#include "store/boxes/GachaBoxes.h"

class GachaEvent : public GameEvent {
 public:
  // The base gets a copy of the pointer before the member takes the original by move, since bases
  // are initialized first.
  GachaEvent(CasualGame& game, std::shared_ptr<const RDGachaEvent> record)
      : GameEvent(game, record), eventData(std::move(record)) {}
  const std::shared_ptr<const RDGachaEvent> eventData;
  // Empty after construction; GachaEvents::Create fills it in and discards the event if there is
  // no box.
  std::shared_ptr<GachaBox> gachaBoxData;
  // Available without a network unless the record restricts it to online play.
  bool IsAvailableOffline() const override { return !eventData->isOnlineOnly; }
};

class GachaEvents : public EventDepotController<RDGachaEvent, GachaEvent> {
 public:
  GachaEvents(CasualGame& game, CasualDataStoreController* dataStoreController, GachaBoxes& gachaBoxes)
      : EventDepotController(game, dataStoreController), m_gachaBoxes(gachaBoxes) {}
  std::vector<std::shared_ptr<GachaBox>> GetActiveGachas();
  std::vector<std::shared_ptr<GachaEvent>> GetAllEvents() { return GetEvents(); }

 protected:
  std::shared_ptr<GachaEvent> Create(const std::string& reference) override;  // none without its box

 private:
  // Not owned, so the boxes must outlive this controller.
  GachaBoxes& m_gachaBoxes;
};
