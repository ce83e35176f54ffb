/*
 * Joins each event with its surprise box. Create returns null if either is missing, and
 * GetActiveGachas lists one box for each active event.
 */
#include "events/boxes/GachaEvents.h"

std::shared_ptr<GachaEvent> GachaEvents::Create(const std::string& reference) {
  auto event = EventDepotController::Create(reference);
  if (event) event->gachaBoxData = m_gachaBoxes.Get(event->eventData->GachaBoxReference);
  return event && event->gachaBoxData ? event : nullptr;
}

std::vector<std::shared_ptr<GachaBox>> GachaEvents::GetActiveGachas() {
  std::vector<std::shared_ptr<GachaBox>> boxes;
  for (auto& event : GetActiveEvents()) boxes.push_back(event->gachaBoxData);
  return boxes;
}
