// Triggered sale offers: sets that answer to something that has happened, the next time that the player comes to one of
// their places.
//
//   TSOs->ReportTrigger(TSOs::GameTriggerType::CollectionProgress, 0.4f, 0.6f);   // from 40 % to 60 %
#pragma once
#include <deque>

#include "events/offers/LTOs.h"

class TSOs : public DepotController {
 public:
  using GameTriggerType = RDGameTrigger::GameTriggerType;
  static constexpr const char* SOURCE_KEY = "tso";
  TSOs(CasualGame& game, CasualDataStoreController* dataStoreController)
      : DepotController(dataStoreController, kRecordName<RDTSO>), m_game(game) {}
  void Update(float deltaTime) override { m_cooldownRemaining -= deltaTime; }

  void ReportTrigger(GameTriggerType triggerType, float beforeValue, float afterValue);
  static bool DidActivate(GameTriggerType triggerType, float threshold, float beforeValue, float afterValue);
  // Opens again what runs already, and at most one new set: that of the latest trigger.
  void TriggerSalesAtSurfacePoint(LMDynamicOfferSurfacePoint surfacePoint);

 private:
  using Candidates = std::vector<std::shared_ptr<const RDTSO>>;
  bool IsScheduled(const RDTSO& record) const;
  bool ReopenRunningOffers(Candidates& candidates);
  bool Open(const RDTSO& record);

  static constexpr std::size_t MAX_BUFFER_SIZE = 20;
  static constexpr int MAX_COOLDOWN_DEFAULT = 600;  // seconds

  CasualGame& m_game;
  float m_cooldownRemaining = 0;
  std::deque<std::string> m_triggerBuffer;  // what fired in this run and has opened nothing yet, the oldest first
};
