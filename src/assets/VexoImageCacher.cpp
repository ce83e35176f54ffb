/*
 * Fetches pictures over the network, decodes them and keeps them as sprites by address.
 * DownloadImage answers from the cache or puts the callback on a waiting list, and the first
 * request for an address starts a Download routine, which ends in Keep or Fail; both answer the
 * whole list. The cacher owns the shared state, and a routine holds just a weak pointer to it
 * while it waits, so that after Dispose it ends at its next check.
 */
#include "assets/VexoImageCacher.h"

#include <chrono>
#include <future>

#include "core/CasualGame.h"
#include "core/VexoSubroutineController.h"
#include "core/device/CasualEnvironment.h"
#include "engine/base/Beside.h"
#include "engine/base/Log.h"
#include "engine/platform/WebFetch.h"

using engine::Sprite;

struct VexoImageCacher::Images {
  std::map<std::string, Sprite> cached;  // none while it is on its way
  std::map<std::string, std::vector<OnDownloaded>> waiting;
  std::map<std::string, int> corruptRetries;

  void Free(const Sprite& sprite) {
    if (sprite) sprite->texture->Free();
  }
  // A callback that fails doesn't cost the others their picture.
  void Answer(const std::string& url, const Sprite& sprite) {
    // The list is taken out before the first call, so a callback may ask for the same address
    // again without changing the list that is being walked.
    auto callbacks = waiting.extract(url);
    if (!callbacks) return;
    for (auto& callback : callbacks.mapped()) {
      try {
        callback(bool(sprite), sprite);
      } catch (const std::exception& error) {
        engine::LogWarning("Error processing URL image request: {}", error.what());
      }
    }
  }
  void Fail(const std::string& url) {
    // The entry goes before the answers: a callback that asks again then starts a new download
    // instead of waiting for one that has ended.
    cached.erase(url);
    Answer(url, {});
  }
  void Keep(const std::string& url, const Sprite& sprite) {
    auto& place = cached[url];
    // A picture that was forgotten and asked for again during its download arrives twice.
    place ? Free(sprite) : void(place = sprite);
    // Answer gets a copy, since a callback may destroy the entry that place refers to.
    Answer(url, Sprite(place));
  }
  // Answers whether it is to be fetched again.
  bool TakeCorrupt(const std::string& url) {
    engine::LogError("Invalid texture detected {}", url);
    // Compared before it grows: 0 and 1 allow another try, 2 does not, so a picture that stays
    // corrupt is downloaded three times.
    if (corruptRetries[url]++ < MAX_CORRUPT_IMAGE_RETRY_ATTEMPTS) {
      engine::LogError("Redownloading invalid texture: {}", url);
      return true;
    }
    engine::LogError("Too many corrupt download attempts for: {}", url);
    corruptRetries.erase(url);
    Fail(url);
    return false;
  }
};

VexoImageCacher::VexoImageCacher() : m_images(std::make_shared<Images>()) {}
VexoImageCacher::~VexoImageCacher() {
  if (m_images) engine::LogError("Vexo images memory leak, dispose not called on image cacher");
}

void VexoImageCacher::DownloadImage(const std::string& url, OnDownloaded OnDownloadComplete, float pixelsPerUnit) {
  if (!OnDownloadComplete) OnDownloadComplete = [](bool, const Sprite&) {};
  if (url.empty() || !m_images) return OnDownloadComplete(false, {});
  auto [place, isNew] = m_images->cached.try_emplace(url);
  if (place->second) return OnDownloadComplete(true, Sprite(place->second));
  m_images->waiting[url].push_back(std::move(OnDownloadComplete));
  // An entry that is there but empty means a download is under way. The pixelsPerUnit of the
  // request that started it holds for those who join.
  if (isNew) VexoSubroutineController::StartCoroutine(Download(m_images, url, pixelsPerUnit));
}

Routine VexoImageCacher::Download(std::weak_ptr<Images> owner, std::string url, float pixelsPerUnit) {
  // The host goes into the request alone; the cache and the waiting list use the address as it was
  // asked for.
  const std::string host = url.starts_with('/') ? CasualGame::Get()->m_environment->assetHost : "";
  engine::WebFetch fetch({.url = host + url, .largestBody = 32 * 1024 * 1024});
  while (!fetch.IsDone()) {
    co_await NextFrame{};
    if (owner.expired()) co_return;
  }
  auto images = owner.lock();
  if (!images) co_return;
  if (fetch.Error() || fetch.Body().empty()) {
    engine::LogWarning("Error processing URL image request: Image download failed: {}", url);
    images->Fail(url);
    co_return;
  }
  auto decoding = engine::RunBeside([bytes = fetch.Body()] { return engine::Texture::Decode(bytes); });
  // Holding on to the state would keep it alive past Dispose, and the check after the decoding
  // could not notice that.
  images = nullptr;
  while (decoding.wait_for(std::chrono::seconds(0)) != std::future_status::ready) co_await NextFrame{};
  images = owner.lock();
  if (!images) co_return;
  auto texture = decoding.get();
  if (!texture ||
      (texture->GetWidth() == KNOWN_INVALID_TEX_WIDTH && texture->GetHeight() == KNOWN_INVALID_TEX_HEIGHT)) {
    // The empty entry and the waiting callbacks stay as they are, so the next attempt answers
    // them.
    if (images->TakeCorrupt(url)) VexoSubroutineController::StartCoroutine(Download(owner, url, pixelsPerUnit));
    co_return;
  }
  engine::Rect whole{0, 0, float(texture->GetWidth()), float(texture->GetHeight())};
  images->Keep(url, engine::MakeSprite(std::move(texture), whole, {0.5f, 0.5f}, pixelsPerUnit, url));
}

void VexoImageCacher::DestroyImage(const std::string& sURL) {
  if (!m_images) return;
  if (auto found = m_images->cached.extract(sURL)) m_images->Free(found.mapped());
  m_images->waiting.erase(sURL);
}

void VexoImageCacher::Clear() {
  if (!m_images) return;
  for (auto& [url, sprite] : std::exchange(m_images->cached, {})) m_images->Free(sprite);
  m_images->waiting.clear();
}

void VexoImageCacher::Dispose() {
  Clear();
  m_images = nullptr;
}
