/*
 * Finds the record that tells the game where its servers are, and turns its log level into the
 * logger's. The name comes from one resource and the record from another; before the text is
 * parsed, the local services' address in it is swapped for the one in use.
 */
#include "core/device/CasualEnvironment.h"

#include <cstdlib>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/platform/Files.h"

namespace {

constexpr std::string_view kLocalServices = "http://127.0.0.1:8723";
std::string g_place;  // where they are

std::string MoveLocalServices(std::string text) {
  const char* wanted = std::getenv("LUMORA_SERVICES");
  // An address set through FindLocalServicesAt wins over the environment variable, which wins over
  // the built-in one.
  const std::string place = !g_place.empty() ? g_place : wanted ? wanted : std::string(kLocalServices);
  // Goes on behind the inserted address; otherwise a place equal to kLocalServices would be found
  // again for ever.
  for (std::size_t at = 0; (at = text.find(kLocalServices, at)) != text.npos; at += place.size())
    text.replace(at, kLocalServices.size(), place);
  return text;
}

}  // namespace

VexoLogger::LogLevel CasualEnvironment::GetVexoLogType() const {
  switch (logLevel) {
    case 0:
    case 1:
    case 4:
      return VexoLogger::Error;
    case 2:
      return VexoLogger::Warning;
    case 3:
      return VexoLogger::Info;
    default:
      return VexoLogger::None;
  }
}

void VexoEnvironment::FindLocalServicesAt(std::string address) { g_place = std::move(address); }

std::string VexoEnvironment::CurrentName() {
  const std::string name = engine::ReadResource("environment", {".txt"}).value_or("");
  if (name.empty()) {
    engine::LogError("Could not load vexo environment");
    return std::string(mc_sDefaultEnvironment);
  }
  return std::string(engine::Trim(name));
}

std::shared_ptr<const BingoEnvironment> VexoEnvironment::LoadCurrent() {
  std::string name = CurrentName();
  std::shared_ptr<const BingoEnvironment> environment;
  engine::Guard("the environment \"" + name + "\"", [&] {
    auto text = engine::ReadResource("ScriptableObjects/VexoConfig/" + name, {".json"});
    // Leaves the result null, which the caller has to check.
    if (!text) return;
    auto read = engine::FromJson<BingoEnvironment>(MoveLocalServices(*std::move(text)), engine::JsonIn::Strict);
    // Both asset addresses are worked out here and replace whatever the record held for them.
    read.assetLocalPath = "file://" + engine::FolderPath(engine::Folder::Persistent).string() + "/UploadToS3/";
    read.assetRemoteURL = read.assetHost + "/lumora/asset_bundles/";
    environment = std::make_shared<BingoEnvironment>(std::move(read));
  });
  return environment;
}
