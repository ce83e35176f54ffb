// Texts with coloured words: "You won <color=#FFD646>250</color> coins".
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/Geometry.h"

namespace engine {

struct RichText {
  struct Mark {
    int plainByte;    // from here on
    int markupBytes;  // that have been left out before it
    std::optional<Color> color;
  };
  std::string plain;
  std::vector<Mark> marks;

  std::optional<Color> ColorAt(int plainByte) const;
  int ByteBefore(int plainByte) const;  // in the text with its markup
};

// What is no colour mark stays in the text.
RichText ReadRichText(const std::string& text);

}  // namespace engine
