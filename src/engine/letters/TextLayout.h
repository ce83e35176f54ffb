// Where the letters of a text stand. Knows nothing of pixels.
#pragma once
#include <optional>

#include "engine/letters/Font.h"
#include "engine/scene/Geometry.h"

namespace engine {

struct StandingLetter {
  const Font* font;
  unsigned glyph;
  Vec2 pen;  // on the line that letters stand on; from the text's upper left corner, y downwards
  int byte;  // in the text as it was set
  std::optional<Color> color;
};

struct TextLayout {
  struct Wish {
    std::string text;
    FontUse font;
    bool isRich;
    float size, smallest, lineHeight, width, height;  // a width of 0 never wraps; a height of 0 is as high as need be
    bool wraps;
    TextAlign align;
    friend bool operator==(const Wish&, const Wish&) = default;
  };

  explicit TextLayout(Wish wish);

  Wish wish;
  float size = 0;      // what it came to
  Vec2 room;           // what it takes
  float capitals = 0;  // the height of capital letters
  std::vector<StandingLetter> letters;
  // Where a caret can stand: before each letter and at the end of each line.
  struct Stop {
    int byte;
    Vec2 pen;
  };
  std::vector<Stop> stops;

 private:
  struct Line {
    std::size_t begin, end;  // letters
    float width;             // in ems, without the spaces at its end
    bool tearsWord = false;  // of a language without spaces, since the word is longer than a line
  };
  std::vector<Line> BreakLines(float widthInEms) const;
  std::vector<Line> Balance(std::vector<Line> lines) const;
  std::vector<std::size_t> OrderFromLeft(std::size_t begin, std::size_t end) const;
  void Stand(const std::vector<Line>& lines);

  std::vector<Letter> m_shaped;
  bool m_isJapanese = false;
};

}  // namespace engine
