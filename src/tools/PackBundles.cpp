// Packs the bundles of the game: lumora_bundles <contents.json> <RemoteBundles table> <folder>
//
// The contents name for each bundle what goes into it, by the beginning of the names: {"shop": ["store/",
// "sound/shop/"]}. What ships with the game goes to <folder>/android/, what its servers hand out to
// <folder>/remote/<version>/android/.
#include <fmt/format.h>

#include "engine/base/JsonValue.h"
#include "engine/bundles/AssetBundle.h"
#include "engine/platform/Files.h"

namespace {

namespace fs = std::filesystem;
// The names of pictures and sounds inside a bundle all begin with this.
constexpr const char* kFolder = "assets/bundles/auto/";

engine::JsonValue ReadJsonFile(const fs::path& path) {
  auto text = engine::ReadFile(path);
  if (!text) throw std::runtime_error("there is no file " + path.string());
  return engine::ParseJsonValue(*std::move(text));
}

// A picture file holds colours that are not multiplied with their alpha.
std::uint32_t Divide(std::uint32_t argb) {
  std::uint32_t alpha = argb >> 24, out = argb & 0xFF000000;
  // A fully transparent pixel has no colour to recover, and dividing by its alpha would fail.
  if (!alpha) return 0;
  // Adding half the alpha rounds to the nearest value: a colour of 64 at alpha 128 gives (16320 +
  // 64) / 128 = 128. The cap keeps a colour greater than its alpha from spilling into the next
  // channel.
  for (int shift : {0, 8, 16}) out |= std::min(255u, ((argb >> shift & 255) * 255 + alpha / 2) / alpha) << shift;
  return out;
}

std::string CutOut(const engine::SpriteData& sprite, const engine::Pixels& page) {
  // The sprite's place is given in fractions of the page: 0.25 on a page 1024 wide is pixel 256.
  // Rounding makes up for small errors of the floats.
  int left = int(std::lround(sprite.uv.x * float(page.width))),
      top = int(std::lround(sprite.uv.y * float(page.height)));
  engine::Pixels cut{int(std::lround(sprite.uv.width * float(page.width))),
                     int(std::lround(sprite.uv.height * float(page.height))),
                     {}};
  for (int y = 0; y < cut.height; ++y)
    for (int x = 0; x < cut.width; ++x) {
      cut.argb.push_back(Divide(page.argb.at(std::size_t(top + y) * std::size_t(page.width) + std::size_t(left + x))));
    }
  return engine::EncodePng(cut);
}

// Gathers the files of a bundle by the beginnings of their names. One Packer serves all bundles,
// so the lists are read once and texture pages are kept from one bundle to the next.
class Packer {
 public:
  void AddSprites(engine::AssetBundle::Writer& bundle, const std::string& start) {
    for (auto& [name, place] : m_sprites.items()) {
      if (!name.starts_with(start)) continue;
      engine::Sprite sprite = engine::FindSprite(name);
      engine::BundledFile file{.name = kFolder + name + ".png", .width = sprite->size.x, .height = sprite->size.y};
      // The border is stored only for sprites that have one; fetched pictures below never get one.
      if (sprite->HasBorder()) {
        file.border = {sprite->borderLow.x, sprite->borderLow.y, sprite->borderHigh.x, sprite->borderHigh.y};
      }
      bundle.Add(file, MakePicture(name));
      ++m_count;
    }
    for (auto& [name, size] : m_fetched.items()) {
      if (!name.starts_with(start)) continue;
      bundle.Add({.name = kFolder + name + ".png", .width = size[0], .height = size[1]}, MakePicture(name));
      ++m_count;
    }
  }
  void AddSounds(engine::AssetBundle::Writer& bundle, const std::string& start) {
    // Sounds are looked for both among the plain resources and under remote/.
    for (const std::string folder : {"", "remote/"})
      for (auto& name : engine::ListResources(folder + start)) {
        if (!name.ends_with(".ogg")) continue;
        // Everything up to and including "sound/", 6 characters, is cut off, so
        // "remote/sound/shop/bell.ogg" becomes "assets/bundles/auto/shop/bell.ogg" and the folder
        // it came from no longer shows.
        bundle.Add({.name = kFolder + name.substr(name.find("sound/") + 6), .kind = engine::AssetKind::audioClip},
                   engine::ReadResource(name).value());
        ++m_count;
      }
  }
  std::string MakePicture(const std::string& name) {
    // A fetched picture is taken as the file it is, and wins over a sprite of the same name.
    if (m_fetched.contains(name)) return engine::ReadResource("remote/art/" + name + ".png").value();
    engine::Sprite sprite = engine::FindSprite(name);
    if (!sprite) throw std::runtime_error("there is no sprite " + name);
    auto& page = m_pages[sprite->texture];
    // A width of 0 marks a page that was only just added to the map and must still be read. Later
    // sprites on the same texture use the kept pixels.
    if (!page.width) page = std::move(sprite->texture->Take().levels.at(0));
    return CutOut(*sprite.operator->(), page);
  }
  std::string Pack(const std::string& name, const engine::JsonValue& contents) {
    engine::AssetBundle::Writer bundle;
    for (std::string start : contents) {
      // Counted for each beginning by itself, so one that matches nothing stops the run even if
      // the bundle's other beginnings found something.
      m_count = 0;
      start.starts_with("sound/") ? AddSounds(bundle, start) : AddSprites(bundle, start);
      if (!m_count) throw std::runtime_error(fmt::format("{}: nothing is named \"{}...\"", name, start));
    }
    return bundle.Finish();
  }

