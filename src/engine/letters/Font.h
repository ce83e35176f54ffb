// Fonts: which letters they have, how wide those are, what they look like. All measures are in ems, the size of the
// text, so that a text breaks at the same place on every screen.
#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/letters/TextStyle.h"

typedef struct FT_FaceRec_* FT_Face;
struct hb_font_t;

namespace engine {

class Font;
struct Letter {
  const Font* font;
  unsigned glyph;
  char32_t code;
  int byte;       // where it begins in the text
  float x, y;     // of the glyph, from the pen
  float advance;  // of the pen
  int level;      // odd where the text is read from the right
};

class Font {
 public:
  Font(const std::string& file, int face);  // throws when it can't be read
  ~Font();
  Font(const Font&) = delete;

  bool Has(char32_t code) const;
  float GetCapitals() const { return m_capitals; }  // the height of an H
  void Shape(std::string_view text, int firstByte, int level, std::vector<Letter>& out) const;
  FT_Face GetFace() const { return m_face; }

 private:
  FT_Face m_face = nullptr;
  hb_font_t* m_shaper = nullptr;
  float m_unitsPerEm = 1000, m_capitals = 0.7f;
};

// The letters of a text, in the order in which they are read, in the fonts of the active language; what the first font
// lacks comes from the others.
std::vector<Letter> ShapeText(std::string_view text, FontUse use);
const Font& GetFirstFont(FontUse use);
// The language whose fonts are taken, such as "ja" or "zh-CN". Texts that stand already follow.
void SetTextLanguage(const std::string& code);

}  // namespace engine
