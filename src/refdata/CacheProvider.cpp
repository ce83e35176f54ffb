/*
 * Splits the wanted tables into sets, reads each set's file beside the game and hands the tables
 * on one set at a time. KeptDepots does the file work, and its reads first wait for the changes
 * that were pending when it was made. CacheProvider drives the load: LoadDataAsync asks for the
 * sets, then LoadNextCache takes one, passes it on and sets a timer for the next until none is
 * left.
 */
#include "refdata/CacheProvider.h"

#include <set>
#include <string_view>

#include "core/FileEncryption.h"
#include "core/ReadBeside.h"
#include "core/VexoTimer.h"
#include "engine/base/Log.h"
#include "engine/platform/Crypto.h"
#include "engine/platform/Files.h"
#include "engine/platform/SaveLater.h"
#include "refdata/BaseDataStore.h"
#include "refdata/DataStoreController.h"

JSON_FIELDS(DepotSet, depot_set_id, checksum, depots)

namespace {

// The service knows more games than this one; none of these tables is ours today.
const std::set<std::string_view> kLargeDepots = {"M27_RewardGroups", "Localizations_4_10", "Items",
                                                 "M25_SaleItems",    "StoreItems_4_10",    "Stages_4_11"};
const std::set<std::string_view> kMediumDepots = {"M28_Products",
                                                  "M25_ScaleSets",
                                                  "M25_DynamicSaleItems",
                                                  "SpecialStageConfigs_4_10",
                                                  "M25_RemoteBundles",
                                                  "Goals_4_11",
                                                  "Schedules",
                                                  "M25_HudIcons",
                                                  "DauberItems_4_6",
                                                  "StageArt_4_11",
                                                  "Sales_5_0",
                                                  "M25_DailyBonusItems",
                                                  "PurchaseItems_5_0",
                                                  "DynamicOffers_5_0",
                                                  "M25_UserSegments",
                                                  "M25_CollectionEventArtSets",
                                                  "LobbyBanners_5_0",
                                                  "M25_SpecialObjectItems",
                                                  "M27_Modes",
                                                  "M29_PetItems",
                                                  "M27_RewardDistributors",
                                                  "GachaBoxes",
                                                  "DynamicOfferSets_5_0",
                                                  "CollectionEvents_4_11",
                                                  "M28_Alerts"};

// The change queued last. Each KeptDepots copies it when made, so that object doesn't wait for
// changes queued afterwards.
std::shared_future<bool> g_changes;

std::string ReadSumOfShipped() {
  return engine::HexText(engine::Md5(engine::ReadResource("ReferenceData.json").value_or("")));
}

}  // namespace

// ---------- the kept files

KeptDepots::KeptDepots(std::string currentVersion, bool enableMessagePack)
    : m_currentVersion(std::move(currentVersion)), m_enableMessagePack(enableMessagePack), m_changes(g_changes) {}

void KeptDepots::Change(std::function<void()> work) { g_changes = engine::KeepLater(std::move(work)); }

std::string KeptDepots::GetDataPath(const std::string& depot_set_id) {
  return FileEncryption::PrivatePersistentPath() + "/refds_" + engine::HexText(engine::Md5(depot_set_id));
}
std::string KeptDepots::GetVersionPath() {
  return FileEncryption::PrivatePersistentPath() + "/refds_cached_data_version";
}
std::string KeptDepots::GetShippedPath() { return FileEncryption::PrivatePersistentPath() + "/refds_shipped_data"; }

// Hashing the shipped file is done at the first call only; the sum then stands for as long as the
// game runs.
const std::string& KeptDepots::SumOfShipped() {
  static const std::string sum = ReadSumOfShipped();
  return sum;
}

// A file that the loader can't give comes back as empty text, which callers take to mean that
// nothing was kept.
std::string KeptDepots::Read(const std::string& path,
                             std::optional<std::string> (*load)(const std::string& path)) const {
  engine::FinishSaving(m_changes);
  std::string text;
  engine::Guard("Reading the kept reference data", [&] { text = load(path).value_or(""); });
  return text;
}
// One mismatch is enough to make the whole cache count as empty, whichever set is asked for.
bool KeptDepots::IsVersionValid() const {
  return Read(GetVersionPath(), FileEncryption::LoadEncrypted) == m_currentVersion &&
         Read(GetShippedPath(), FileEncryption::LoadEncrypted) == SumOfShipped();
}
std::string KeptDepots::LoadCachedChecksum(const std::string& depot_set_id) const {
  return IsVersionValid() ? Read(GetChecksumPath(depot_set_id), FileEncryption::LoadEncrypted) : "";
}
std::string KeptDepots::LoadCachedQuery(const std::string& depot_set_id) const {
  if (!IsVersionValid()) return {};
  return Read(GetDataPath(depot_set_id),
              m_enableMessagePack ? FileEncryption::LoadEncryptedBytes : FileEncryption::LoadEncrypted);
}

