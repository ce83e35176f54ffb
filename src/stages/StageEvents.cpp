/*
 * Lists the running stage events and finds the one that belongs to a stage. Listing them also
 * starts the download of stage art that isn't on the device yet.
 */
#include "stages/StageEvents.h"

#include "stages/StagesController.h"

std::vector<std::shared_ptr<StageEvent>> StageEvents::GetActiveEvents() {
  auto events = EventDepotController::GetActiveEvents();
  for (auto& event : events) {
    const auto stage = m_stages->Get(event->eventData->stageReference);
    if (stage && !stage->IsDownloaded()) stage->DownloadStageBundle();
  }
  return events;
}

std::shared_ptr<StageEvent> StageEvents::GetStageEventForStage(const std::string& stageReference) {
  // What is kept is the record, not the event; the event is fetched by its reference on every
  // call.
  const auto record = m_firstOfStage.Get(stageReference, [&]() -> std::shared_ptr<const RDStageEvent> {
    for (auto& event : GetDepot()->GetDocuments())
      if (event->stageReference == stageReference) return event;
    return {};
  });
  return record ? Get(record->reference) : nullptr;
}
