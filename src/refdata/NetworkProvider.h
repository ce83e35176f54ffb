// Asks the reference-data service which sets of tables have changed since the device kept them, takes the others from
// the device, and fetches the changed ones, a few at once.
//
// What was fetched is kept only when the whole pass went well: every set arrived and could be merged. The file that
// names the version is removed first and written last, so a pass that is cut off leaves the old sets or none.
#pragma once
#include <deque>
#include <string>
#include <vector>

#include "core/WebSend.h"
#include "engine/base/JsonValue.h"
#include "refdata/CacheProvider.h"

struct WebResponse;

// The service's word on one set.
struct DepotSetStatus {
  std::string depot_set_id;
  std::string checksum;  // of the tables that the service has now
  bool needs_update = false;
  JSON_LISTED
};

class NetworkProvider : public CacheProvider {
 public:
  using Report = std::function<void(engine::JsonValue download)>;
  NetworkProvider(const std::string& baseURL, WebSend webInterface, bool enableChecksum, bool enableMessagePack,
                  Report report);
  using BaseProvider::LoadData;
  bool LoadDataAsync(const OnDataLoaded& onDataLoaded) override;
  DataSource GetDataSourceValue() const override { return DataSource::Network; }
  void OnChunkMerged(bool merged, bool isPartial) override;

  bool HasNext() const;  // whether sets are still to come in this pass
  static void ClearCache();

 private:
  static constexpr int kRequestsAtOnce = 4;  // so that a slow service is waited for once
  struct Download {
    DepotSet set;
    DepotSetStatus status;
  };
  void Begin(std::vector<DepotSet> sets);
  void GiveUp();
  void CompareChecksums(std::vector<DepotSet> sets);
  void OnChecksums(const std::vector<DepotSet>& sets, const WebResponse& response);
  void LoadNextCached();
  void SendRequests();
  void SendNextRequest();
  void OnDownloaded(const Download& download, const WebResponse& response);
  void OnRead(FreshTables tables);
  void KeepDownloaded(const std::string& depot_set_id, std::string data);
  void Deliver(FreshTables tables, bool isPartial);
  void Commit();

  const std::string m_dataURL, m_checksumURL;
  const WebSend m_webInterface;
  const Report m_report;

  // ---------- the pass that is running
  bool m_isRunning = false;
  bool m_usesCache = false;
  bool m_cacheSuccess = true;
  bool m_networkSuccess = true;
  std::shared_ptr<bool> m_hasKeptAll;  // only for those who write
  bool* m_chunkSuccess = nullptr;      // the one of these two that the chunk on its way counts for
  OnDataLoaded m_onDataLoaded;
  engine::OrderedMap<std::string, std::string> m_altValueDrivers;
  std::deque<DepotSet> m_localCacheFetches;
  std::deque<Download> m_networkRequestQueue;
  std::vector<DepotSetStatus> m_requestedDepotSets;  // whose replies wait beside the kept ones
  int m_activeRequests = 0;                          // until their tables are merged
  double m_queryStartTime = 0;
  int m_depotCount = 0, m_queryCount = 0, m_downloadSize = 0;
};
