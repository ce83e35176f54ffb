#pragma once
#include "events/live/EventDepotController.h"
#include "refdata/records/StageRecords.h"

// Opens a stage that is hidden otherwise.
class StageEvent : public GameEvent {
 public:
  explicit StageEvent(std::shared_ptr<const RDStageEvent> record) : GameEvent(record), eventData(std::move(record)) {}
  const std::shared_ptr<const RDStageEvent> eventData;
};

class StageEvents : public EventDepotController<RDStageEvent, StageEvent> {
 public:
  using EventDepotController::EventDepotController;
  // Asks for the art of their stages on the way.
  std::vector<std::shared_ptr<StageEvent>> GetActiveEvents() override;
  // The first of the table that names the stage, active or not.
  std::shared_ptr<StageEvent> GetStageEventForStage(std::string_view stageReference) {
    for (auto& event : GetEvents())
      if (event->eventData->stageReference == stageReference) return event;
    return {};
  }
};
