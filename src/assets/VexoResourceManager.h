// Art, sounds and templates by their path: from the bundle that holds it, else from what ships with the game.
//
//   CasualGame::Get()->Resources()->LoadSprite(path, engine::Bind(this, [this](bool success, engine::Sprite sprite) {
//     if (success) m_image->SetSprite(sprite);
//   }));
//
// The answer comes exactly once: before the call returns, or frames later while a bundle is being opened.
#pragma once
#include <functional>
#include <map>
#include <set>

#include "engine/bundles/AssetBundle.h"

class AssetBundleController;
class AssetBundleData;

class VexoResourceManager {
 public:
  using AssetKind = engine::AssetKind;
  template <class T>
  using OnLoaded = std::function<void(bool success, T asset)>;

  explicit VexoResourceManager(AssetBundleController* assetController) : m_assetController(assetController) {}

  // The last argument changes nothing.
  void LoadSprite(const std::string& resourceName, OnLoaded<engine::Sprite> onLoadComplete,
                  bool outOfDateAcceptable = false);
  void LoadTexture2D(const std::string& resourceName, OnLoaded<std::shared_ptr<engine::Texture>> onLoadComplete,
                     bool outOfDateAcceptable = false);
  void LoadAudioClip(const std::string& resourceName, OnLoaded<engine::AudioClip> onLoadComplete,
                     bool outOfDateAcceptable = false);
  void LoadGameObject(const std::string& resourceName, OnLoaded<engine::Template> onLoadComplete,
                      bool outOfDateAcceptable = false);
  void Load(const std::string& resourceName, OnLoaded<engine::Asset> onLoadComplete, AssetKind resourceType);

  bool IsOpeningBundles() const { return !activeLoadList.empty(); }  // so that some answers are still to come
  bool Exists(const std::string& resourceName, AssetKind resourceType = AssetKind::any) const;
  std::vector<std::string> GetAssetPathsMatching(std::string_view partialPath) const;
  // Older tables name art by the folders it once lay in.
  static std::string ConvertLegacyPath(const std::string& inputPath, const std::string& extension);

  static bool debugVexoResource;  // logs where everything comes from
  AssetBundleController* const m_assetController;

 private:
  struct QueuedResource {
    std::string assetPath;
    OnLoaded<engine::Asset> callback;
    AssetKind resourceType;
  };
  template <class T>
  void LoadTyped(const std::string& resourceName, OnLoaded<T> onLoadComplete, AssetKind resourceType);
  void LoadFromResources(const std::string& name, const OnLoaded<engine::Asset>& callback, AssetKind resourceType);
  void LoadFromBundle(const std::shared_ptr<AssetBundleData>& bundle, QueuedResource request);
  void ServeQueued(const std::string& bundleName);
  static void Answer(const QueuedResource& request, const engine::Asset& asset);

  std::set<std::string> activeLoadList;  // the bundles that are being opened
  std::map<std::string, std::vector<QueuedResource>> queuedBundleLoads;
};
