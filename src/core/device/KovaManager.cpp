/*
 * Keeps the install's id in memory and in the device's settings, next to the version of the build
 * that stored it. GetKOVA tries memory, then the settings, and asks the plug-in last.
 */
#include "core/device/KovaManager.h"

#include "core/device/VexoSettings.h"
#include "engine/base/Guid.h"
#include "engine/base/Log.h"
#include "engine/platform/Settings.h"

namespace {
constexpr const char *kId = "qx.kova", *kVersion = "qx.kova.version", *kPluginsOwn = "qx.kova.device";
}

std::string KovaManager::KOVA;
std::function<std::unique_ptr<IKova>()> KovaManager::MakePlugin = [] { return std::make_unique<IKova>(); };

std::string IKova::GetID() {
  auto& settings = engine::DeviceSettings();
  std::string id = settings.GetText(kPluginsOwn);
  m_status = id.empty() ? Generated : FromCache;
  if (id.empty()) settings.SetText(kPluginsOwn, id = engine::NewGuid());
  return id;
}

std::string KovaManager::GetKOVA() {
  if (!KOVA.empty()) return KOVA;
  auto& settings = engine::DeviceSettings();
  const std::string version = settings.GetText(kVersion);
  // An id stored by version 1.2.0 is passed over in 1.3.0, so the plug-in is asked again. The
  // plug-in here answers with the same id, as it keeps its own copy under another key.
  if (!version.empty() && version == VexoSettings::BuildVersion()) KOVA = settings.GetText(kId);
  if (KOVA.empty()) KOVA = GenerateKova();
  return KOVA;
}

std::string KovaManager::GenerateKova() {
  const auto plugin = MakePlugin();
  const std::string id = plugin->GetID();
  // An error status is only logged; the id is still stored and returned.
  if (const int status = plugin->GetStatus(); status != IKova::FromCache && status != IKova::Generated)
    engine::LogWarning("KOVA generated due to error when fetching: {}", status);
  engine::DeviceSettings().SetText(kId, id);
  engine::DeviceSettings().SetText(kVersion, VexoSettings::BuildVersion());
  return id;
}
