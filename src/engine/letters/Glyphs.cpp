/*
 * Draws glyphs with FreeType and packs them into one texture for all texts. A look-up that misses
 * draws the coverage, finds room on the page, updates the card and notes where the picture lies. A
 * place is valid only while the letter's page number equals m_page; beginning anew raises that
 * number and has everything rebuilt, so that meshes ask for their letters again. Find and
 * GetTexture go through UseRoom first, which notices another width of the page and rebuilds that
 * were called for elsewhere.
 */
#include "engine/letters/Glyphs.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_STROKER_H
#include <algorithm>
#include <map>
#include <tuple>

#include "engine/card/Display.h"
#include "engine/card/Rebuilding.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

constexpr int kGap = 1;            // above and to the left of each, and below all
constexpr int kShadowShare = 110;  // of 255

// How much of each pixel a shape covers.
struct Coverage {
  int left = 0, top = 0, width = 0, height = 0;  // from the pen, y upwards
  std::vector<std::uint8_t> share;

  std::uint8_t At(int x, int y) const {
    // Outside its box a shape covers nothing. Unite and Extrude count on this and read beyond the
    // borders.
    return x < 0 || y < 0 || x >= width || y >= height ? 0
                                                       : share[std::size_t(y) * std::size_t(width) + std::size_t(x)];
  }
};

Coverage Rasterise(FT_Glyph glyph) {  // which ends with this
  // On success the outline is destroyed and replaced by the bitmap; on failure it is still there
  // and has to be freed.
  if (FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, 1)) return FT_Done_Glyph(glyph), Coverage();
  auto* drawn = reinterpret_cast<FT_BitmapGlyph>(glyph);
  auto& bitmap = drawn->bitmap;
  Coverage out{drawn->left, drawn->top, int(bitmap.width), int(bitmap.rows), {}};
  for (int y = 0; y < out.height; ++y) {
    auto* row = bitmap.buffer + y * bitmap.pitch;
    out.share.insert(out.share.end(), row, row + out.width);
  }
  FT_Done_Glyph(glyph);
  return out;
}

Coverage Unite(const Coverage& a, const Coverage& b) {
  if (b.share.empty()) return a;
  Coverage out;
  // Tops count upwards, rows downwards. A shape from top 20 to -6 and one from 17 to -3 unite to
  // top 20 and height 26.
  out.left = std::min(a.left, b.left), out.top = std::max(a.top, b.top);
  out.width = std::max(a.left + a.width, b.left + b.width) - out.left;
  out.height = out.top - std::min(a.top - a.height, b.top - b.height);
  for (int y = 0; y < out.height; ++y) {
    for (int x = 0; x < out.width; ++x) {
      // The larger share, not the sum, so that soft borders which overlap can't exceed 255.
      out.share.push_back(
          std::max(a.At(x + out.left - a.left, y + a.top - out.top), b.At(x + out.left - b.left, y + b.top - out.top)));
    }
  }
  return out;
}

Coverage Extrude(const Coverage& shape, int lip, int shadow) {
  Coverage out = shape;
  // It grows only downwards: left and top stay, and with them the place relative to the pen. Lip 4
  // and shadow 3 add 7 rows.
  out.height += lip + shadow;
  out.share.assign(std::size_t(out.width) * std::size_t(out.height), 0);
  for (int y = 0; y < out.height; ++y) {
    for (int x = 0; x < out.width; ++x) {
      int most = 0;
      // Each pixel takes the most of itself and the `lip` pixels above it, which draws the shape
      // down as a solid block. The shadow is the same shape lip + shadow lower, where a full 255
      // becomes 110.
      for (int d = 0; d <= lip; ++d) most = std::max(most, int(shape.At(x, y - d)));
      most = std::max(most, shape.At(x, y - lip - shadow) * kShadowShare / 255);
      out.share[std::size_t(y) * std::size_t(out.width) + std::size_t(x)] = std::uint8_t(most);
    }
  }
  return out;
}

