/*
 * Runs a pass that brings the depot sets up to date from the device and the service. LoadDataAsync
 * looks up what is kept, then Begin either queues every set for download or has the checksums
 * compared first. OnChecksums splits the sets into two queues; the kept ones are loaded one after
 * another, and the downloads start when those are through. Both ways end in Deliver, and
 * OnChunkMerged notes the outcome and commits the files after the last chunk. The queues and
 * m_activeRequests together decide, through HasNext, which chunk is the last.
 */
#include "refdata/NetworkProvider.h"

#include <algorithm>

#include "core/FileEncryption.h"
#include "core/JSONHelper.h"
#include "core/ReadBeside.h"
#include "core/VexoFile.h"
#include "core/VexoTimer.h"
#include "core/web/WebRequest.h"
#include "engine/platform/Application.h"
#include "refdata/BaseDataStore.h"
#include "refdata/DataStoreController.h"

JSON_FIELDS(DepotSetStatus, depot_set_id, checksum, needs_update)

namespace {

template <class T>
engine::JsonValue JsonOf(const T& value) {
  return engine::ParseJsonValue(engine::ToJson(value));
}

struct CompareChecksumsRequest : WebRequest {
  CompareChecksumsRequest(const std::string& url, const std::vector<DepotSet>& sets, const auto& altValueDrivers,
                          Callback onComplete)
      : WebRequest(url, std::move(onComplete)) {
    m_parameters = {{"depot_sets", JsonOf(sets)}, {"alt_value_criteria", JsonOf(altValueDrivers)}};
  }
};
struct CompareChecksumsResponse {
  // Optional, because an empty list and a missing one differ: the first means that nothing has
  // changed, the second ends the pass.
  std::optional<std::vector<DepotSetStatus>> depot_set_statuses;
  JSON_RECORD(CompareChecksumsResponse, depot_set_statuses)
};

struct NetworkProviderRequest : WebRequest {
  NetworkProviderRequest(const std::string& url, const std::vector<std::string>& depots, const auto& altValueDrivers,
                         bool messagePack, Callback onComplete)
      : WebRequest(url, std::move(onComplete)) {
    m_parameters = {{"depots", depots}, {"alt_value_drivers", JsonOf(altValueDrivers)}};
    if (messagePack) m_headers["Accept"] = "application/x-msgpack";
  }
};

void DeleteIfThere(const std::string& path) {
  if (VexoFile::Exists(path)) VexoFile::Delete(path);
}

int CharacterCount(std::string_view utf8) {
  // In UTF-8, bytes of the form 10xxxxxx continue a character and are left out. An é, stored as c3
  // a9, counts as one.
  return int(std::ranges::count_if(utf8, [](unsigned char byte) { return (byte & 0xc0) != 0x80; }));
}

}  // namespace

NetworkProvider::NetworkProvider(const std::string& baseURL, WebSend webInterface, bool enableChecksum,
                                 bool enableMessagePack, Report report)
    : CacheProvider(enableChecksum, enableMessagePack),
      m_dataURL(enableMessagePack ? baseURL + "/get" : baseURL),
      m_checksumURL(baseURL + "/compare_checksums"),
      m_webInterface(std::move(webInterface)),
      m_report(std::move(report)) {}

bool NetworkProvider::HasNext() const {
  return m_activeRequests > 0 || !m_networkRequestQueue.empty() || !m_localCacheFetches.empty();
}

bool NetworkProvider::LoadDataAsync(const OnDataLoaded& onDataLoaded) {
  if (m_isRunning) return Refuse(onDataLoaded);
  // StoreModel::GetMetadata empties the list of overrides, so this has to be asked first.
  const bool isOverride = m_activeDataStore->GetBaseStoreData().AreOverrideDepotsSet();
  auto metadata = m_activeDataStore->GetMetadata();
  if (metadata.depots.empty()) {
    // With nothing to ask for, the pass is a success at once and m_isRunning is never set.
    onDataLoaded(true, *this, false);
    return true;
  }
  m_isRunning = true;
  // An override goes past the kept sets: it neither reads them nor changes them.
  m_usesCache = m_enableChecksum && !isOverride;
  m_cacheSuccess = m_networkSuccess = true;
  // A new flag for each pass, since writers of an earlier one may still hold theirs.
  m_hasKeptAll = std::make_shared<bool>(true);
  m_onDataLoaded = onDataLoaded;
  m_altValueDrivers = std::move(metadata.alt_value_drivers);
  m_requestedDepotSets.clear();
  m_depotCount = m_queryCount = m_downloadSize = 0;
  // Captures copies and no pointer to the provider, so the lookup doesn't depend on its members.
  auto findSets = [kept = GetKept(), names = std::move(metadata.depots)] {
    return std::pair(kept.IsVersionValid(), kept.GetDepotSets(names));
  };
  ReadBeside(this, std::move(findSets), [this](auto found) {
    if (!found) return GiveUp();  // the folder has gone away
    if (!found->first) ClearCache();
    Begin(std::move(found->second));
  });
  return true;
}

