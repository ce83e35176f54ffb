// Coins that can be claimed again and again, once in a given time. An item remembers the last claim, so the time counts
// on all of a player's devices.
#pragma once
#include <memory>
#include <string>

#include "analytics/records/CasualTallixData.h"
#include "economy/inventory/InventoryController.h"
#include "economy/wallet/PlayerItems.h"

class CasualGame;

class IntervalBonus {
 public:
  IntervalBonus(CasualGame& game, const std::string& itemReference, int interval, float bonusScale);
  virtual ~IntervalBonus() = default;

  bool IsAvailable() const;  // online, since only the server's clock counts
  bool IsAvailableToCollect() const { return IsAvailable() && GetSecondsUntilNextBonus() < 1; }
  int GetSecondsUntilNextBonus() const;  // below 0 when it could have been claimed earlier; 0 while it isn't available
  virtual int GetNextBonusAmount() const = 0;
  virtual bool ClaimBonus();  // answers whether it was paid

 protected:
  using Deltas = Inventory::InventoryController::Deltas;
  virtual Deltas GetRewardTransaction() const;
  virtual CasualTallixData GetAnalyticsData() const { return {}; }  // after the payment
  int Scaled(float amount) const;                                   // rounded up

  CasualGame& m_game;
  const std::shared_ptr<PlayerBonusItem> m_bonusItem;  // none when the inventory isn't ready

 private:
  const int m_interval;  // seconds
  const float m_bonusScale;
};
