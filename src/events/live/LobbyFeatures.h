// Buttons of the lobby that come and go like events: pictures, links, the daily bonus, a page of the store.
#pragma once
#include "events/live/EventDepotController.h"
#include "refdata/records/LobbyRecords.h"

class LobbyFeature : public GameEvent {
 public:
  LobbyFeature(CasualGame& game, std::shared_ptr<const RDLobbyFeature> record)
      : GameEvent(game, record), m_featureData(std::move(record)) {}
  RDLobbyFeature::FeatureType GetFeatureType() const { return m_featureData->featureType; }
  const std::string& GetParameter() const { return m_featureData->parameter; }
  engine::DateTime ResourceEndTime() override;  // that of the daily bonus is when it can be collected again

 private:
  const std::shared_ptr<const RDLobbyFeature> m_featureData;
};

class LobbyFeatures : public EventDepotController<RDLobbyFeature, LobbyFeature> {
 public:
  using EventDepotController::EventDepotController;
};
