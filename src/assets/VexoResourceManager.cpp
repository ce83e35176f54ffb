/*
 * Finds an asset by its path and hands it to a callback. The typed loaders wrap their callback and
 * go through Load, which looks for a bundle under the full path, then under the converted legacy
 * path, and at last turns to the assets shipped with the game. For a bundle, the first request has
 * the controller open it, and requests that come meanwhile wait in queuedBundleLoads until
 * ServeQueued answers them. Callbacks may run before the call returns and may ask for more, so the
 * lists are brought up to date before they are called.
 */
#include "assets/VexoResourceManager.h"

#include "assets/AssetBundleController.h"
#include "core/CasualGame.h"
#include "engine/base/Letters.h"
#include "engine/base/Log.h"

using engine::Asset;
using engine::AssetKind;
using engine::ToLower;

namespace {

constexpr std::string_view kBundleFolder = "Assets/Bundles/Auto/";

std::string Replace(std::string text, std::string_view what, std::string_view by) {
  // The search goes on behind the inserted text. That matters where the new text contains the old,
  // as with "Sprites" and "Assets/Bundles/Auto/Sprites", which would otherwise be replaced
  // forever.
  for (std::size_t at = 0; (at = text.find(what, at)) != text.npos; at += by.size()) text.replace(at, what.size(), by);
  return text;
}

// Without a dot rfind gives npos, and the whole path stays.
std::string WithoutExtension(const std::string& path) { return path.substr(0, path.rfind('.')); }

const char* ExtensionOf(AssetKind kind) {
  return kind == AssetKind::audioClip ? "mp3" : kind == AssetKind::sprite ? "png" : "";
}

}  // namespace

VexoResourceManager* CasualGame::Resources() const {
  return m_assetController ? m_assetController->resourceManager.get() : nullptr;
}

bool VexoResourceManager::debugVexoResource = false;

// ---------- by kind

template <class T>
void VexoResourceManager::LoadTyped(const std::string& resourceName, OnLoaded<T> onLoadComplete,
                                    AssetKind resourceType) {
  // The success flag is passed on as it came; an empty T stands in when the asset holds no T, as
  // after a failure.
  auto unpack = [onLoadComplete = std::move(onLoadComplete)](bool success, const Asset& asset) {
    auto* typed = std::get_if<T>(&asset);
    if (onLoadComplete) onLoadComplete(success, typed ? *typed : T());
  };
  Load(resourceName, std::move(unpack), resourceType);
}

void VexoResourceManager::LoadSprite(const std::string& resourceName, OnLoaded<engine::Sprite> onLoadComplete, bool) {
  LoadTyped(resourceName, std::move(onLoadComplete), AssetKind::sprite);
}
void VexoResourceManager::LoadTexture2D(const std::string& resourceName,
                                        OnLoaded<std::shared_ptr<engine::Texture>> onLoadComplete, bool) {
  LoadTyped(resourceName, std::move(onLoadComplete), AssetKind::texture);
}
void VexoResourceManager::LoadAudioClip(const std::string& resourceName, OnLoaded<engine::AudioClip> onLoadComplete,
                                        bool) {
  LoadTyped(resourceName, std::move(onLoadComplete), AssetKind::audioClip);
}
void VexoResourceManager::LoadGameObject(const std::string& resourceName, OnLoaded<engine::Template> onLoadComplete,
                                         bool) {
  LoadTyped(resourceName, std::move(onLoadComplete), AssetKind::gameObject);
}

// ---------- finding it

void VexoResourceManager::Load(const std::string& resourceName, OnLoaded<Asset> onLoadComplete,
                               AssetKind resourceType) {
  // From here on the callback can be called without a check.
  if (!onLoadComplete) onLoadComplete = [](bool, const Asset&) {};
  if (resourceName.empty()) return onLoadComplete(false, {});
  std::string legacyPath = ConvertLegacyPath(resourceName, ExtensionOf(resourceType));
  std::string assetPath = resourceName;
  if (!ToLower(resourceName).starts_with("assets")) assetPath.insert(0, kBundleFolder);
  // For the sprite "Sprites/Star" these are "Assets/Bundles/Auto/Sprites/Star" and the same with
  // ".png". The first path that a bundle is known for wins, and it is also the path the asset is
  // loaded by.
  for (auto& path : {assetPath, legacyPath})
    if (auto bundle = m_assetController->GetBundleFromPath(path)) {
      return LoadFromBundle(bundle, {path, std::move(onLoadComplete), resourceType});
    }
  if (debugVexoResource) engine::LogWarning("Bundle Data is null for: {}", legacyPath);
  // "Assets/Bundles/Auto/Icon.png" goes on as "auto/icon.png", and LoadFromResources takes the
  // extension off.
  LoadFromResources(Replace(ToLower(resourceName), "assets/bundles/", ""), onLoadComplete, resourceType);
}

