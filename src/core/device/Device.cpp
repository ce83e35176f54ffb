/*
 * Takes a snapshot of the device's facts as text and builds the analytics user agent from it. Both
 * are made once, in the constructor, and are const from then on.
 */
#include "core/device/Device.h"

#include <fmt/format.h>

#include "core/device/VexoSettings.h"
#include "engine/platform/Application.h"
#include "engine/platform/Device.h"

namespace {

std::string MakeUserAgent(const NativeDevice& native) {
  auto& product = engine::GetProduct();
  return fmt::format(
      "{}/{} (Model: {}; System: {}; Locale: {}; TimeOffset: {} ({}); Platform: {}/{}/{}; Jailbroken: {})",
      product.name, product.version, native.SystemVersion, native.SystemName, native.LocaleIdentifier,
      native.LocaleTimeGMTOffsetString, native.LocaleTimeZone, native.Platform, native.Manufacturer,
      native.DeviceMachineType, native.JailBroken);
}

}  // namespace

NativeDevice NativeDevice::Read() {
  auto& facts = engine::GetDeviceFacts();
  // A sandbox build counts as an Amazon build too.
  bool amazon = VexoSettings::BuildPlatformAmazon() || VexoSettings::BuildPlatformAmazonSandbox();
  // The locale gets its underscore only with a country: "en" and "US" give "en_US", while "en"
  // alone stays "en".
  return {.Platform = amazon ? "amazon" : "android",
          .SystemName = facts.systemName,
          .SystemVersion = facts.systemVersion,
          .DeviceMachineType = facts.model,
          .JailBroken = "false",
          .LocaleIdentifier = facts.country.empty() ? facts.language : facts.language + "_" + facts.country,
          .LocaleTimeZone = facts.timeZone,
          .LocaleTimeGMTOffsetString = std::to_string(facts.utcOffset),
          .Manufacturer = facts.manufacturer,
          .Identifiers = {{"android_id", facts.id}}};
}

// Members are initialised in the order of their declaration, so Native must stay declared before
// UserAgent, which is made from it.
Device::Device() : Native(NativeDevice::Read()), UserAgent(MakeUserAgent(Native)) {}
