// Whether a round follows the last one by itself. The device remembers it.
#pragma once
#include "engine/platform/Settings.h"

namespace Autoplay {

inline constexpr const char* kSetting = "playerPrefs_autoplay";
inline bool IsOn() { return engine::DeviceSettings().GetInt(kSetting) > 0; }
inline void Set(bool on) { engine::DeviceSettings().SetInt(kSetting, on); }

}  // namespace Autoplay
