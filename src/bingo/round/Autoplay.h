// Whether a round follows the last one by itself. The device remembers it. Only rounds that daub by themselves can: in
// the others nobody would play.
#pragma once
#include "bingo/rules/GameLogicConfig.h"
#include "engine/platform/Settings.h"

namespace Autoplay {

inline constexpr const char* kSetting = "playerPrefs_autoplay";
inline bool IsOn(const GameLogicConfig& round) {
  return round.m_bEnableAutoDaub && engine::DeviceSettings().GetInt(kSetting) > 0;
}
inline void Set(bool on) { engine::DeviceSettings().SetInt(kSetting, on); }

}  // namespace Autoplay