void NetworkProvider::Begin(std::vector<DepotSet> sets) {
  if (m_usesCache) return CompareChecksums(std::move(sets));
  m_queryStartTime = engine::RealTime();
  // The status stays empty here. It is needed for keeping replies, which doesn't happen without
  // the cache.
  for (auto& set : sets) m_networkRequestQueue.push_back({std::move(set), {}});
  SendRequests();
}

void NetworkProvider::GiveUp() {
  m_isRunning = false;
  // The callback is taken out and the pass marked as over before the call, so the callback may
  // start a new pass.
  std::exchange(m_onDataLoaded, {})(false, *this, false);
}

// ---------- which sets have changed

void NetworkProvider::CompareChecksums(std::vector<DepotSet> sets) {
  m_webInterface(std::make_shared<CompareChecksumsRequest>(
      m_checksumURL, sets, m_altValueDrivers,
      engine::Bind(this, [this, sets](auto& response, auto&) { OnChecksums(sets, response); })));
}

void NetworkProvider::OnChecksums(const std::vector<DepotSet>& sets, const WebResponse& response) {
  CompareChecksumsResponse reply;
  if (response.Success) reply = JSONHelper::Parse<CompareChecksumsResponse>(response.ResponseText);
  // Covers a failed request and a reply without the list. Both queues are still empty at this
  // point, so nothing has to be undone.
  if (!reply.depot_set_statuses) return GiveUp();
  m_queryStartTime = engine::RealTime();
  for (auto& set : sets) {
    // A set counts as changed only if the service names it and asks for an update. Given sets A
    // and B and a single status that says A needs one, A is downloaded and B comes from the
    // device.
    auto isNews = [&](auto& status) { return status.needs_update && status.depot_set_id == set.depot_set_id; };
    auto status = std::ranges::find_if(*reply.depot_set_statuses, isNews);
    if (status == reply.depot_set_statuses->end()) {
      m_localCacheFetches.push_back(set);
    } else {
      m_networkRequestQueue.push_back({set, *status});
      // Remembered for Commit, which needs the new checksum once the data is in place.
      m_requestedDepotSets.push_back(*status);
    }
  }
  LoadNextCached();
}

// ---------- the sets that the device has

void NetworkProvider::LoadNextCached() {
  if (m_localCacheFetches.empty()) return SendRequests();
  DepotSet set = std::move(m_localCacheFetches.front());
  m_localCacheFetches.pop_front();
  ReadKept(set, [this](FreshTables tables) {
    // Asked after the set has left its queue. With two kept sets and no downloads, the first chunk
    // is partial and the second is the last. With a download waiting, both are partial, and the
    // next call finds the queue empty and sends the requests.
    const bool isPartial = HasNext();
    m_chunkSuccess = &m_cacheSuccess;
    Deliver(std::move(tables), isPartial);
    if (isPartial) VexoTimer::SetTimeout(this, kSecondsBetweenSets, [this] { LoadNextCached(); });
  });
}

// ---------- the sets that have changed

void NetworkProvider::SendRequests() {
  while (!m_networkRequestQueue.empty() && m_activeRequests < kRequestsAtOnce) SendNextRequest();
}

void NetworkProvider::SendNextRequest() {
  Download download = std::move(m_networkRequestQueue.front());
  m_networkRequestQueue.pop_front();
  ++m_activeRequests;
  ++m_queryCount;
  m_depotCount += int(download.set.depots.size());
  // Copied, because download is moved into the callback within the same call, and the order in
  // which arguments are evaluated isn't fixed.
  auto depots = download.set.depots;
  m_webInterface(std::make_shared<NetworkProviderRequest>(
      m_dataURL, depots, m_altValueDrivers, m_enableMessagePack,
      engine::Bind(
          this, [this, download = std::move(download)](auto& response, auto&) { OnDownloaded(download, response); })));
}

void NetworkProvider::OnDownloaded(const Download& download, const WebResponse& response) {
  // A failed request becomes an empty text, which is neither kept nor parsed and goes on as a
  // chunk without tables.
  std::string data = !response.Success ? "" : m_enableMessagePack ? response.Bytes : response.ResponseText.value_or("");
  if (m_usesCache && !data.empty()) KeepDownloaded(download.status.depot_set_id, data);
  struct Reply {
    FreshTables tables;
    int size = 0;
  };
  auto read = [data = std::move(data), isBinary = m_enableMessagePack,
               read = m_activeDataStore->GetReader(m_enableMessagePack)]() mutable {
    // Measured before the data is moved into the reader: bytes for MessagePack, characters for
    // text.
    Reply reply{.size = isBinary ? int(data.size()) : CharacterCount(data)};
    if (!data.empty()) reply.tables = read(std::move(data));
    return reply;
  };
  // OnRead has to run even without a reply; otherwise the count of active requests would never
  // fall and the pass never end.
  ReadBeside(this, std::move(read), [this](std::optional<Reply> reply) {
    m_downloadSize += reply ? reply->size : 0;
    OnRead(reply ? std::move(reply->tables) : FreshTables());
  });
}

