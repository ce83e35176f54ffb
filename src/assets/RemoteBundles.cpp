/*
 * Picks for each bundle name the record with the highest bundleVersion among those whose
 * appVersion the running game has reached.
 */
#include "assets/RemoteBundles.h"

#include "engine/base/Log.h"

namespace {

// Here "1.10" is "1.10.0.0"; elsewhere a part that is left out comes before 0.
std::optional<Version> ParseFullVersion(std::string text) {
  for (auto dots = std::ranges::count(text, '.'); dots < 3; ++dots) text += ".0";
  return Version::Parse(text);
}

}  // namespace

RemoteBundles::RemoteBundles(CasualDataStoreController* dataStoreController)
    : DepotController(dataStoreController, kRecordName<RDRemoteBundle>) {}

engine::OrderedMap<std::string, std::shared_ptr<const RDRemoteBundle>> RemoteBundles::GetAssetBundles() const {
  engine::OrderedMap<std::string, std::shared_ptr<const RDRemoteBundle>> chosen;
  auto table = Data().RemoteBundles();
  if (!table) return chosen;
  auto running = ParseFullVersion(m_dataStoreController->m_currentVersion.ToString());
  for (auto& record : table->GetDocuments()) {
    if (!record->appVersion.empty()) {
      auto lowest = ParseFullVersion(record->appVersion);
      if (!lowest) {
        engine::LogWarning("The bundle {} is for \"{}\", which is no version", record->name, record->appVersion);
        continue;
      }
      // Should the running version not parse, it is an empty optional, which compares less than
      // any version, so only records without an appVersion pass.
      if (running < lowest) continue;
    }
    auto& present = chosen[record->name];
    // Of two records with equal versions the earlier one stays.
    if (!present || record->bundleVersion > present->bundleVersion) present = record;
  }
  return chosen;
}
