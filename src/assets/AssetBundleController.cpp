/*
 * Keeps the register of asset bundles, downloads them one at a time and opens them on request.
 * RefreshAssetBundles compares the register with the remote table and queues what is wanted;
 * Update then moves both queues on by one step a frame. A finished download maps its assets to the
 * bundle's name, by which GetBundleFromPath finds it. LoadBundle answers at once for an open
 * bundle and otherwise through the loading queue, in a later Update. The register, the download
 * queue and the current download share the same bundle objects, so a change of status shows in all
 * of them.
 */
#include "assets/AssetBundleController.h"

#include "assets/RemoteBundles.h"
#include "engine/base/Letters.h"
#include "engine/base/Log.h"

using Status = AssetBundleData::Status;

AssetBundleController::AssetBundleController(std::string remoteURL, RemoteBundles* remoteBundleData,
                                             const std::string& /*localPath*/, bool /*loadLocally*/)
    : m_remoteURL(std::move(remoteURL)), m_remoteBundleData(remoteBundleData) {}
AssetBundleController::~AssetBundleController() = default;

void AssetBundleController::Initialize() {
  VexoController::Initialize();
  // A second Initialize keeps the manager that is there.
  if (!resourceManager) resourceManager = std::make_unique<VexoResourceManager>(this);
}

bool AssetBundleController::LoadContent() {
  RefreshAssetBundles();
  return true;
}

void AssetBundleController::Cleanup() {
  // Global bundles are unloaded here too, while CloseUnusedBundles leaves them open.
  for (auto& [name, bundle] : assetBundles) bundle->UnloadBundle(true);
  VexoController::Cleanup();
}

void AssetBundleController::Update(float deltaTime) {
  VexoController::Update(deltaTime);
  // Until this is set, downloads stay queued and requests to LoadBundle for closed bundles stay
  // unanswered.
  if (!bReadyToLoadPackages) return;
  ProcessLoadingQueue();
  // Stands before the download queue, so that a bundle queued again can start in the same frame.
  TryFailedAgain(deltaTime);
  ProcessDownloadQueue();
  CloseUnusedBundles();
}

// ---------- which bundles there are

void AssetBundleController::RefreshAssetBundles(bool /*isDefaultData*/) {
  for (auto& [name, entry] : m_remoteBundleData->GetAssetBundles()) {
    auto fresh = std::make_shared<AssetBundleData>(name, entry->bundleVersion, entry->isGlobal, entry->isRecommended,
                                                   entry->isShippedWithBuild);
    // Read before isShippedWithBuild may be cleared below, so a newer version of a shipped bundle
    // is still fetched.
    bool wanted = fresh->isGlobal || fresh->isRecommended || fresh->isShippedWithBuild;
    auto* known = assetBundles.Find(name);
    // With version 3 known, a 5 in the table replaces the object, while a 3 or a 2 leaves it and
    // its status as they are.
    if (!known) {
      AddAssetBundle(fresh);
    } else if ((*known)->version < fresh->version) {
      // Has to be asked of the old object, before it is replaced.
      wanted |= (*known)->IsCached();  // what the player had is kept up to date
      // The queue holds objects and not names; the old one would otherwise be fetched besides the
      // new one.
      std::erase(queuedAssetBundleDownloads, *known);
      // Thus it also waits for the network in StartNextDownload.
      fresh->isShippedWithBuild = false;  // what is newer than the build is not in it
      *known = fresh;
    }
    if (wanted) DownloadAssetBundle(name);
  }
}

void AssetBundleController::AddAssetBundle(BundlePtr bundle) {
  auto& place = assetBundles[bundle->bundleName];
  // The first bundle of a name stays, and the second is dropped with a warning.
  if (place) {
    return engine::LogWarning("AssetBundleController: Warning duplicate assetbundle not added to registry");
  }
  place = std::move(bundle);
}

// Never returns null: an unknown name gets a new entry in the register. The lookups below use Find
// and leave the register as it is.
AssetBundleController::BundlePtr AssetBundleController::GetBundle(const std::string& bundleName) {
  auto& bundle = assetBundles[bundleName];
  if (!bundle) bundle = std::make_shared<AssetBundleData>(bundleName);
  return bundle;
}

AssetBundleController::BundlePtr AssetBundleController::GetBundleFromPath(const std::string& assetPath) const {
  // Only the path asked for is put in lower case. MapAssets stores names just as the bundle gives
  // them, so they are found only if they are in lower case already.
  auto* name = assetToBundleMap.Find(engine::ToLower(assetPath));
  auto* bundle = name ? assetBundles.Find(*name) : nullptr;
  return bundle ? *bundle : nullptr;
}

// Capitals count here, unlike in GetBundleFromPath, and an empty part matches every path.
std::vector<std::string> AssetBundleController::GetAssetPathsMatching(std::string_view partialPath) const {
  std::vector<std::string> paths;
  for (auto& [path, name] : assetToBundleMap)
    if (path.find(partialPath) != path.npos) paths.push_back(path);
  return paths;
}

