/*
 * Draws glyphs with FreeType and packs them into one letter texture. A lookup first adopts the
 * current room, then answers from the map or draws the glyph, finds it a place and writes its
 * coverage to memory and, if there is a display, to the page there. When the page is full or its
 * width changes, all pictures are dropped and the graphics rebuilt, so a returned reference holds
 * only until then.
 */
#include "engine/draw/Glyphs.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_STROKER_H
#include <algorithm>
#include <map>
#include <tuple>

#include "engine/draw/Display.h"

namespace engine {
namespace {

constexpr int kGap = 1;
constexpr int kShadowShare = 110;  // of 255

// How much of each pixel a shape covers.
struct Coverage {
  int left = 0, top = 0, width = 0, height = 0;  // from the pen, y upwards
  std::vector<std::uint8_t> share;

  std::uint8_t At(int x, int y) const {
    return x < 0 || y < 0 || x >= width || y >= height ? 0
                                                       : share[std::size_t(y) * std::size_t(width) + std::size_t(x)];
  }
};

Coverage Rasterise(FT_Glyph glyph) {  // which ends with this
  // On success the glyph is replaced by its bitmap and the old one freed; on failure it is still
  // the old one. Either way one call frees what is left.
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
  out.left = std::min(a.left, b.left), out.top = std::max(a.top, b.top);
  out.width = std::max(a.left + a.width, b.left + b.width) - out.left;
  out.height = out.top - std::min(a.top - a.height, b.top - b.height);
  for (int y = 0; y < out.height; ++y) {
    for (int x = 0; x < out.width; ++x) {
      out.share.push_back(
          std::max(a.At(x + out.left - a.left, y + a.top - out.top), b.At(x + out.left - b.left, y + b.top - out.top)));
    }
  }
  return out;
}

// Smears the shape down by the lip and puts a fainter copy below that. With lip 2 and shadow 3, a
// full pixel in row 0 fills rows 0 to 2 and gives 110 in row 5. The top stays, so all growth is
// downwards.
Coverage Extrude(const Coverage& shape, int lip, int shadow) {
  Coverage out = shape;
  out.height += lip + shadow;
  out.share.assign(std::size_t(out.width) * std::size_t(out.height), 0);
  for (int y = 0; y < out.height; ++y) {
    for (int x = 0; x < out.width; ++x) {
      int most = 0;
      for (int d = 0; d <= lip; ++d) most = std::max(most, int(shape.At(x, y - d)));
      most = std::max(most, shape.At(x, y - lip - shadow) * kShadowShare / 255);
      out.share[std::size_t(y) * std::size_t(out.width) + std::size_t(x)] = std::uint8_t(most);
    }
  }
  return out;
}

Coverage DrawGlyph(const Font& font, unsigned number, float size, const GlyphEdge& edge) {
  FT_Face face = font.GetFace();
  // Sizes are in 64ths, and at 72 dots per inch a point is a pixel: 20.5 becomes 1312.
  FT_Set_Char_Size(face, 0, FT_F26Dot6(size * 64), 72, 72);
  FT_Glyph glyph;
  if (FT_Load_Glyph(face, number, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) || FT_Get_Glyph(face->glyph, &glyph))
    return {};
  if (edge.width <= 0) return Rasterise(glyph);

  static FT_Stroker stroker = [&] {
    FT_Stroker made = nullptr;
    FT_Stroker_New(face->glyph->library, &made);
    return made;
  }();
  FT_Stroker_Set(stroker, FT_Fixed(edge.width * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
  FT_Glyph line;
  // Stroking replaces the glyph it is given, so it gets a copy, and the original remains for the
  // inside that Unite fills in.
  FT_Glyph_Copy(glyph, &line);
  FT_Glyph_Stroke(&line, stroker, 1);
  Coverage around = Rasterise(line), inside = Rasterise(glyph);
  return Extrude(Unite(around, inside), edge.lip, edge.shadow);
}

class GlyphCache {
 public:
  const GlyphPicture& Find(const Font& font, unsigned glyph, float size, const GlyphEdge& edge) {
    UseRoom();
    Key key{&font, glyph, size, edge};
    if (auto found = m_pictures.find(key); found != m_pictures.end()) return found->second;
    Coverage drawn = DrawGlyph(font, glyph, size, edge);
    GlyphPicture picture;
    if (!drawn.share.empty() && drawn.width < m_width && drawn.height < m_height) {
      auto [x, y] = FindRoom(drawn.width, drawn.height);
      Put(drawn, x, y);
      // Measured against kMost, the size the texture is declared with, and not against the current
      // room, which may be smaller.
      picture.uv = {float(x) / kMost.width, float(y) / kMost.height, float(drawn.width) / kMost.width,
                    float(drawn.height) / kMost.height};
      picture.corner = {float(drawn.left), float(drawn.top - drawn.height)};
      picture.size = {float(drawn.width), float(drawn.height)};
    }
    // Stored only now, as FindRoom may have emptied the map. Glyphs without pixels or too large
    // for the page are kept as empty pictures, so they aren't drawn again at each lookup.
    return m_pictures[key] = picture;
  }
  const Texture& GetTexture() { return UseRoom(), m_texture; }

 private:
  using Key = std::tuple<const Font*, unsigned, float, GlyphEdge>;

  void UseRoom() {
    const Room room = GetLetterRoom();
    // Only a new width counts; the height is taken along with it. It starts at 0, so the first
    // lookup also sets up m_ends.
    if (std::exchange(m_width, room.width) != room.width) m_height = room.height, BeginAnew();
  }
  void BeginAnew() {
    m_ends.assign(std::size_t(m_width / kStep), 0);
    if (m_pictures.empty()) return;
    m_pictures.clear();
    m_shares.clear();
    if (Display* display = Display::Get())
      display->GetPlaces().UpdateLetters(m_texture, 0, 0, MakeWhite(m_width, m_height, {}));
    Graphic::RebuildAll();
  }

  // Each letter goes where it ends highest up. Once the page is full, it begins anew.
  std::pair<int, int> FindRoom(int width, int height) {
    // Rounded up to whole steps with the gap included: 9 pixels take 3 steps, which is 12 pixels.
    width = (width + kGap + kStep - 1) / kStep, height += kGap;
    const auto top = [&](int at) {
      return *std::max_element(&m_ends[std::size_t(at)], &m_ends[std::size_t(at)] + width);
    };
    int best = 0;
    for (int at = 1; at + width <= int(m_ends.size()); ++at)
      if (top(at) < top(best)) best = at;
    // Find admits only glyphs lower than m_height, so even with the gap they fit at the top of the
    // emptied page.
    if (top(best) + height > m_height) BeginAnew(), best = 0;
    const int y = top(best), end = y + height;
    std::fill_n(&m_ends[std::size_t(best)], width, end);
    // Grows by whole rows and only when this glyph ends lowest; GetPixels derives its height from
    // the size.
    m_shares.resize(std::max(m_shares.size(), std::size_t(m_width) * std::size_t(end)));
    return {best * kStep, y};
  }

  void Put(const Coverage& drawn, int x, int y) {
    for (int row = 0; row < drawn.height; ++row) {
      std::copy_n(drawn.share.begin() + long(row) * drawn.width, drawn.width,
                  m_shares.begin() + long(y + row) * m_width + x);
    }
    if (Display* display = Display::Get())
      display->GetPlaces().UpdateLetters(m_texture, x, y, MakeWhite(drawn.width, drawn.height, drawn.share));
  }

  static Pixels MakeWhite(int width, int height, const std::vector<std::uint8_t>& shares) {
    Pixels white{width, height, std::vector<std::uint32_t>(std::size_t(width) * std::size_t(height))};
    // Premultiplied white has the same value in all four channels: 0x80 becomes 0x80808080. Pixels
    // beyond the given shares stay transparent.
    std::ranges::transform(shares, white.argb.begin(), [](std::uint32_t share) { return share * 0x01010101u; });
    return white;
  }
  Pixels GetPixels() const { return MakeWhite(m_width, int(m_shares.size()) / m_width, m_shares); }

  static constexpr int kStep = 4;
  static constexpr Room kMost = kMostLetterRoom;
  int m_width = 0, m_height = 0;
  std::vector<int> m_ends;             // how far down each column is taken, in steps of some pixels
  std::vector<std::uint8_t> m_shares;  // of the rows that are taken
  // The callback holds this cache's address, so the cache must stay where it is; TheCache keeps it
  // as a static.
  Texture m_texture{kMost.width, kMost.height, [this] { return GetPixels(); }, TextureUse::Letters};
  std::map<Key, GlyphPicture> m_pictures;
};

GlyphCache& TheCache() {
  static GlyphCache cache;
  return cache;
}

}  // namespace

const GlyphPicture& FindGlyph(const Font& font, unsigned glyph, float size, const GlyphEdge& edge) {
  return TheCache().Find(font, glyph, size, edge);
}
const Texture& GetGlyphTexture() { return TheCache().GetTexture(); }

}  // namespace engine
