// One bundle of the game: what the tables say of it, how far it has come, and the open bundle.
#pragma once
#include <memory>
#include <string>

#include "engine/bundles/BundleRequest.h"

class AssetBundleData {
 public:
  enum class Status : int { NotInitialized, DownloadingFromServer, Downloaded, Error };
  static constexpr std::string_view bundlePlatform = "android";  // a part of every address
  static constexpr double ASSET_CACHE_EXPIRATION_TIME = 30;      // seconds of game time

  AssetBundleData(std::string name, int version = 0, bool global = false, bool recommended = false,
                  bool shippedWithBuild = false);

  const std::shared_ptr<engine::AssetBundle>& GetAssetBundle();  // none while it is closed
  void SetAssetBundle(std::shared_ptr<engine::AssetBundle> bundle);
  bool IsOpen() const { return m_assetBundle != nullptr; }
  void UnloadBundle(bool unloadAll);  // all: also what was loaded from it
  void Touch();                       // it is in use

  bool IsCached() const { return engine::IsBundleCached(bundleName, version); }
  bool IsCacheExpired() const;
  std::string GetLocalDownloadURL() const;
  std::string GetRemoteDownloadURL(const std::string& remoteURL) const;
  std::string GetDownloadURL(const std::string& remoteURL) const {
    return isShippedWithBuild ? GetLocalDownloadURL() : GetRemoteDownloadURL(remoteURL);
  }

  const std::string bundleName;
  int version;               // of what is here, once it has come
  const bool isGlobal;       // stays open
  const bool isRecommended;  // is fetched at the start
  bool isShippedWithBuild;
  Status status = Status::NotInitialized;
  float downloadProgress = 0;

 private:
  std::shared_ptr<engine::AssetBundle> m_assetBundle;
  double m_lastAccessTime = 0;
};
