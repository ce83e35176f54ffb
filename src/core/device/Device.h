// The device, as the analytics and the game's services want to hear of it.
#pragma once
#include <string>

#include "engine/base/OrderedMap.h"

// All as text; what can't be found out is empty.
struct NativeDevice {
  std::string Platform;  // "android" or "amazon": the store that the build is for
  std::string SystemName;
  std::string SystemVersion;
  std::string DeviceMachineType;
  std::string JailBroken;
  std::string LocaleIdentifier;           // "en_US"
  std::string LocaleTimeZone;             // "Europe/Berlin"
  std::string LocaleTimeGMTOffsetString;  // seconds, without daylight saving
  std::string Manufacturer;
  engine::OrderedMap<std::string, std::string> Identifiers;  // "android_id"

  static NativeDevice Read();
};

class Device {
 public:
  Device();
  const auto& Identifiers() const { return Native.Identifiers; }

  const NativeDevice Native;
  const std::string UserAgent;  // of analytics events; web requests carry that of VexoDevice
};
