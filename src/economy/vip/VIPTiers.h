// The tiers that players reach by their VIP points.
#pragma once
#include <memory>
#include <vector>

#include "refdata/DepotController.h"
#include "refdata/records/PlayerRecords.h"

using VIPTier = std::shared_ptr<const RDVIPTier>;

class VIPTiers : public DepotController {
 public:
  explicit VIPTiers(CasualDataStoreController* dataStoreController)
      : DepotController(dataStoreController, kRecordName<RDVIPTier>) {}
  VIPTier Get(const std::string& reference) const;
  VIPTier GetByTier(int tier) const;
  std::vector<VIPTier> GetAllVIPTiers() const;  // the lowest first

  // Numbers of tiers
  int GetLowestTier() const;                     // the highest number there is when there are no tiers
  int GetHighestTier() const;                    // 0 when there are none
  int GetTierForVIPPoints(int vipPoints) const;  // 0 when they suffice for none

 private:
  std::vector<VIPTier> Tiers() const;
};