 private:
  engine::JsonValue m_sprites = engine::ParseJsonValue(engine::ReadResource("sprites.json").value())["sprites"];
  // Maps a picture's name to its width and height, in this order.
  engine::JsonValue m_fetched = engine::ParseJsonValue(engine::ReadResource("remote/art.json").value());
  std::map<std::shared_ptr<engine::Texture>, engine::Pixels> m_pages;
  int m_count = 0;
};

// What doesn't ship goes to what the services hand out.
void HandOverMusic(const fs::path& folder, const std::string& start) {
  const fs::path from = folder / "sound/music", to = folder / "remote/sound/music";
  fs::create_directories(to);
  for (auto& file : fs::directory_iterator(from)) {
    const fs::path name = file.path().filename();
    // The folder is put before the file name to compare it with the beginnings in the contents.
    // One such as "store/" matches no music and moves nothing. Files are moved, not copied, so a
    // second bundle with the same beginning finds them gone.
    if (("sound/music/" + name.string()).starts_with(start)) fs::rename(file, to / name);
  }
}

void Save(const fs::path& path, const std::string& bytes) {
  fs::create_directories(path.parent_path());
  engine::SaveFile(path, bytes);
}

}  // namespace

int main(int count, char** arguments) {
  try {
    // The program's own name counts as the first of the four.
    if (count != 4) throw std::runtime_error("lumora_bundles <contents.json> <RemoteBundles table> <folder>");
    auto contents = ReadJsonFile(arguments[1]), table = ReadJsonFile(arguments[2]);
    fs::path folder = arguments[3];
    // This pass ends before any bundle is written, so a bundle without contents stops the run with
    // none saved. Music of the bundles before it has been moved by then.
    for (auto& [reference, record] : table.items()) {
      const std::string name = record.at("name");
      if (!contents.contains(name)) throw std::runtime_error("nobody says what goes into the bundle " + name);
      // A record that doesn't say counts as not shipped, here and when the folder is chosen below.
      if (record.value("isShippedWithBuild", false)) continue;
      for (std::string start : contents[name]) HandOverMusic(folder, start);
    }
    Packer packer;
    for (auto& [reference, record] : table.items()) {
      std::string name = record.at("name");
      std::string bytes = packer.Pack(name, contents[name]);
      // Version 3 of "shop" goes to remote/3/android/shop; a record without a version uses 0.
      auto servers = fs::path("remote") / std::to_string(record.value("bundleVersion", 0));
      Save(folder / (record.value("isShippedWithBuild", false) ? "" : servers) / "android" / name, bytes);
    }
    // The "images" entry maps file names to pictures that are saved singly, outside the bundles
    // and without a version in the path.
    for (auto& [file, sprite] : contents.at("images").items()) {
      Save(folder / "remote/images" / file, packer.MakePicture(sprite));
    }
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
  }
}