void NetworkProvider::OnRead(FreshTables tables) {
  // Lowered before HasNext is asked. For the last download the count goes from 1 to 0, and the
  // chunk is seen as the last.
  --m_activeRequests;
  const bool isPartial = HasNext();
  // Built before Deliver, because the callback of the last chunk may start another pass, which
  // resets these counters.
  engine::JsonValue report = {{"total_seconds", int(engine::RealTime() - m_queryStartTime)},
                              {"total_bytes", m_downloadSize},
                              {"total_requests", m_depotCount},
                              {"actual_requests", m_queryCount}};
  m_chunkSuccess = &m_networkSuccess;
  Deliver(std::move(tables), isPartial);
  // The request that has just ended makes room for the next one.
  if (isPartial) return SendRequests();
  if (m_report) m_report(std::move(report));
}

void NetworkProvider::KeepDownloaded(const std::string& depot_set_id, std::string data) {
  const auto save = m_enableMessagePack ? FileEncryption::SaveEncryptedBytes : FileEncryption::SaveEncrypted;
  // The reply waits under a temporary name, as it isn't known yet whether its tables can be
  // merged.
  KeptDepots::Change(
      [=, hasKeptAll = m_hasKeptAll, path = KeptDepots::GetDataPath(depot_set_id) + "_temp", data = std::move(data)] {
        // The flag is false while saving. If save throws, it stays false and Commit discards the
        // replies; if an earlier save failed, that false is put back.
        const bool hadKeptAll = std::exchange(*hasKeptAll, false);
        save(path, data);
        *hasKeptAll = hadKeptAll;
      });
}

// ---------- the end of a pass

// What follows the last chunk may start another pass, so this one is over before the chunk is handed on.
void NetworkProvider::Deliver(FreshTables tables, bool isPartial) {
  m_isRunning = isPartial;
  auto onDataLoaded = isPartial ? m_onDataLoaded : std::exchange(m_onDataLoaded, {});
  ProcessTables(std::move(tables), isPartial, onDataLoaded);
}

void NetworkProvider::OnChunkMerged(bool merged, bool isPartial) {
  // Cleared at once, so that each chunk is counted a single time.
  bool* chunkSuccess = std::exchange(m_chunkSuccess, nullptr);
  if (!chunkSuccess) return;  // a refusal, which is no part of the pass that runs
  *chunkSuccess = *chunkSuccess && merged;
  if (!isPartial && m_usesCache) Commit();
}

// After a power cut halfway, the next start finds no version, and so no half of the tables.
void NetworkProvider::Commit() {
  const bool isComplete = m_cacheSuccess && m_networkSuccess;
  // Takes copies of the pass's state, which a following pass would overwrite. The flag alone is
  // shared, and is read inside the change.
  KeptDepots::Change([=, hasKeptAll = m_hasKeptAll, sets = m_requestedDepotSets, version = CurrentVersion()] {
    if (!isComplete || !*hasKeptAll) {
      // Drops the waiting replies and leaves the kept sets, their checksums and the version as
      // they were.
      for (auto& status : sets) DeleteIfThere(KeptDepots::GetDataPath(status.depot_set_id) + "_temp");
      return;
    }
    DeleteIfThere(KeptDepots::GetVersionPath());
    for (auto& status : sets) {
      std::string path = KeptDepots::GetDataPath(status.depot_set_id);
      // A set without a waiting reply keeps its old data together with its old checksum.
      if (!VexoFile::Exists(path + "_temp")) continue;
      DeleteIfThere(path);
      VexoFile::Move(path + "_temp", path);
      FileEncryption::SaveEncrypted(KeptDepots::GetChecksumPath(status.depot_set_id), status.checksum);
    }
    FileEncryption::SaveEncrypted(KeptDepots::GetShippedPath(), KeptDepots::SumOfShipped());
    FileEncryption::SaveEncrypted(KeptDepots::GetVersionPath(), version);
  });
  // A kept set that failed would fail again, so all are thrown away and the next pass has to
  // download them.
  if (!m_cacheSuccess) ClearCache();
}

void NetworkProvider::ClearCache() {
  KeptDepots::Change([] {
    // Looks at the file name alone. In a path without a slash, npos + 1 wraps round to 0 and the
    // whole path is searched.
    for (auto& path : VexoDirectory::GetFiles(FileEncryption::PrivatePersistentPath()))
      if (path.find("refds_", path.rfind('/') + 1) != path.npos) VexoFile::Delete(path);
  });
}
