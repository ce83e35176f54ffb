// Reads what the device has kept of the service's tables. They are kept in sets, one encrypted file each, beside a
// checksum that the service understands, the version of the game that wrote them all, and the sum of the tables that
// shipped with it: an update brings newer ones, also when nobody has thought of giving it another version.
#pragma once
#include <future>
#include <string>
#include <vector>

#include "refdata/BaseProvider.h"

// Tables that are fetched and kept together.
struct DepotSet {
  std::string depot_set_id;  // the names of its tables in a row
  std::string checksum;      // of the kept copy; empty without one
  std::vector<std::string> depots;
  JSON_LISTED
};

// The kept files. They take their time, so they are read beside the game; the changes made until now come first.
class KeptDepots {
 public:
  KeptDepots(std::string currentVersion, bool enableMessagePack);

  // Large tables go alone, medium ones in fives, all others in thirties.
  std::vector<DepotSet> GetDepotSets(const std::vector<std::string>& depots) const;
  // What has been kept; empty when there is none, or when a game with another version or other tables wrote it.
  std::string LoadCachedChecksum(const std::string& depot_set_id) const;
  std::string LoadCachedQuery(const std::string& depot_set_id) const;
  bool IsVersionValid() const;

  // Whatever writes or deletes kept tables does it while the game goes on.
  static void Change(std::function<void()> work);
  static std::string GetDataPath(const std::string& depot_set_id);
  static std::string GetChecksumPath(const std::string& depot_set_id) {
    return GetDataPath(depot_set_id) + "_checksum";
  }
  static std::string GetVersionPath();
  static std::string GetShippedPath();
  static const std::string& SumOfShipped();  // of the tables that ship with the running game

 private:
  std::string Read(const std::string& path, std::optional<std::string> (*load)(const std::string& path)) const;

  std::string m_currentVersion;
  bool m_enableMessagePack;
  std::shared_future<bool> m_changes;
};

class CacheProvider : public BaseProvider {
 public:
  CacheProvider(bool enableChecksum, bool enableMessagePack);
  using BaseProvider::LoadData;
  bool LoadDataAsync(const OnDataLoaded& onDataLoaded) override;
  bool LoadData(const OnDataLoaded& onDataLoaded) override { return Refuse(onDataLoaded); }
  DataSource GetDataSourceValue() const override { return DataSource::Disk; }

 protected:
  std::string CurrentVersion() const;
  KeptDepots GetKept() const { return {CurrentVersion(), m_enableMessagePack}; }
  void ReadKept(const DepotSet& set, std::function<void(FreshTables)> take);

  static constexpr float kSecondsBetweenSets = 0.1f;  // so that no frame has to merge it all
  const bool m_enableChecksum;
  const bool m_enableMessagePack;

 private:
  void LoadNextCache(const OnDataLoaded& onDataLoaded);
  bool m_isLoading = false;
  std::vector<DepotSet> m_cacheRequests;
};
