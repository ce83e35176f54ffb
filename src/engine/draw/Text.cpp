/*
 * Lays out a string and fills a mesh with one quad per visible letter, cut from the glyph texture.
 * The setters only mark the object, and the layout is made when somebody asks for it. GetCorner,
 * the caret functions and OnFillMesh share the one that GetLayout keeps, which is replaced when
 * the wish behind it or the rebuild count has changed. Pens in the layout count downwards from the
 * upper left corner, while the object's space counts upwards, hence the minus signs before pen.y.
 */
#include "engine/draw/Text.h"

#include "engine/card/Rebuilding.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Effects.h"
#include "engine/letters/Glyphs.h"
#include "engine/letters/TextLayout.h"

namespace engine {

COMPONENT_FIELDS(Text, m_text, m_size, m_font, m_outline, m_align, m_stand, m_wrap, m_shrink, m_rich, m_lineHeight)

namespace {

constexpr float kLargestPicture = 300;  // pixels to the em; larger letters are stretched

// As thick as the letters can bear.
GlyphEdge EdgeFor(float size, float pixelsPerUnit) {
  // At size 72 and 2 pixels to the unit the edge is 5 * 2 = 10 wide, its lip 4 * 2 = 8 and its
  // shadow 6. Below size 52 the width stays at 3 units. Lip and shadow are whole pixels, at least
  // one.
  float scale = pixelsPerUnit;
  return {std::max(3.f, std::floor(size / 13)) * scale,
          std::max(1, int(std::lround(std::max(2.f, std::floor(size / 17)) * scale))),
          std::max(1, int(std::lround(3 * scale)))};
}

bool IsDigit(char letter) { return letter >= '0' && letter <= '9'; }

// A number that rolls keeps its size as long as it fits. Each size needs letters of its own, and large ones would fill
// their page every few frames.
bool RollsOn(const TextLayout& before, TextLayout::Wish now) {
  const auto isAlike = [&](char a, char b) { return a == b || (IsDigit(a) && IsDigit(b)); };
  // The wish names the use of a font but not the language, so the font itself is compared too.
  // "1,250" rolls on to "1,399"; "999" to "1,000" doesn't, as the lengths differ.
  if (before.letters.empty() || before.letters.front().font != &GetFirstFont(now.font) ||
      !std::ranges::equal(before.wish.text, now.text, isAlike))
    return false;
  // With the old text put in, the comparison weighs all the rest: size, room, wrapping and so on.
  now.text = before.wish.text;
  return now == before.wish;
}

}  // namespace

Text::Text() = default;
Text::~Text() = default;

void Text::SetText(std::string text) {
  if (text == m_text) return;
  m_text = std::move(text);
  MarkForRebuilding();
  GetObject().MarkForArranging();
}
void Text::SetSize(float size) {
  if (size == m_size) return;
  m_size = size;
  MarkForRebuilding();
  GetObject().MarkForArranging();
}
void Text::SetOutline(Color color) {
  // An edge takes no room in the layout, so unlike the setters above this asks for no arranging.
  if (color == m_outline) return;
  m_outline = color;
  MarkForRebuilding();
}

const Texture* Text::GetTexture() const { return &GetGlyphTexture(); }

const TextLayout& Text::GetLayout() const {
  Vec2 room = GetRect().Size();
  TextLayout::Wish wish{m_text, m_font, m_rich, m_size, m_shrink, m_lineHeight, room.x, room.y, m_wrap, m_align};
  // The rebuild count stands for what the wish can't show, such as other fonts after a change of
  // language.
  if (!m_layout || m_layoutRebuilds != GetRebuildCount() || m_layout->wish != wish) {
    TextLayout::Wish tried = wish;
    // 0 means that nothing rolls. Otherwise a text of size 40 that was shrunk to 31 is tried at 31
    // again, even if the new digits would fit at 33.
    const float before = m_layout && RollsOn(*m_layout, wish) ? m_layout->size : 0;
    if (before > 0) tried.size = before;
    m_layout = std::make_unique<TextLayout>(tried);
    if (m_layout->size < before) {  // then the next ones shall fit as well
      std::ranges::replace_if(tried.text, IsDigit, '0');
      tried.size = TextLayout(tried).size;
      tried.text = wish.text;
      m_layout = std::make_unique<TextLayout>(std::move(tried));
    }
    // The layout was perhaps made with another size or text. It must carry the true wish, or the
    // next call would find a difference and lay it out again.
    m_layout->wish = std::move(wish);
    m_layoutRebuilds = GetRebuildCount();
  }
  return *m_layout;
}

Vec2 Text::GetPreferredSize() const {
  // A layout of its own, with shrinking off and no height given, so the answer is for the full
  // size and m_layout stays as it is.
  return TextLayout({m_text, m_font, m_rich, m_size, 0, m_lineHeight, GetRect().width, 0, m_wrap, m_align}).room;
}

Vec2 Text::GetCorner() const {
  Rect rect = GetRect();
  // What the letters leave free, negative when they are larger than the rectangle; centred ones
  // then stand out equally on both sides. With 200 for 140 wide letters, 60 is left and they begin
  // 30 in.
  Vec2 left = rect.Size() - GetLayout().room;
  float x = m_align == TextAlign::left ? 0 : m_align == TextAlign::center ? 0.5f : 1;
  float y = m_stand == TextStand::top ? 0 : m_stand == TextStand::middle ? 0.5f : 1;
  return {rect.x + left.x * x, rect.Top() - left.y * y};
}

Vec2 Text::GetCaret(int byte) const {
  auto& layout = GetLayout();
  // A byte inside a letter gets the next stop, one behind the last stop gets the last. The layout
  // must have at least one stop.
  auto stop = std::ranges::find_if(layout.stops, [&](auto& one) { return one.byte >= byte; });
  if (stop == layout.stops.end()) --stop;
  return GetCorner() + Vec2{stop->pen.x, layout.capitals / 2 - stop->pen.y};
}

int Text::FindCaret(Vec2 place) const {
  auto& layout = GetLayout();
  Vec2 from = place - GetCorner();
  auto farness = [&](const TextLayout::Stop& stop) {  // the line counts before the letter
    // At size 40 and line height 1.15 a line is 46 high: 20 off its middle still rounds to 0
    // lines, 30 off to 1.
    float lines = std::round((layout.capitals / 2 - stop.pen.y - from.y) / (layout.size * m_lineHeight));
    return std::pair(std::abs(lines), std::abs(stop.pen.x - from.x));
  };
  return std::ranges::min_element(layout.stops, {}, farness)->byte;
}

void Text::OnFillMesh(Mesh& mesh) {
  auto& layout = GetLayout();
  auto* canvas = GetObject().GetInParents<Canvas>();
  float pixels = canvas ? canvas->GetScale() : 1;  // to the unit
  // Size 200 at 2 pixels to the unit would be 400 pixels; 1.5 is taken instead. The quads are
  // divided by the same number, so they keep their size on the screen.
  if (layout.size * pixels > kLargestPicture) pixels = kLargestPicture / layout.size;
  Vec2 corner = GetCorner();

  auto add = [&](const StandingLetter& letter, const GlyphEdge& edge, Color top, Color bottom) {
    auto& picture = FindGlyph(*letter.font, letter.glyph, layout.size * pixels, edge);
    if (picture.size.x <= 0) return;
    // Whole pixels keep the letters sharp.
    Vec2 pen{std::round((corner.x + letter.pen.x) * pixels), std::round((corner.y - letter.pen.y) * pixels)};
    Vec2 low = (pen + picture.corner) * (1 / pixels), size = picture.size * (1 / pixels);
    // The colour runs from the baseline to the top of the capitals. What hangs below has the
    // bottom colour, and the least height of 1 prevents a division by zero.
    float foot = pen.y / pixels, height = std::max(layout.capitals, 1.f);
    auto at = [&](float y) { return Lerp(bottom, top, std::clamp((y - foot) / height, 0.f, 1.f)); };
    mesh.AddQuad({low.x, low.y, size.x, size.y}, picture.uv, at(low.y + size.y), at(low.y));
  };

  auto* effect = GetObject().Get<Outline>();
  Color outline = effect && effect->IsRunning() ? effect->GetEffectColor() : m_outline;
  if (outline.a > 0) {
    outline = outline.Fade(m_color.a);
    GlyphEdge edge = EdgeFor(layout.size, pixels);
    // All edges go in before the first letter, so that no edge covers the face of its neighbour.
    // mesh.face then holds the index at which the faces begin.
    for (auto& letter : layout.letters) add(letter, edge, outline, outline);
    mesh.face = mesh.indices.size();
  }
  for (auto& letter : layout.letters) {
    Color own = letter.color.value_or(Color());
    add(letter, {}, GetColorAt(1) * own, GetColorAt(0) * own);
  }
}

}  // namespace engine
