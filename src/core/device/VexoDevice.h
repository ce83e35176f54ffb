// The older description of the device, which web requests carry.
#pragma once
#include <string>

#include "engine/base/JsonValue.h"

class VexoDevice {
 public:
  static const std::string& UserAgentString();  // made at the first request, the same for the whole run
  static std::string GetAppVersion();

  VexoDevice();
  std::string ToJson() const;  // without the attributes that say nothing
  std::string VsysDeviceInfoParam() const;
  static bool IsValidAttribute(const engine::JsonValue& value);

  engine::JsonValue Attributes;
};
