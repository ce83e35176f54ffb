// The small icons by which events show in the lobby.
#pragma once
#include "refdata/DepotController.h"
#include "refdata/records/LobbyRecords.h"

enum class LMHudIconLocation : int { LobbyTop, LobbyBanner };

class HudIcon {
 public:
  explicit HudIcon(std::shared_ptr<const RDHudIcon> record) : m_hudIconData(std::move(record)) {}
  bool ShouldShow(LMHudIconLocation location) const;
  const std::shared_ptr<const RDHudIcon> m_hudIconData;
};

class HudIconController : public DepotController {
 public:
  explicit HudIconController(CasualDataStoreController* dataStoreController)
      : DepotController(dataStoreController, kRecordName<RDHudIcon>) {}
  std::shared_ptr<const HudIcon> GetHudIcon(const std::string& hudIconReference) const;  // none without a record
};