std::string VexoResourceManager::ConvertLegacyPath(const std::string& inputPath, const std::string& extension) {
  if (inputPath.empty()) return inputPath;
  std::string converted;
  // "Sprites/Themes/Rome/stageBubble" leaves "Rome" and becomes
  // "Assets/Bundles/Auto/Sprites/Lobby/StageBubbles/RomeBubble" plus the extension. This case
  // comes first because such a path can contain "Sprites" as well.
  if (inputPath.find("/stageBubble") != inputPath.npos) {
    constexpr std::string_view kThemes = "/Themes/";
    auto themes = inputPath.find(kThemes);
    std::string stage = themes == inputPath.npos ? "" : inputPath.substr(themes + kThemes.size());
    converted = "Assets/Bundles/Auto/Sprites/Lobby/StageBubbles/" + Replace(stage, "/stageBubble", "") + "Bubble";
  } else if (inputPath.find("Assets/Bundles/Auto") != inputPath.npos ||
             inputPath.find("Assets/Resources") != inputPath.npos) {
    // A path in today's form keeps its own extension. It has to be caught before the next two
    // cases, or the "Sprites" in it would get the folder a second time.
    return inputPath;
  } else if (inputPath.find("Sprites") != inputPath.npos) {
    converted = Replace(inputPath, "Sprites", "Assets/Bundles/Auto/Sprites");
  } else if (inputPath.find("Audio") != inputPath.npos) {
    converted = Replace(inputPath, "Audio", "Assets/Bundles/Auto/Audio");
  }
  return converted + "." + extension;
}

void VexoResourceManager::LoadFromResources(const std::string& name, const OnLoaded<Asset>& callback,
                                            AssetKind resourceType) {
  std::string path = ToLower(WithoutExtension(name));
  constexpr std::string_view kFolder = "resources/";
  // What stands up to and including the folder goes: "assets/resources/icons/star" becomes
  // "icons/star".
  if (auto folder = path.find(kFolder); folder != path.npos) path.erase(0, folder + kFolder.size());
  if (path.empty()) return callback(false, {});
  if (debugVexoResource) engine::LogWarning("{} trying to load from resources. . .", path);
  Asset asset = engine::LoadShippedAsset(path, resourceType);
  callback(engine::IsPresent(asset), asset);
}

// Takes the path as it is: unlike Load, it tries neither the bundle folder nor the legacy form.
// For shipped assets it finds out by loading, so it costs as much as a load.
bool VexoResourceManager::Exists(const std::string& resourceName, AssetKind resourceType) const {
  if (m_assetController->GetBundleFromPath(resourceName)) return true;
  std::string path = WithoutExtension(resourceName);
  constexpr std::string_view kFolder = "Resources/";
  if (auto folder = path.find(kFolder); folder != path.npos) path.erase(0, folder + kFolder.size());
  return engine::IsPresent(engine::LoadShippedAsset(path, resourceType));
}

std::vector<std::string> VexoResourceManager::GetAssetPathsMatching(std::string_view partialPath) const {
  return m_assetController->GetAssetPathsMatching(partialPath);
}

// ---------- from bundles

void VexoResourceManager::Answer(const QueuedResource& request, const Asset& asset) {
  // Success means that the asset is there; a bundle that opened but lacks it answers false.
  engine::Guard(request.assetPath, [&] { request.callback(engine::IsPresent(asset), asset); });
}

void VexoResourceManager::LoadFromBundle(const std::shared_ptr<AssetBundleData>& bundle, QueuedResource request) {
  const std::string name = bundle->bundleName;
  // A failed insert means that the bundle is being opened already, so this request waits for
  // ServeQueued.
  if (!activeLoadList.insert(name).second) return queuedBundleLoads[name].push_back(std::move(request));
  if (debugVexoResource) engine::LogWarning("{} loading from cache. . .", WithoutExtension(request.assetPath));
  m_assetController->LoadBundle(bundle, [this, name, request = std::move(request)](bool success, auto& open) {
    // Must come before any callback: one that asks for this bundle again would otherwise join a
    // queue that has already been taken out, with nobody left to serve it.
    activeLoadList.erase(name);
    Asset asset;
    // Loaded before the queued callbacks run, while the bundle is known to be open.
    if (success) asset = open->LoadAsset(request.assetPath, request.resourceType);
    ServeQueued(name);  // those who came later are answered first
    Answer(request, asset);
  });
}

void VexoResourceManager::ServeQueued(const std::string& bundleName) {
  // Taking the list out keeps a nested call for the same bundle, set off by a callback, from
  // answering these requests again.
  auto waiting = std::exchange(queuedBundleLoads[bundleName], {});
  auto bundle = m_assetController->GetBundle(bundleName);
  for (auto& request : waiting) {
    // Asked anew each time, as a callback may have closed the bundle; the copy holds it during the
    // load. After a failed opening, the requests are answered with an empty asset.
    std::shared_ptr<engine::AssetBundle> open = bundle->GetAssetBundle();
    if (!open) engine::LogWarning("Error, bundle was not loaded correctly [{}]", bundleName);
    Answer(request, open ? open->LoadAsset(request.assetPath, request.resourceType) : Asset());
  }
}
