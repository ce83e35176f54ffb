/*
 * Finds shipped sprites by name and cuts others out of textures. FindSprite reads the list at its
 * first call, then makes the sprite's data and the texture of its page when somebody asks for
 * them; the pixels are read by a function that the texture is given. A sprite owns its data and
 * the data its texture, while the tables here hold weak pointers, so both go with the last sprite
 * that uses them.
 */
#include "engine/draw/Sprite.h"

#include <map>

#include "engine/base/Letters.h"
#include "engine/base/Log.h"
#include "engine/card/Shrink.h"
#include "engine/platform/Files.h"

namespace engine {
namespace {

struct ShippedPage {
  std::string file;
  int width = 0, height = 0;
  JSON_RECORD(ShippedPage, file, width, height)
};
struct ShippedSprite {
  int page = 0;
  float x = 0, y = 0, w = 0, h = 0, width = 0, height = 0;  // in the page; on the screen
  std::vector<float> border, seen;                          // left, bottom, right, top
  JSON_RECORD(ShippedSprite, page, x, y, w, h, width, height, border, seen)
};
struct ShippedList {
  bool premultiplied = true;
  std::vector<ShippedPage> pages;
  std::map<std::string, ShippedSprite> sprites;
  JSON_RECORD(ShippedList, premultiplied, pages, sprites)
};

// Pages and sprites live as long as somebody shows them; the pages that whole screens share stay.
class Shipped {
 public:
  // While somebody holds a sprite, asking for it again gives the same data, so the two compare
  // equal. Otherwise it is made anew, and the old entry in m_sprites is used again.
  Sprite Find(std::string_view wanted) {
    Load();
    auto found = m_list.sprites.find(ToLower(wanted));
    if (found == m_list.sprites.end()) return {};
    auto& known = m_sprites[found->first];
    auto data = known.lock();
    if (!data) known = data = Make(found->first, found->second);
    return data;
  }

 private:
  void Load() {
    // Set before reading, so a list that is missing or damaged is reported once and not tried
    // again.
    if (std::exchange(m_loaded, true)) return;
    auto text = ReadResource("sprites.json");
    if (!text) return LogError("The list of sprites is missing");
    Guard("sprites.json", [&] {
      m_list = FromJson<ShippedList>(*text);
      std::map<std::string, ShippedSprite> byLowerName;
      // Of names that differ only in case, the last in the map's order wins.
      for (auto& [name, sprite] : m_list.sprites) byLowerName[ToLower(name)] = sprite;
      m_list.sprites = std::move(byLowerName);
      m_pages.resize(m_list.pages.size());
    });
  }

  std::shared_ptr<Texture> GetPage(int index) {
    // at() throws for a page that isn't in the list, before the list itself is indexed without a
    // check.
    auto& known = m_pages.at(std::size_t(index));
    if (auto page = known.lock()) return page;
    auto& listed = m_list.pages[std::size_t(index)];
    const bool common = listed.file.starts_with("atlas/common");
    auto load = [file = listed.file, premultiplied = m_list.premultiplied] {
      auto bytes = ReadResource(file);
      Pixels pixels = !bytes ? Pixels{} : premultiplied ? DecodePremultiplied(*bytes) : DecodePicture(*bytes);
      if (!pixels.width) LogError("The picture {} is missing or damaged", file);
      return FitToScreen(std::move(pixels));
    };
    // The texture has the listed size even if FitToScreen makes its pixels fewer. So shares
    // computed from it stay right: 512 of 2048 is 0.25, also in a picture loaded 1024 wide.
    auto page =
        std::make_shared<Texture>(listed.width, listed.height, load, common ? TextureUse::Sprites : TextureUse::Alone);
    if (common) m_kept.push_back(page);
    known = page;
    return page;
  }

  std::shared_ptr<const SpriteData> Make(const std::string& name, const ShippedSprite& from) {
    auto data = std::make_shared<SpriteData>();
    data->name = name;
    data->texture = GetPage(from.page);
    Vec2 page{float(data->texture->GetWidth()), float(data->texture->GetHeight())};
    data->uv = {from.x / page.x, from.y / page.y, from.w / page.x, from.h / page.y};
    data->size = {from.width, from.height};
    // Edges become a corner and a size: 0.1, 0.2, 0.9, 0.7 turns into 0.1, 0.2, 0.8, 0.5. Without
    // four numbers the whole sprite counts as seen.
    if (auto& seen = from.seen; seen.size() == 4) data->seen = {seen[0], seen[1], seen[2] - seen[0], seen[3] - seen[1]};
    if (from.border.size() == 4) {
      data->borderLow = {from.border[0], from.border[1]};
      data->borderHigh = {from.border[2], from.border[3]};
    }
    return data;
  }

  bool m_loaded = false;
  ShippedList m_list;
  std::vector<std::weak_ptr<Texture>> m_pages;
  std::vector<std::shared_ptr<Texture>> m_kept;
  std::map<std::string, std::weak_ptr<const SpriteData>> m_sprites;
};

Shipped& TheShipped() {
  static Shipped shipped;
  return shipped;
}

}  // namespace

Sprite FindSprite(std::string_view name) { return TheShipped().Find(name); }

Sprite MakeSprite(std::shared_ptr<Texture> texture, Rect part, Vec2 pivot, float pixelsPerUnit, std::string name) {
  if (!texture) return {};
  auto data = std::make_shared<SpriteData>();
  float width = float(texture->GetWidth()), height = float(texture->GetHeight());
  data->name = std::move(name);
  data->texture = std::move(texture);
  // Turns the part over, as uv counts from above: in a texture 100 high, a part from 10 to 40
  // begins at 1 - 0.4 = 0.6.
  data->uv = {part.x / width, 1 - part.Top() / height, part.width / width, part.height / height};
  data->size = part.Size() * (100 / pixelsPerUnit);
  data->pivot = pivot;
  return Sprite(std::move(data));
}

// Null is a valid way to say none; a name that isn't found fails.
void JsonCodec<Sprite>::Read(JsonIn& in, Sprite& out) {
  if (in.TakeNull()) return void(out = Sprite());
  std::string name = in.Text();
  out = FindSprite(name);
  if (!out) in.Fail("there is no sprite \"" + name + "\"");
}

}  // namespace engine
