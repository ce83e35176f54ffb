/*
 * Describes the device in two forms: a user agent line, made once for the run, and a set of
 * attributes that goes out as JSON in Base64. Attributes may hold empty values; they are sifted
 * out only when the JSON is written.
 */
#include "core/device/VexoDevice.h"

#include <algorithm>
#include <fmt/format.h>

#include "core/DictionaryExtensions.h"
#include "core/device/VexoSettings.h"
#include "engine/platform/Application.h"
#include "engine/platform/Crypto.h"
#include "engine/platform/Device.h"

namespace {

std::string MakeUserAgent() {
  auto& facts = engine::GetDeviceFacts();
  // Joined without a separator, and the model then loses its spaces: "Acme" and "Tab 10" become
  // "AcmeTab10", "en" and "US" become "enUS".
  std::string model = facts.manufacturer + facts.model, locale = facts.language + facts.country;
  model.erase(std::remove(model.begin(), model.end(), ' '), model.end());
  return fmt::format(
      "{}/{} (Model: {}; System: Android {}; {}; {} Build/{}; Locale: {}; TimeOffset: {} ({}); Platform: {})",
      engine::GetProduct().name, VexoSettings::BuildVersion(), model, facts.systemVersion, locale, facts.manufacturer,
      facts.model, locale, facts.utcOffset, facts.timeZone, VexoSettings::BuildPlatformAmazon() ? "Amazon" : "Android");
}

}  // namespace

const std::string& VexoDevice::UserAgentString() {
  // A local static is filled at the first call, so later changes to the device's facts don't show.
  static const std::string userAgentString = MakeUserAgent();
  return userAgentString;
}

std::string VexoDevice::GetAppVersion() { return VexoSettings::BuildVersion(); }

VexoDevice::VexoDevice() {
  auto& facts = engine::GetDeviceFacts();
  Attributes = {{"system_width", std::to_string(engine::TheScreen().width)},
                {"system_height", std::to_string(engine::TheScreen().height)},
                {"device_manufacturer", facts.manufacturer},
                {"device_machine", facts.model},
                {"android_id", facts.id},
                {"system_version", facts.systemVersion},
                {"aid", ""},  // a desktop has no advertising id
                {"build_platform", VexoSettings::BuildPlatformAmazon() ? "amazon" : "android"}};
}

bool VexoDevice::IsValidAttribute(const engine::JsonValue& value) {
  // Judged by its text, so a screen width of "0" is left out just as an empty "aid" is.
  std::string text = DictionaryExtensions::TextForm(value);
  return !text.empty() && text != "0" && text != "(null)";
}

std::string VexoDevice::ToJson() const {
  // Starts as an object, so the result is one even when no attribute passes. Attributes itself
  // stays whole.
  auto valid = engine::JsonValue::object();
  for (auto& [name, value] : Attributes.items())
    if (IsValidAttribute(value)) valid[name] = value;
  return engine::JsonText(valid);
}

std::string VexoDevice::VsysDeviceInfoParam() const { return engine::Base64Encode(ToJson()); }
