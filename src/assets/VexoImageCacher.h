// Pictures from the network, by address. A screen that shows some keeps one of these, and disposes of it when it goes:
// that takes the pictures off the graphics card. What begins with "/" lies where the game's art does.
//
//   m_images.DownloadImage(url, engine::Bind(this, [this](bool success, engine::Sprite sprite) { ... }));
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "core/Routine.h"
#include "engine/draw/Sprite.h"

class VexoImageCacher {
 public:
  using OnDownloaded = std::function<void(bool success, engine::Sprite sprite)>;
  static constexpr int KNOWN_INVALID_TEX_WIDTH = 8, KNOWN_INVALID_TEX_HEIGHT = 8;  // what damaged pictures once became
  static constexpr int MAX_CORRUPT_IMAGE_RETRY_ATTEMPTS = 2;

  VexoImageCacher();
  ~VexoImageCacher();
  VexoImageCacher(const VexoImageCacher&) = delete;

  // Answers once: right away for a known picture, else when it has arrived. An address is fetched once for all.
  void DownloadImage(const std::string& url, OnDownloaded OnDownloadComplete, float pixelsPerUnit = 100);
  void DestroyImage(const std::string& sURL);  // whoever waits for it hears nothing
  void Clear();
  void Dispose();

 private:
  struct Images;
  static Routine Download(std::weak_ptr<Images> images, std::string url, float pixelsPerUnit);
  std::shared_ptr<Images> m_images;  // none once disposed of; downloads on their way end with it
};
