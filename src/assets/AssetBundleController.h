// Knows all bundles and which asset lies in which. It fetches them one at a time, opens them when somebody needs what
// is in them, and closes those that nobody has used for a while.
#pragma once
#include <deque>
#include <functional>

#include "assets/AssetBundleData.h"
#include "assets/VexoResourceManager.h"
#include "core/GrowingPause.h"
#include "core/VexoController.h"
#include "engine/base/JsonValue.h"

class RemoteBundles;

class AssetBundleController : public VexoController {
 public:
  using BundlePtr = std::shared_ptr<AssetBundleData>;
  using OnBundle = std::function<void(bool success, const std::shared_ptr<engine::AssetBundle>& bundle)>;

  // The last two are taken and not used: bundles come from the game's files or its servers.
  AssetBundleController(std::string remoteURL, RemoteBundles* remoteBundleData, const std::string& localPath = "",
                        bool loadLocally = false);
  ~AssetBundleController() override;

  void Initialize() override;
  bool LoadContent() override;
  void Update(float deltaTime) override;
  void Cleanup() override;

  // Takes the tables over, and queues what is wanted at once and newer versions of what the player had.
  void RefreshAssetBundles(bool isDefaultData = false);
  void DownloadAssetBundle(const std::string& bundleName);

  bool IsBundleDownloaded(const std::string& bundleName) const;
  bool IsBundleDownloaded(const AssetBundleData& bundle) const { return IsBundleDownloaded(bundle.bundleName); }
  bool IsBundleQueued(const std::string& bundleName) const;
  bool IsBundleCached(const std::string& bundleName) const;
  bool IsDownloadInProgress() const { return !queuedAssetBundleDownloads.empty() || currentDownload; }
  BundlePtr GetBundle(const std::string& bundleName);  // also of a name that was never heard of
  BundlePtr GetBundleFromPath(const std::string& assetPath) const;
  std::vector<std::string> GetAssetPathsMatching(std::string_view partialPath) const;

  int GetTotalPackageDownloads() const { return int(queuedAssetBundleDownloads.size()) + (currentDownload ? 1 : 0); }
  float GetTotalDownloadProgress(int startCount) const;  // 0 to 1, of what was to be fetched when there were so many
  int GetTotalDownloads(bool isRemote) const;

  // Answers once: at once when it is open or was never fetched, otherwise frames later.
  void LoadBundle(const BundlePtr& bundleData, OnBundle onComplete);

  static bool IsValidAssetDefinition(const engine::JsonValue& entry);

  std::unique_ptr<VexoResourceManager> resourceManager;
  std::function<void(engine::JsonValue bundle)> ReportDownload;
  bool bReadyToLoadPackages = false;     // until then nothing happens
  bool bReadyToNetworkDownload = false;  // until then only the game's own files are opened

 private:
  struct AssetBundleLoader {
    std::unique_ptr<engine::BundleRequest> loader;
    std::vector<OnBundle> assetRequests;
  };
  void AddAssetBundle(BundlePtr bundle);
  void ProcessLoadingQueue();
  void ProcessDownloadQueue();
  void StartNextDownload();
  void FinishDownload();
  void TryFailedAgain(float seconds);
  void MapAssets(const AssetBundleData& bundle, const std::vector<std::string>& names);
  void CloseUnusedBundles();

  const std::string m_remoteURL;
  RemoteBundles* const m_remoteBundleData;
  engine::OrderedMap<std::string, BundlePtr> assetBundles;
  engine::OrderedMap<std::string, std::string> assetToBundleMap;  // paths in lower case
  std::deque<BundlePtr> queuedAssetBundleDownloads;
  BundlePtr currentDownload;
  std::unique_ptr<engine::BundleRequest> assetBundleDownloader;
  GrowingPause m_pause{60, 300};  // since the first that failed
  engine::OrderedMap<std::string, AssetBundleLoader> assetBundleLoadingQueue;
};
