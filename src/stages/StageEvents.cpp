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