bool AssetBundleController::IsBundleDownloaded(const std::string& bundleName) const {
  auto* bundle = assetBundles.Find(bundleName);
  return bundle && (*bundle)->status == Status::Downloaded;
}

bool AssetBundleController::IsBundleCached(const std::string& bundleName) const {
  auto* bundle = assetBundles.Find(bundleName);
  return bundle && (*bundle)->IsCached();
}

bool AssetBundleController::IsValidAssetDefinition(const engine::JsonValue& entry) {
  for (const char* key : {"name", "bundle_version", "global", "recommended"}) {
    // A key must be there and not null, though false or 0 will do. The object test comes first
    // because the lookups after it need one. Only the first missing key is logged.
    if (entry.is_object() && entry.contains(key) && !entry[key].is_null()) continue;
    engine::LogWarning("JSON Asset bundle missing {}", key);
    return false;
  }
  return true;
}

// ---------- fetching them

void AssetBundleController::DownloadAssetBundle(const std::string& bundleName) {
  auto bundle = GetBundle(bundleName);
  if (bundle->status == Status::Downloaded) return;
  if (bundle->status == Status::Error) bundle->status = Status::NotInitialized;  // it has another chance
  // Only the queue is searched, not the current download. A bundle asked for while it is being
  // fetched is therefore queued once more, which gives it a second try if the first fails.
  if (std::ranges::find(queuedAssetBundleDownloads, bundle) != queuedAssetBundleDownloads.end()) {
    return engine::LogInfo("Skipping bundle {{{}}}, it's already in the queue", bundleName);
  }
  engine::LogInfo("Queuing {} for download.", bundleName);
  queuedAssetBundleDownloads.push_back(std::move(bundle));
}

bool AssetBundleController::IsBundleQueued(const std::string& bundleName) const {
  return (currentDownload && currentDownload->bundleName == bundleName) ||
         std::ranges::any_of(queuedAssetBundleDownloads, [&](auto& own) { return own->bundleName == bundleName; });
}

float AssetBundleController::GetTotalDownloadProgress(int startCount) const {
  if (!IsDownloadInProgress()) return 1;
  // startCount is the number of downloads the caller began with, and the divisor below. Of 4, with
  // 2 queued and one half done, 2.5 are left, which gives 0.375. If more have been queued since,
  // the result is held at 0.
  if (startCount <= 0) return 0;
  float left = float(queuedAssetBundleDownloads.size());
  if (currentDownload) left += 1 - currentDownload->downloadProgress;
  return std::max(0.f, 1 - left / float(startCount));
}

int AssetBundleController::GetTotalDownloads(bool isRemote) const {
  // The two flags must differ: for remote downloads those not shipped with the build count,
  // otherwise the shipped ones.
  auto counts = [&](const BundlePtr& bundle) { return bundle->isShippedWithBuild != isRemote; };
  return int(std::ranges::count_if(queuedAssetBundleDownloads, counts)) +
         (currentDownload && counts(currentDownload) ? 1 : 0);
}

void AssetBundleController::ProcessDownloadQueue() {
  if (!currentDownload) return StartNextDownload();
  // A frame either finishes a download or starts one, so the next begins a frame later.
  if (assetBundleDownloader->IsDone()) return FinishDownload();
  currentDownload->downloadProgress = assetBundleDownloader->GetProgress();
}

void AssetBundleController::StartNextDownload() {
  auto& queue = queuedAssetBundleDownloads;
  // A bundle that was queued again during its own download has arrived by now.
  while (!queue.empty() && queue.front()->status == Status::Downloaded) queue.pop_front();
  if (queue.empty()) return;
  auto next = std::move(queue.front());
  queue.pop_front();
  // What needs the network goes to the back, so that it doesn't hold up a shipped bundle behind
  // it. From a remote A and a shipped B, one frame makes B and A, and the next starts B.
  if (!bReadyToNetworkDownload && !next->isShippedWithBuild) return queue.push_back(std::move(next));
  assetBundleDownloader =
      std::make_unique<engine::BundleRequest>(next->GetDownloadURL(m_remoteURL), next->bundleName, next->version);
  next->status = Status::DownloadingFromServer;
  next->downloadProgress = 0;
  currentDownload = std::move(next);
}

