// This game's events at the attribution service. Their tokens are settings of the boot scene.
#pragma once
#include "analytics/attribution/VexoAdjust.h"

enum class LMAdjustEvent : int { EVENT_PLAYER_HIT_LEVEL_3 };

class LMAdjust : public VexoAdjust {
  COMPONENT(LMAdjust, VexoAdjust)
 public:
  std::string GetRevenueEventString() override { return m_revenueToken; }

 protected:
  void OnWake() override;

 private:
  std::string m_levelThreeToken, m_revenueToken;
};
