#pragma once
#include "refdata/DepotController.h"
#include "refdata/records/OfferRecords.h"

class CasualGame;

// The places where offers may pop up, as the tables number them.
enum class LMDynamicOfferSurfacePoint { Invalid, LobbyFirstLogin, Lobby };

// Limited-time offers: sets that open at their places as long as a schedule runs.
class LTOs : public DepotController {
 public:
  static constexpr const char* SOURCE_KEY = "lto";
  LTOs(CasualGame& game, CasualDataStoreController* dataStoreController)
      : DepotController(dataStoreController, kRecordName<RDLTO>), m_game(game) {}
  void TriggerSalesAtSurfacePoint(LMDynamicOfferSurfacePoint surfacePoint);  // all that are due there

 private:
  CasualGame& m_game;
};
