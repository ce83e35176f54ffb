/*
 * Reads the build's settings once, into a local static. Without the resource the defaults stand,
 * such as version "0.0.0".
 */
#include "core/device/VexoSettings.h"

#include "engine/base/Log.h"
#include "engine/platform/Files.h"

VexoSettings& VexoSettings::Instance() {
  static VexoSettings settings = [] {
    VexoSettings read;
    engine::Guard("VexoSettings", [&] {
      if (auto text = engine::ReadResource("VexoSettings", {".json"})) {
        read = engine::FromJson<VexoSettings>(*std::move(text), engine::JsonIn::Strict);
      }
    });
    return read;
  }();
  return settings;
}
