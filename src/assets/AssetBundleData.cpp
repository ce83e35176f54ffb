/*
 * Keeps one open bundle together with the game time of its last use, and builds the addresses it
 * is fetched from.
 */
#include "assets/AssetBundleData.h"

#include <fmt/format.h>

#include "engine/base/Log.h"
#include "engine/scene/World.h"

AssetBundleData::AssetBundleData(std::string name, int version, bool global, bool recommended, bool shippedWithBuild)
    : bundleName(std::move(name)),
      version(version),
      isGlobal(global),
      isRecommended(recommended),
      isShippedWithBuild(shippedWithBuild) {}

// Asking counts as use and puts off the expiry; IsOpen looks without doing so.
const std::shared_ptr<engine::AssetBundle>& AssetBundleData::GetAssetBundle() {
  Touch();
  return m_assetBundle;
}

void AssetBundleData::SetAssetBundle(std::shared_ptr<engine::AssetBundle> bundle) {
  if (!bundle) engine::LogError("Error setting bundle to null for: {}", bundleName);
  m_assetBundle = std::move(bundle);
  Touch();
}

// The assets are freed first, while the pointer to the bundle is still there.
void AssetBundleData::UnloadBundle(bool unloadAll) {
  if (m_assetBundle && unloadAll) m_assetBundle->FreeAssets();
  m_assetBundle = nullptr;
}

void AssetBundleData::Touch() { m_lastAccessTime = engine::World::Get().GetTime(); }

bool AssetBundleData::IsCacheExpired() const {
  return engine::World::Get().GetTime() - m_lastAccessTime > ASSET_CACHE_EXPIRATION_TIME;
}

std::string AssetBundleData::GetLocalDownloadURL() const {
  return fmt::format("{}{}/{}", engine::BundleRequest::kShipped, bundlePlatform, bundleName);
}

// No slash is put after remoteURL, so it must bring its own: version 7 of "lobby" adds
// "7/android/lobby".
std::string AssetBundleData::GetRemoteDownloadURL(const std::string& remoteURL) const {
  return fmt::format("{}{}/{}/{}", remoteURL, version, bundlePlatform, bundleName);
}
