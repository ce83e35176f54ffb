// The player's VIP tier. It follows from the points and from what an event adds, each time it is asked for.
#pragma once
#include <functional>

#include "economy/vip/VIPTiers.h"
#include "refdata/rewards/RewardGroup.h"

class Features;
namespace Inventory {
class InventoryController;
}

class VIPController : public VexoController {
 public:
  static constexpr const char* VIP_POINTS_ITEM = "vip_points";
  static constexpr const char* VIP_FEATURE_KEY = "vip_system";

  using GetTierBoost = std::function<int()>;  // the tiers that an event adds now
  VIPController(Features* features, const Inventory::InventoryController* inventory, const VIPTiers* vipTiers,
                GetTierBoost getTierBoost)
      : m_features(features),
        m_inventoryController(inventory),
        m_vipTiers(vipTiers),
        m_getTierBoost(std::move(getTierBoost)) {}

  bool IsEnabled() const;
  int GetVIPPoints() const;
  virtual VIPTier GetCurrentVIPTier(bool useVIPTierBoostEvent) const;  // none while the system is off
  virtual VIPTier GetNextVIPTier(bool useVIPTierBoostEvent) const;     // none at the top
  int GetVipPointsInRewards(const RewardGroup& rewardGroup) const;

 private:
  Features* const m_features;
  const Inventory::InventoryController* const m_inventoryController;
  const VIPTiers* const m_vipTiers;
  const GetTierBoost m_getTierBoost;
};