// Seven medium names and 31 others give sets of 5, 2, 30 and 1. A set's id is its names joined in
// the order given, so the same tables in another order are looked up in another file.
std::vector<DepotSet> KeptDepots::GetDepotSets(const std::vector<std::string>& depots) const {
  std::vector<std::string> large, medium, others;
  for (auto& name : depots)
    (kLargeDepots.contains(name) ? large : kMediumDepots.contains(name) ? medium : others).push_back(name);

  std::vector<DepotSet> sets;
  auto cut = [&](const std::vector<std::string>& names, std::size_t most) {
    for (std::size_t i = 0; i < names.size(); ++i) {
      // Index 0 starts a set, so back() has one to refer to; with a limit of 5, indexes 5 and 10
      // start the next ones.
      if (i % most == 0) sets.emplace_back();
      sets.back().depots.push_back(names[i]);
      sets.back().depot_set_id += names[i];
    }
  };
  cut(large, 1);
  cut(medium, 5);
  cut(others, 30);
  // This waits until the cuts are done, because the checksum's path is made from the complete id.
  for (auto& set : sets) set.checksum = LoadCachedChecksum(set.depot_set_id);
  return sets;
}

// ---------- a load of them all

CacheProvider::CacheProvider(bool enableChecksum, bool enableMessagePack)
    : m_enableChecksum(enableChecksum), m_enableMessagePack(enableMessagePack) {}

std::string CacheProvider::CurrentVersion() const {
  return m_activeDataStore->GetParentController()->m_currentVersion.ToString();
}

// The work holds its own copies of the set, the kept files' settings and the reader function, so
// it doesn't touch this provider while it runs.
void CacheProvider::ReadKept(const DepotSet& set, std::function<void(FreshTables)> take) {
  auto read = [set, kept = GetKept(), read = m_activeDataStore->GetReader(m_enableMessagePack)]() -> FreshTables {
    std::string data = set.checksum.empty() ? "" : kept.LoadCachedQuery(set.depot_set_id);
    // Nothing kept gives no tables at all, which is reported as a failed chunk. Data that is there
    // but can't be read gives a null model instead.
    if (data.empty()) return {};
    return read(std::move(data));
  };
  ReadBeside(this, std::move(read), [take = std::move(take)](std::optional<FreshTables> tables) {
    take(tables ? std::move(*tables) : FreshTables());
  });
}

bool CacheProvider::LoadDataAsync(const OnDataLoaded& onDataLoaded) {
  // The refusal comes before GetMetadata, which uses up an override, so a refused load leaves that
  // override for the next one.
  if (!m_enableChecksum || m_isLoading) return Refuse(onDataLoaded);
  auto names = m_activeDataStore->GetMetadata().depots;
  // LoadNextCache takes the last set without checking that there is one, so a load without tables
  // must end here, as a success.
  if (names.empty()) {
    onDataLoaded(true, *this, false);
    return true;
  }
  m_isLoading = true;
  ReadBeside(
      this, [kept = GetKept(), names = std::move(names)] { return kept.GetDepotSets(names); },
      [this, onDataLoaded](std::optional<std::vector<DepotSet>> sets) {
        // The flag is down before a failure is reported, so the callback may start another load.
        m_isLoading = sets.has_value();
        if (!sets) return onDataLoaded(false, *this, false);  // the folder has gone away
        m_cacheRequests = std::move(*sets);
        LoadNextCache(onDataLoaded);
      });
  return true;
}

// Needs at least one waiting set. Sets are taken from the end of the list, so the small tables
// come first and the large ones last.
void CacheProvider::LoadNextCache(const OnDataLoaded& onDataLoaded) {
  DepotSet set = std::move(m_cacheRequests.back());
  m_cacheRequests.pop_back();
  ReadKept(set, [this, onDataLoaded](FreshTables tables) {
    // On the last set the flag goes down before the callback runs, so a new load may start from
    // there. A failed set doesn't stop the ones after it.
    const bool isPartial = m_isLoading = !m_cacheRequests.empty();
    ProcessTables(std::move(tables), isPartial, onDataLoaded);
    // The local value is tested and not the flag, which the callback may have raised again by
    // starting a new load.
    if (isPartial)
      VexoTimer::SetTimeout(this, kSecondsBetweenSets, [this, onDataLoaded] { LoadNextCache(onDataLoaded); });
  });
}
