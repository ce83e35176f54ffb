/*
 * Gets a bundle from the shipped files, the cache or the network, and opens it through a future.
 * The constructor starts the work and repeated calls of IsDone carry it on: from download to
 * opening, from a failed download to a kept version, from a broken kept copy to a new download.
 * While m_fetch is set, the file being opened counts as freshly downloaded. The request ends with
 * either a bundle or an error.
 */
#include "engine/bundles/BundleRequest.h"

#include "engine/base/Beside.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/platform/Crypto.h"
#include "engine/platform/Files.h"

namespace engine {
namespace fs = std::filesystem;

namespace {

// The name itself is kept out of the path, since it comes from outside.
std::string CacheName(const std::string& name) { return HexText(Sha1(name)) + "-"; }

fs::path CacheFolder() {
  fs::path folder = FolderPath(Folder::Cache) / "bundles";
  fs::create_directories(folder);
  return folder;
}

fs::path CachePath(const std::string& name, int version) {
  return CacheFolder() / (CacheName(name) + std::to_string(version));
}

void RemoveOtherVersions(const std::string& name, int version) {
  fs::path kept = CachePath(name, version);
  std::error_code error;
  for (auto& entry : fs::directory_iterator(kept.parent_path(), error))
    if (entry.path().filename().string().starts_with(CacheName(name)) && entry.path() != kept) {
      // A file that can't be removed stays where it is, without an exception.
      fs::remove(entry.path(), error);
    }
}

std::optional<int> FindKeptVersion(const std::string& name) {
  const std::string begin = CacheName(name);
  std::optional<int> newest;
  for (auto& entry : fs::directory_iterator(CacheFolder())) {
    const std::string file = entry.path().filename().string();
    if (!file.starts_with(begin)) continue;
    // The whole rest of the name must be a number: "12" counts, "12.tmp" doesn't. An empty
    // optional is less than any version, so the first one found wins over it.
    if (const auto version = ReadNumber<int>(std::string_view(file).substr(begin.size())))
      newest = std::max(newest, version);
  }
  return newest;
}

}  // namespace

bool IsSafeBundleName(const std::string& name) {
  // Runs up to and including the size, so that "a/" yields an empty last part and is refused, as
  // is an empty name.
  for (std::size_t begin = 0; begin <= name.size();) {
    std::size_t end = std::min(name.find('/', begin), name.size());
    std::string part = name.substr(begin, end - begin);
    if (part.empty() || part == "." || part == "..") return false;
    begin = end + 1;
  }
  return std::ranges::none_of(name, [](char c) { return c == '\\' || static_cast<unsigned char>(c) < ' '; });
}

bool IsBundleCached(const std::string& name, int version) { return fs::exists(CachePath(name, version)); }

BundleRequest::BundleRequest(std::string address, std::string name, int version)
    : m_address(std::move(address)),
      m_name(std::move(name)),
      m_wanted(version),
      m_version(version),
      m_isShipped(m_address.starts_with(kShipped)) {
  if (!IsSafeBundleName(m_name)) {
    m_error = "the name is no name of a file";
  } else if (m_isShipped) {
    auto file = FindResource(std::string_view(m_address).substr(kShipped.size()));
    file ? Open(*file) : void(m_error = "there is no such file");
  } else {
    TryOnDisk([this] { IsBundleCached(m_name, m_version) ? Open(CachePath(m_name, m_version)) : Fetch(); });
  }
}

// The folder for it may be gone, full or closed. Then the bundle can't be had, and all else goes on.
void BundleRequest::TryOnDisk(const std::function<void()>& work) {
  try {
    work();
  } catch (const std::exception& error) {
    m_error = error.what();
  }
}

void BundleRequest::Open(fs::path file) {
  // The task holds its own copy of the path and nothing of the request.
  m_opening = RunBeside([file = std::move(file)] { return AssetBundle::Open(file); });
}

void BundleRequest::Fetch() {
  // A fallback may have set an older version. If 7 was wanted and the kept 5 turns out broken, 7
  // is fetched again.
  m_version = m_wanted;
  WebFetch::Request request{.url = m_address, .saveTo = CachePath(m_name, m_version)};
  if (FindKeptVersion(m_name)) request.patience = 10;  // nobody waits long for a line that stands still: that will do
  m_fetch.emplace(std::move(request));
}

// An update that doesn't arrive takes nothing away: what the device has from before stays in use.
void BundleRequest::GiveUpFetching(const std::string& reason) {
  // Without the fetch, TakeOpened treats what is opened next as a kept copy and leaves other
  // versions alone.
  m_fetch.reset();
  const auto kept = FindKeptVersion(m_name);
  if (!kept) return void(m_error = reason);
  LogWarning("Version {} of the bundle {} can't be had, so version {} stays in use: {}", m_wanted, m_name, *kept,
             reason);
  m_version = *kept;
  Open(CachePath(m_name, m_version));
}

void BundleRequest::TakeOpened() {
  try {
    // Rethrows what the opening threw, and leaves the future invalid, which IsDone reads as no
    // opening under way.
    m_bundle = m_opening.get();
    // Older versions go only once the download has opened; until then they are the fallback.
    if (m_fetch) RemoveOtherVersions(m_name, m_version);
  } catch (const std::exception& error) {
    if (m_isShipped) return void(m_error = error.what());
    TryOnDisk([&] {
      // Must come first, or FindKeptVersion would pick the broken file again. As each bad copy
      // goes, the fallbacks run out in the end.
      fs::remove_all(CachePath(m_name, m_version));
      if (m_fetch) return GiveUpFetching(error.what());
      LogWarning("The kept copy of the bundle {} can't be used and is fetched again: {}", m_name, error.what());
      Fetch();
    });
  }
}

bool BundleRequest::IsDone() {
  if (m_isDone || m_error) return true;
  if (m_opening.valid()) {
    if (m_opening.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return false;
    TakeOpened();
    // Neither is set when TakeOpened has started another fetch or opening; then the polling goes
    // on.
    return m_isDone = m_bundle || m_error;
  }
  // With no error and no opening under way, a fetch has been started, so m_fetch is set here.
  if (!m_fetch->IsDone()) return false;
  if (const auto error = m_fetch->Error()) {
    TryOnDisk([&] { GiveUpFetching(*error); });
  } else {
    Open(CachePath(m_name, m_version));
  }
  // A finished download only starts the opening, so this is true just when giving up left an
  // error.
  return bool(m_error);
}

// Stays below 1 after the download, since the bundle must still be opened.
float BundleRequest::GetProgress() const { return m_isDone ? 1 : m_fetch ? std::min(m_fetch->Progress(), 0.99f) : 0; }
std::int64_t BundleRequest::GetBytesDownloaded() const { return m_fetch ? m_fetch->BytesReceived() : 0; }

}  // namespace engine