void AssetBundleController::FinishDownload() {
  // Both members are emptied first, so whichever way this ends, the next frame can start another
  // download.
  auto request = std::move(assetBundleDownloader);
  auto bundle = std::exchange(currentDownload, nullptr);
  if (request->GetError()) {
    engine::LogError("Error downloading bundle [{} @ {}]: {}", bundle->bundleName, request->GetAddress(),
                     *request->GetError());
    bundle->status = Status::Error;
    // A failure during the pause doesn't begin it anew, so repeated failures can't put off the
    // next try for ever.
    if (m_pause.IsOver()) m_pause.Begin();
    return;
  }
  bundle->status = Status::Downloaded;
  bundle->version = request->GetVersion();
  bundle->downloadProgress = 1;
  MapAssets(*bundle, request->GetBundle()->GetAllAssetNames());
  // Global bundles are open from now on; others wait for LoadBundle.
  if (bundle->isGlobal) bundle->SetAssetBundle(request->GetBundle());
  // Nothing is reported when no bytes were downloaded.
  if (request->GetBytesDownloaded() > 0 && ReportDownload)
    ReportDownload({{"asset_url", request->GetAddress()}, {"bytes_downloaded", request->GetBytesDownloaded()}});
}

// Nobody may ask for it again: an event whose art is missing can't be seen.
void AssetBundleController::TryFailedAgain(float seconds) {
  if (m_pause.IsOver()) return;
  m_pause.Pass(seconds);
  // Gets past this line only in the frame in which the pause ends, and then all failed bundles are
  // queued together.
  if (!m_pause.IsOver()) return;
  // DownloadAssetBundle finds each of these names in the register, so it adds no entry while the
  // loop runs over it.
  for (auto& [name, bundle] : assetBundles)
    if (bundle->status == Status::Error) DownloadAssetBundle(name);
}

void AssetBundleController::MapAssets(const AssetBundleData& bundle, const std::vector<std::string>& names) {
  for (auto& asset : names) {
    auto& place = assetToBundleMap[asset];
    // The same bundle may map its assets again, as after an update. If two bundles hold one asset,
    // the clash is logged and the later one gets it.
    if (!place.empty() && place != bundle.bundleName) {
      engine::LogError("Error duplicate ({}) found in asset packs: Existing: {} NewSource: {}", asset, place,
                       bundle.bundleName);
    }
    place = bundle.bundleName;
  }
}

// ---------- opening and closing them

void AssetBundleController::LoadBundle(const BundlePtr& bundleData, OnBundle onComplete) {
  // Lets the code below call it without a test.
  if (!onComplete) onComplete = [](bool, auto&) {};
  auto& name = bundleData->bundleName;
  if (bundleData->status != Status::Downloaded) {
    engine::LogError("Asset bundle has not been downloaded yet! BundleName: {}", name);
    return onComplete(false, nullptr);
  }
  // Here the callback runs before LoadBundle returns. It gets a pointer of its own, which keeps
  // the bundle alive even if the register lets go of it meanwhile.
  if (auto& open = bundleData->GetAssetBundle()) return onComplete(true, std::shared_ptr(open));
  engine::LogWarning("The requested asset bundle is not loaded in memory: Loading it now ({})", name);
  // Requests for one name share a loader: three of them before it is done make one BundleRequest
  // and three callbacks.
  auto& pending = assetBundleLoadingQueue[name];
  if (!pending.loader) {
    pending.loader =
        std::make_unique<engine::BundleRequest>(bundleData->GetDownloadURL(m_remoteURL), name, bundleData->version);
  }
  pending.assetRequests.push_back(std::move(onComplete));
}

void AssetBundleController::ProcessLoadingQueue() {
  std::vector<std::pair<std::string, AssetBundleLoader>> finished;
  for (auto& [name, pending] : assetBundleLoadingQueue)
    if (pending.loader->IsDone()) finished.emplace_back(name, std::move(pending));
  // Finished entries leave the queue before any callback runs, since a callback may call
  // LoadBundle and so change the queue. An entry left behind would also have lost its loader to
  // the move above.
  for (auto& [name, pending] : finished) assetBundleLoadingQueue.erase(name);
  for (auto& [name, pending] : finished) {
    auto bundle = GetBundle(name);
    // It may have been opened since the request, as when a global bundle's download finished; then
    // the loader's result isn't needed.
    if (!bundle->IsOpen()) {
      if (pending.loader->GetError()) {
        engine::LogWarning("Error loading asset bundle: {}", pending.loader->GetAddress());
      } else {
        bundle->SetAssetBundle(pending.loader->GetBundle());
      }
    }
    // After an error this is null, and each request is told false. Otherwise this pointer holds
    // the bundle until the last callback has run.
    std::shared_ptr<engine::AssetBundle> open = bundle->GetAssetBundle();
    for (auto& request : pending.assetRequests) engine::Guard(name, [&] { request(open != nullptr, open); });
  }
}

// A bundle closed here stays downloaded, so the next LoadBundle opens it again through the loading
// queue.
void AssetBundleController::CloseUnusedBundles() {
  for (auto& [name, bundle] : assetBundles)
    if (bundle->IsOpen() && !bundle->isGlobal && bundle->IsCacheExpired()) bundle->UnloadBundle(false);
}
