// Art, sounds and templates in one file, which may come from the network. Nothing in it is believed: its digest must
// fit, and no part may lie outside of it.
//
//   "LUMORAB1", the SHA-1 of all that follows, the length of the list (4 bytes, the lowest first), the list as JSON,
//   and the files one after the other.
#pragma once
#include <cstdint>
#include <filesystem>
#include <memory>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/bundles/Asset.h"

namespace engine {

struct BundleError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

struct BundledFile {
  std::string name;  // in lower case, with folders and ending
  AssetKind kind = AssetKind::sprite;
  std::uint64_t at = 0, size = 0;  // in the part behind the list
  // Of a sprite: its size on the screen, and the borders that a sliced image keeps (left, bottom, right, top).
  float width = 0, height = 0;
  std::vector<float> border;
  JSON_RECORD(BundledFile, name, kind, at, size, width, height, border)
};

class AssetBundle {
 public:
  // Both throw BundleError when it is damaged or no bundle at all. They may run on any thread.
  static std::shared_ptr<AssetBundle> Open(const std::filesystem::path& file);
  explicit AssetBundle(std::string bytes);

  std::vector<std::string> GetAllAssetNames() const;
  // None when there is no such asset of that kind. What was loaded stays valid when the bundle goes.
  Asset LoadAsset(const std::string& name, AssetKind kind);
  void FreeAssets();  // takes the pictures that were loaded off the screen

  class Writer {
   public:
    void Add(BundledFile file, std::string_view bytes);
    std::string Finish() const;  // the bytes of the bundle

   private:
    std::vector<BundledFile> m_files;
    std::string m_bytes;
  };

 private:
  Sprite MakeSprite(const BundledFile& file, std::shared_ptr<Texture> texture) const;
  Asset LoadTemplate(const BundledFile& file) const;

  std::string m_bytes, m_digest;
  std::size_t m_begin = 0;  // of the files
  std::vector<BundledFile> m_files;
  std::vector<std::weak_ptr<Texture>> m_textures;
};

}  // namespace engine
