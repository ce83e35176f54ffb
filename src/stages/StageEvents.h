#pragma once
#include "events/live/EventDepotController.h"
#include "refdata/records/StageRecords.h"

class StagesController;

// Opens a stage that is hidden otherwise.
class StageEvent : public GameEvent {
 public:
  StageEvent(CasualGame& game, std::shared_ptr<const RDStageEvent> record)
      : GameEvent(game, record), eventData(std::move(record)) {}
  const std::shared_ptr<const RDStageEvent> eventData;
};

class StageEvents : public EventDepotController<RDStageEvent, StageEvent> {
 public:
  StageEvents(CasualGame& game, CasualDataStoreController* dataStoreController, StagesController* stages)
      : EventDepotController(game, dataStoreController), m_stages(stages) {}
  // Asks for the art of their stages on the way.
  std::vector<std::shared_ptr<StageEvent>> GetActiveEvents() override;
  // The first of the table that names the stage, active or not.
  std::shared_ptr<StageEvent> GetStageEventForStage(const std::string& stageReference);

 private:
  StagesController* const m_stages;
  Kept<const RDStageEvent, UntilFreshData> m_firstOfStage{this};
};