Coverage DrawGlyph(const Font& font, unsigned number, float size, const GlyphEdge& edge) {
  FT_Face face = font.GetFace();
  // At 72 dots to the inch a point is a pixel. FreeType counts in 64ths, so size 40 is passed as
  // 2560.
  FT_Set_Char_Size(face, 0, FT_F26Dot6(size * 64), 72, 72);
  FT_Glyph glyph;
  if (FT_Load_Glyph(face, number, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) || FT_Get_Glyph(face->glyph, &glyph))
    return {};
  if (edge.width <= 0) return Rasterise(glyph);

  // One stroker serves all fonts, since Font opens every face with the same library.
  static FT_Stroker stroker = [&] {
    FT_Stroker made = nullptr;
    FT_Stroker_New(face->glyph->library, &made);
    return made;
  }();
  FT_Stroker_Set(stroker, FT_Fixed(edge.width * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
  FT_Glyph line;
  // Stroking replaces the glyph it is given, and the plain one is still needed: the stroke is a
  // ring, and the inside has to fill it.
  FT_Glyph_Copy(glyph, &line);
  FT_Glyph_Stroke(&line, stroker, 1);
  Coverage around = Rasterise(line), inside = Rasterise(glyph);
  return Extrude(Unite(around, inside), edge.lip, edge.shadow);
}

class GlyphCache {
 public:
  const GlyphPicture& Find(const Font& font, unsigned glyph, float size, const GlyphEdge& edge) {
    UseRoom();
    // Kept aside because FindRoom may change m_detail.
    const float detail = m_detail;
    const auto shrink = [detail](int length) { return int(std::lround(float(length) * detail)); };
    // The key holds the size that is really drawn: at detail 0.8, size 50 is looked up and drawn
    // as 40.
    const Key key{&font, glyph, size * detail, {edge.width * detail, shrink(edge.lip), shrink(edge.shadow)}};
    const auto found = m_letters.find(key);
    if (found != m_letters.end() && found->second.page == m_page) return found->second.picture;
    // A letter from an earlier page keeps its coverage and only needs a new place.
    Letter letter =
        found != m_letters.end() ? found->second : Letter{DrawGlyph(font, glyph, std::get<2>(key), std::get<3>(key))};
    const Coverage& drawn = letter.drawn;
    letter.picture = {};
    // Spaces and shapes too large for the page are stored with an empty picture, which Text passes
    // over by its width of 0.
    if (!drawn.share.empty() && drawn.width < m_width && drawn.height < m_height) {
      std::tie(letter.x, letter.y) = FindRoom(drawn.width, drawn.height);
      // The page was begun anew at another detail, so this drawing has the wrong size and the
      // search starts over with a new key.
      if (m_detail != detail) return Find(font, glyph, size, edge);
      if (Display* display = Display::Get())
        display->GetTextures().UpdateLetters(m_texture, letter.x, letter.y, letter.GetPixels());
      // Shares of the whole texture, which has the size of the largest room even when the room in
      // use is smaller.
      const Vec2 texel{1.f / kMostLetterRoom.width, 1.f / kMostLetterRoom.height};
      const Vec2 drawnSize{float(drawn.width), float(drawn.height)};
      // Given back in the size that was asked for: 40 pixels drawn at detail 0.8 are reported as
      // 50, so callers needn't know of the detail.
      letter.picture.size = drawnSize * (1 / detail);
      letter.picture.corner = Vec2{float(drawn.left), float(drawn.top - drawn.height)} * (1 / detail);
      letter.picture.uv = {float(letter.x) * texel.x, float(letter.y) * texel.y, drawnSize.x * texel.x,
                           drawnSize.y * texel.y};
    }
    letter.page = m_page;
    // The reference points into the map and holds until the letter is erased by a later BeginAnew,
    // so it should be used before the next look-up.
    return (m_letters[key] = std::move(letter)).picture;
  }
  const Texture& GetTexture() { return UseRoom(), m_texture; }
  void MakeRoom() {
    constexpr float kMuch = 0.1f;  // a round with fifteen cards fills most of the page
    // The lowest end tells how full the page is. With 1000 rows, nothing happens until letters
    // reach below row 100.
    if (!m_ends.empty() && float(*std::ranges::max_element(m_ends)) > kMuch * float(m_height)) BeginAnew();
  }

 private:
  using Key = std::tuple<const Font*, unsigned, float, GlyphEdge>;
  struct Letter {
    Coverage drawn;
    GlyphPicture picture{};
    int page = 0, x = 0, y = 0;
    Pixels GetPixels() const {
      Pixels white{drawn.width, drawn.height, {}};
      // Copies the share into all four bytes: 0x80 becomes 0x80808080, premultiplied white at half
      // strength.
      for (std::uint32_t share : drawn.share) white.argb.push_back(share * 0x01010101u);
      return white;
    }
  };

  void UseRoom() {
    const PixelSize room = GetLetterRoom();
    const bool isOther = std::exchange(m_width, room.width) != room.width;
    // Both exchanges have stored the new values by now, so a change is noticed once.
    if (std::exchange(m_rebuilds, GetRebuildCount()) == GetRebuildCount() && !isOther) return;
    // Others have everything made anew: perhaps the letters have room again in their full size.
    m_height = room.height - kGap;
    m_fullAt = -1;
    // The detail returns to 1 in any case, but the page is given up only if its letters were drawn
    // smaller or its width is another.
    if (std::exchange(m_detail, 1) < 1 || isOther) BeginAnew();
  }
  void BeginAnew() {
    m_ends.assign(std::size_t(m_width / kStep), 0);
    // Without letters there is nothing to wipe and no mesh to fill again.
    if (m_letters.empty()) return;
    // To draw them takes most of the time, so those of the last page are kept for this one.
    std::erase_if(m_letters, [this](auto& known) { return known.second.page < m_page; });
    ++m_page;
    if (Display* display = Display::Get()) display->GetTextures().UpdateLetters(m_texture, 0, 0, MakeEmpty(m_height));
    RebuildAll();
    // Takes note of its own rebuild. Otherwise UseRoom would think it came from elsewhere and set
    // the detail back to 1.
    m_rebuilds = GetRebuildCount();
  }

  // Each letter goes where it ends highest up. Once the page is full, it begins anew.
  std::pair<int, int> FindRoom(int width, int height) {
    // In steps, rounded up with the gap: 10 pixels wide makes (10 + 1 + 3) / 4 = 3 steps, or 12
    // pixels.
    width = (width + kGap + kStep - 1) / kStep, height += kGap;
    const auto top = [&](int at) {
      return *std::max_element(&m_ends[std::size_t(at)], &m_ends[std::size_t(at)] + width);
    };
    int best = 0;
    for (int at = 1; at + width <= int(m_ends.size()); ++at)
      if (top(at) < top(best)) best = at;
    if (top(best) + height > m_height) {
      // Full again at once: all letters in sight don't fit, as on very large screens, so they are drawn smaller.
      constexpr double kSoon = 0.05;  // seconds
      const double now = World::Get().GetTime();
      // Filling up twice within 0.05 seconds lowers the detail to 0.8, a third time to 0.64. A
      // page that lasted longer starts again at 1.
      m_detail = now < std::exchange(m_fullAt, now) + kSoon ? m_detail * 0.8f : 1;
      BeginAnew();
      best = 0;
    }
    const int y = top(best);
    // All columns under the letter now end at its foot, even where there was free space above it;
    // that space is lost until the page begins anew.
    std::fill_n(&m_ends[std::size_t(best)], width, y + height);
    return {best * kStep + kGap, y + kGap};
  }

  Pixels MakeEmpty(int height) const {
    return {m_width, height, std::vector<std::uint32_t>(std::size_t(m_width) * std::size_t(height))};
  }
  Pixels GetPixels() const {
    // Makes the page from the kept coverages when the texture is loaded, only as high as the
    // letters reach.
    Pixels page = MakeEmpty(*std::ranges::max_element(m_ends));
    for (auto& [key, letter] : m_letters) {
      // Letters of earlier pages have places that belong to others now.
      if (letter.page != m_page || letter.picture.size.x <= 0) continue;
      const Pixels pixels = letter.GetPixels();
      for (int row = 0; row < pixels.height; ++row)
        std::copy_n(pixels.argb.begin() + long(row) * pixels.width, pixels.width,
                    page.argb.begin() + long(letter.y + row) * m_width + letter.x);
    }
    return page;
  }

  // Coarser columns make the search for room shorter, at the cost of up to 3 pixels in width for
  // each letter.
  static constexpr int kStep = 4;
  int m_width = 0, m_height = 0;
  std::vector<int> m_ends;  // how far down each column is taken, in steps of some pixels
  std::map<Key, Letter> m_letters;
  int m_page = 1;      // that they stand on: the last one
  float m_detail = 1;  // the share of its size in which each is drawn
  double m_fullAt = -1;
  long m_rebuilds = 0;
  Texture m_texture{kMostLetterRoom.width, kMostLetterRoom.height, [this] { return GetPixels(); }, TextureUse::Letters};
};

GlyphCache& TheCache() {
  static GlyphCache cache;
  return cache;
}

}  // namespace

const GlyphPicture& FindGlyph(const Font& font, unsigned glyph, float size, const GlyphEdge& edge) {
  return TheCache().Find(font, glyph, size, edge);
}
void MakeRoomForGlyphs() { TheCache().MakeRoom(); }
const Texture& GetGlyphTexture() { return TheCache().GetTexture(); }

}  // namespace engine
