/*
 * Checks a bundle's bytes once, in the constructor, and cuts assets out of them on demand. Later
 * loads rely on the bounds and lower-case names settled there. Pictures are made anew at each load
 * and remembered weakly, while templates go into a map that outlives the bundle. The writer builds
 * the same layout, in which file positions count from the end of the list.
 */
#include "engine/bundles/AssetBundle.h"

#include <algorithm>
#include <map>

#include "engine/base/Letters.h"
#include "engine/base/Log.h"
#include "engine/platform/Crypto.h"
#include "engine/platform/Files.h"

namespace engine {
namespace {

constexpr std::string_view kMark = "LUMORAB1";
constexpr std::size_t kDigestSize = 20, kLengthSize = 4, kHeadSize = kMark.size() + kDigestSize + kLengthSize;

}  // namespace

std::shared_ptr<AssetBundle> AssetBundle::Open(const std::filesystem::path& file) {
  auto bytes = ReadFile(file);
  if (!bytes) throw BundleError("there is no file " + file.filename().string());
  return std::make_shared<AssetBundle>(*std::move(bytes));
}

AssetBundle::AssetBundle(std::string bytes) : m_bytes(std::move(bytes)) {
  std::string_view all = m_bytes;
  if (all.size() < kHeadSize || !all.starts_with(kMark)) throw BundleError("it is no bundle");
  m_digest = all.substr(kMark.size(), kDigestSize);
  if (Sha1(all.substr(kMark.size() + kDigestSize)) != m_digest) throw BundleError("it is damaged");
  std::size_t length = 0;
  for (std::size_t i = 0; i < kLengthSize; ++i) {
    // The lowest byte comes first: 16, 2, 0, 0 means 16 + 2 * 256 = 528.
    length |= std::size_t(static_cast<unsigned char>(all[kHeadSize - kLengthSize + i])) << (8 * i);
  }
  // The size was found to be at least kHeadSize above, so this subtraction can't wrap.
  if (length > all.size() - kHeadSize) throw BundleError("its list is longer than the bundle");
  m_begin = kHeadSize + length;
  try {
    m_files = FromJson<std::vector<BundledFile>>(std::string(all.substr(kHeadSize, length)));
  } catch (const JsonError& error) {
    throw BundleError(std::string("its list can't be read: ") + error.what());
  }
  std::size_t room = all.size() - m_begin;
  for (auto& file : m_files) {
    // Subtracts instead of adding, since at + size could wrap around. With room for 100, a file at
    // 40 of size 61 is refused, as 61 > 60.
    if (file.at > room || file.size > room - file.at) throw BundleError(file.name + " lies outside of it");
    file.name = ToLower(file.name);
  }
}

std::vector<std::string> AssetBundle::GetAllAssetNames() const {
  std::vector<std::string> names;
  for (auto& file : m_files) names.push_back(file.name);
  return names;
}

Asset AssetBundle::LoadAsset(const std::string& name, AssetKind kind) {
  auto file = std::ranges::find(m_files, ToLower(name), &BundledFile::name);
  if (file == m_files.end()) return {};
  // An entry listed as a sprite also serves as a bare texture; an entry of another kind must match
  // exactly.
  bool isPicture = file->kind == AssetKind::sprite && kind == AssetKind::texture;
  if (kind != AssetKind::any && kind != file->kind && !isPicture) return {};
  if (file->kind == AssetKind::gameObject) return LoadTemplate(*file);
  std::string bytes = m_bytes.substr(m_begin + file->at, file->size);
  if (file->kind == AssetKind::audioClip) {
    // The digest in the name tells apart clips of the same name from bundles with different
    // contents.
    AudioClip clip = MakeClip(file->name + "#" + HexText(m_digest), std::move(bytes));
    return clip ? Asset(clip) : Asset();
  }
  auto texture = Texture::Open(std::move(bytes));
  if (!texture) return {};
  m_textures.push_back(texture);
  if (kind == AssetKind::texture) return texture;
  return MakeSprite(*file, std::move(texture));
}

Sprite AssetBundle::MakeSprite(const BundledFile& file, std::shared_ptr<Texture> texture) const {
  auto data = std::make_shared<SpriteData>();
  data->name = file.name;
  data->uv = {0, 0, 1, 1};
  data->size = {file.width, file.height};
  // One missing side is enough to take both from the picture: 0 by 50 with a picture of 64 by 32
  // gives 64 by 32.
  if (file.width <= 0 || file.height <= 0) data->size = {float(texture->GetWidth()), float(texture->GetHeight())};
  if (file.border.size() == 4) {
    data->borderLow = {file.border[0], file.border[1]};
    data->borderHigh = {file.border[2], file.border[3]};
  }
  data->texture = std::move(texture);
  return Sprite(std::move(data));
}

Asset AssetBundle::LoadTemplate(const BundledFile& file) const {
  // Like those that ship with the game, they are made once and stay: whoever copies them holds no more than a pointer.
  static std::map<std::string, std::vector<std::unique_ptr<Object>>> made;
  // All bundles share the map, so the digest is part of the key: the same file name in a changed
  // bundle gets an entry of its own.
  auto& roots = made[m_digest + file.name];
  // A read that yields no roots leaves the entry empty and is tried again at the next call.
  if (roots.empty()) {
    Guard(file.name, [&] { roots = ReadSceneText(m_bytes.substr(m_begin + file.at, file.size), file.name); });
  }
  // A template needs exactly one root, so a text with several gives none.
  return roots.size() == 1 ? Asset(Template(*roots[0])) : Asset();
}

void AssetBundle::FreeAssets() {
  // The list is emptied first, so a second call frees only what was loaded since.
  for (auto& known : std::exchange(m_textures, {}))
    if (auto texture = known.lock()) texture->Free();
}

// ---------- writing

void AssetBundle::Writer::Add(BundledFile file, std::string_view bytes) {
  // Must be taken before the bytes are appended: after a first file of 10 bytes, the second one
  // gets 10.
  file.at = m_bytes.size();
  file.size = bytes.size();
  m_bytes += bytes;
  m_files.push_back(std::move(file));
}

std::string AssetBundle::Writer::Finish() const {
  std::string list = ToJson(m_files), rest;
  for (std::size_t i = 0; i < kLengthSize; ++i) rest += char(list.size() >> (8 * i) & 255);
  rest += list + m_bytes;
  // The digest covers the length, the list and the files but not the mark, just as the constructor
  // checks it.
  return std::string(kMark) + Sha1(rest) + rest;
}

}  // namespace engine
