/*
 * Chooses a font for each letter and shapes text into glyphs in reading order. ShapeText answers
 * from a cache; for a new text ShapeAnew asks FriBidi for the levels, cuts the text where font or
 * level changes and gives each run to Font::Shape, which uses HarfBuzz. FreeType faces are opened
 * alongside for those who draw the glyphs. The fonts, the cache and the shaping buffer are shared
 * and have no locks, so calls must not overlap on several threads.
 */
#include "engine/letters/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include <algorithm>
#include <fribidi.h>
#include <hb.h>
#include <map>

#include "engine/base/Letters.h"
#include "engine/card/Rebuilding.h"
#include "engine/platform/Files.h"

namespace engine {
namespace {

struct ListedFont {
  std::string file;
  int face = 0;
  JSON_RECORD(ListedFont, file, face)
};
struct FontList {
  using ByLanguage = std::map<std::string, ListedFont>;  // and "default"
  // Each of the three needs a "default" entry unless it names the active language; otherwise at()
  // throws in Fonts::Get.
  ByLanguage title, number, card;
  std::vector<ListedFont> fallback;
  JSON_RECORD(FontList, title, number, card, fallback)
};

class Fonts {
 public:
  Fonts() {
    auto text = ReadResource("fonts/fonts.json");
    if (!text) throw std::runtime_error("The list of fonts is missing");
    m_list = FromJson<FontList>(*text);
  }

  const std::vector<const Font*>& Get(FontUse use) {
    auto& chain = m_chains[use];
    if (chain.empty()) {
      auto& byLanguage = use == FontUse::title ? m_list.title : use == FontUse::number ? m_list.number : m_list.card;
      auto own = byLanguage.find(m_language);
      chain.push_back(&Open(own == byLanguage.end() ? byLanguage.at("default") : own->second));
    }
    return chain;
  }

  // The fonts behind the first are opened when a letter asks for them: one of them is large.
  const Font& Find(FontUse use, char32_t code) {
    // Puts the language's own font at the front if the chain is still empty; the loop and the last
    // line rely on it.
    Get(use);
    auto& chain = m_chains[use];
    for (std::size_t i = 0; i <= m_list.fallback.size(); ++i) {
      // Place 0 is the language's own font, so place 1 takes fallback[0]. The chain grows by one
      // font at a time and stops at the first that has the letter.
      if (i == chain.size()) chain.push_back(&Open(m_list.fallback[i - 1]));
      if (chain[i]->Has(code)) return *chain[i];
    }
    // No font has it, so the first one shows its glyph for missing letters.
    return *chain.front();
  }

  void SetLanguage(const std::string& code) {
    m_language = code;
    // Only the chains go. The fonts stay in m_open, so that pointers to them in layouts and in the
    // glyph cache remain valid.
    m_chains.clear();
  }

 private:
  const Font& Open(const ListedFont& listed) {
    // The face is part of the key, since one file can hold several.
    auto& font = m_open[{listed.file, listed.face}];
    if (!font) {
      auto path = FindResource("fonts/" + listed.file);
      if (!path) throw std::runtime_error("The font " + listed.file + " is missing");
      font = std::make_unique<Font>(path->string(), listed.face);
    }
    return *font;
  }

  FontList m_list;
  std::string m_language = "en";
  std::map<std::pair<std::string, int>, std::unique_ptr<Font>> m_open;
  std::map<FontUse, std::vector<const Font*>> m_chains;
};

Fonts& TheFonts() {
  static Fonts fonts;
  return fonts;
}

FT_Library TheLibrary() {
  static FT_Library library = [] {
    FT_Library made = nullptr;
    if (FT_Init_FreeType(&made)) throw std::runtime_error("Fonts can't be drawn");
    return made;
  }();
  return library;
}

// The letter that begins at `at`, which moves on. Damaged bytes count one by one.
char32_t NextLetter(std::string_view text, std::size_t& at) {
  auto byte = static_cast<unsigned char>(text[at++]);
  // The first byte tells how many follow and which of its bits count. For C3 A9 one follows: 3,
  // then 3 << 6 | 0x29 = 0xE9, an é.
  int more = byte >= 0xF0 ? 3 : byte >= 0xE0 ? 2 : byte >= 0xC0 ? 1 : 0;
  char32_t code = more == 3 ? byte & 7u : more == 2 ? byte & 15u : more == 1 ? byte & 31u : byte;
  // A letter that is cut short ends before the next one begins and doesn't swallow it. At least
  // one byte is always taken, so the loops of the callers come to an end.
  for (; more > 0 && at < text.size() && !BeginsLetter(text[at]); --more) {
    code = code << 6 | (static_cast<unsigned char>(text[at++]) & 63u);
  }
  return code;
}

// For the byte at which each letter begins: odd levels are read from the right. None where all is read from the left.
std::vector<int> FindLevels(std::string_view text) {
  constexpr char32_t kHebrew = 0x590;  // what comes before it is read from the left
  std::vector<FriBidiChar> codes;
  std::vector<std::size_t> bytes;
  for (std::size_t at = 0; at < text.size();) {
    bytes.push_back(at);
    codes.push_back(NextLetter(text, at));
  }
  // Most texts end here, without the cost of FriBidi.
  if (std::ranges::none_of(codes, [](auto code) { return code >= kHebrew; })) return {};
  const auto count = FriBidiStrIndex(codes.size());
  std::vector<FriBidiCharType> types(codes.size());
  std::vector<FriBidiBracketType> brackets(codes.size());
  std::vector<FriBidiLevel> found(codes.size());
  fribidi_get_bidi_types(codes.data(), count, types.data());
  fribidi_get_bracket_types(codes.data(), count, types.data(), brackets.data());
  FriBidiParType side = FRIBIDI_PAR_ON;  // that of the first letter that has one
  // FriBidi returns the highest level plus one, or 0 when it fails. Up to 1 there is nothing but
  // level 0, which an empty result says as well.
  if (fribidi_get_par_embedding_levels_ex(types.data(), brackets.data(), count, &side, found.data()) <= 1) return {};
  // As long as the text in bytes, so that a byte offset finds its level; the bytes inside a letter
  // stay 0 and aren't asked for.
  std::vector<int> levels(text.size());
  for (std::size_t i = 0; i < codes.size(); ++i) levels[bytes[i]] = found[i];
  return levels;
}

bool IsSpace(char32_t code) {
  // Control characters and zero-width marks up to U+200F count as well: without a shape of their
  // own they would fail the test for width in Font::Has.
  return code <= ' ' || code == 0xA0 || (code >= 0x2000 && code < 0x2010) || code == 0x202F || code == 0x3000;
}

}  // namespace

Font::Font(const std::string& file, int face) {
  if (FT_New_Face(TheLibrary(), file.c_str(), face, &m_face))
    throw std::runtime_error("The font " + file + " is damaged");
  hb_blob_t* blob = hb_blob_create_from_file(file.c_str());
  hb_face_t* shapes = hb_face_create(blob, unsigned(face));
  m_shaper = hb_font_create(shapes);
  m_unitsPerEm = float(hb_face_get_upem(shapes));
  // The HarfBuzz font holds its own references to face and blob, so ours are given back here.
  hb_face_destroy(shapes);
  hb_blob_destroy(blob);
  hb_codepoint_t capital = 0;
  hb_glyph_extents_t extents{};
  // A font without an H keeps the 0.7 from the header. An H of 1434 units at 2048 to the em gives
  // the same 0.7.
  if (hb_font_get_nominal_glyph(m_shaper, 'H', &capital) && hb_font_get_glyph_extents(m_shaper, capital, &extents)) {
    m_capitals = float(extents.y_bearing) / m_unitsPerEm;
  }
}

Font::~Font() {
  hb_font_destroy(m_shaper);
  FT_Done_Face(m_face);
}

bool Font::Has(char32_t code) const {
  // Some fonts list letters that they never drew.
  hb_codepoint_t glyph = 0;
  hb_glyph_extents_t extents{};
  // A glyph of no width counts as lacking, so that Fonts::Find goes on to the next font. Where the
  // extents can't be had, the listing is believed.
  return hb_font_get_nominal_glyph(m_shaper, code, &glyph) &&
         (IsSpace(code) || !hb_font_get_glyph_extents(m_shaper, glyph, &extents) || extents.width != 0);
}

void Font::Shape(std::string_view text, int firstByte, int level, std::vector<Letter>& out) const {
  static hb_buffer_t* buffer = hb_buffer_create();
  hb_buffer_reset(buffer);
  hb_buffer_add_utf8(buffer, text.data(), int(text.size()), 0, int(text.size()));
  hb_buffer_guess_segment_properties(buffer);
  // The level decides the direction, not the guess, which knows this run alone and not the text
  // around it.
  hb_buffer_set_direction(buffer, level % 2 ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
  hb_shape(m_shaper, buffer, nullptr, 0);
  unsigned count = 0;
  auto* glyphs = hb_buffer_get_glyph_infos(buffer, &count);
  auto* places = hb_buffer_get_glyph_positions(buffer, &count);
  float em = 1 / m_unitsPerEm;
  // `out` may hold earlier runs, and the reversal at the end must leave those as they are.
  const auto first = out.size();
  int marks = 0;
  for (unsigned i = 0; i < count; ++i) {
    constexpr int kMostMarks = 3;  // on a letter: no language needs more, and a tower of them covers other lines
    const bool isMark = places[i].x_advance == 0;
    const bool isSameLetter = i > 0 && glyphs[i].cluster == glyphs[i - 1].cluster;
    // Counts glyphs without advance within one cluster. A letter with five marks counts 0, 1, 2,
    // 3, 4, 5, and the last two are left out.
    marks = (isSameLetter ? marks : 0) + isMark;
    if (isMark && marks > kMostMarks) continue;
    std::size_t at = glyphs[i].cluster;
    // HarfBuzz clusters are byte offsets here. A ligature gets the code of the letter at which its
    // cluster begins.
    char32_t code = NextLetter(text, at);
    out.push_back({this, glyphs[i].codepoint, code, firstByte + int(glyphs[i].cluster), float(places[i].x_offset) * em,
                   float(places[i].y_offset) * em, float(places[i].x_advance) * em, level});
  }
  if (level % 2) std::reverse(out.begin() + long(first), out.end());  // they came from the left
}

static std::vector<Letter> ShapeAnew(std::string_view text, FontUse use) {
  std::vector<Letter> letters;
  const auto levels = FindLevels(text);
  const Font* font = nullptr;
  std::size_t begin = 0;
  int level = 0;
  for (std::size_t at = 0; at < text.size();) {
    std::size_t here = at;
    char32_t code = NextLetter(text, at);
    // A line break goes with the current font, so it starts no run for lack of a glyph. At the
    // very beginning there is no font yet, and the break joins the run of the letter after it.
    const Font* wanted = code == '\n' ? font : &TheFonts().Find(use, code);
    const int itsLevel = levels.empty() ? 0 : levels[here];
    // In "Ab漢", if the third letter needs another font, bytes 0 to 2 are shaped here and the new
    // run begins at 2. The last run has no change behind it and is shaped after the loop.
    if (font && (wanted != font || itsLevel != level)) {
      font->Shape(text.substr(begin, here - begin), int(begin), level, letters);
      begin = here;
    }
    font = wanted, level = itsLevel;
  }
  // Reached with a text that is empty or has only line breaks.
  if (!font) font = &GetFirstFont(use);
  if (begin < text.size()) font->Shape(text.substr(begin), int(begin), level, letters);
  return letters;
}

// Screens that come again, lists that scroll and numbers that roll show the same texts over and over.
static std::map<FontUse, std::map<std::string, std::vector<Letter>, std::less<>>> g_shaped;

std::vector<Letter> ShapeText(std::string_view text, FontUse use) {
  constexpr std::size_t kMost = 1000;
  auto& shaped = g_shaped[use];
  if (auto known = shaped.find(text); known != shaped.end()) return known->second;
  // A full cache is emptied as a whole, which is harmless for callers because they get copies.
  if (shaped.size() >= kMost) shaped.clear();
  return shaped.emplace(text, ShapeAnew(text, use)).first->second;
}

const Font& GetFirstFont(FontUse use) { return *TheFonts().Get(use).front(); }

void SetTextLanguage(const std::string& code) {
  // The fonts change first, then the shaped texts that point to the old ones go, and the
  // rebuilding comes last so that it finds neither.
  TheFonts().SetLanguage(code);
  g_shaped.clear();
  RebuildAll();
}

}  // namespace engine
