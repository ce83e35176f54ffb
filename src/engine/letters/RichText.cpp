/*
 * Takes the colour marks out of a text and notes where each stood, so that a plain byte can still
 * be led back to its colour and to its place in the marked text.
 */
#include "engine/letters/RichText.h"

#include "engine/scene/Geometry.h"

namespace engine {
namespace {

constexpr std::string_view kBegin = "<color=", kEnd = "</color>";

std::optional<Color> ReadColor(std::string_view text) {
  try {
    return FromJson<Color>("\"" + std::string(text) + "\"");
  } catch (const JsonError&) {
    return {};
  }
}

}  // namespace

RichText ReadRichText(const std::string& text) {
  RichText out;
  // The bottom entry stands for no colour and is never popped, so back() is always there; an end
  // without a beginning stays in the text.
  std::vector<std::optional<Color>> open{std::nullopt};
  std::size_t leftOut = 0;
  for (std::size_t at = 0; at < text.size();) {
    std::string_view rest = std::string_view(text).substr(at);
    std::size_t length = 0;
    if (rest.starts_with(kEnd) && open.size() > 1) {
      open.pop_back();
      length = kEnd.size();
    } else if (rest.starts_with(kBegin)) {
      std::size_t close = rest.find('>');
      auto color = ReadColor(rest.substr(kBegin.size(), close == rest.npos ? 0 : close - kBegin.size()));
      if (color) {
        open.push_back(color);
        length = close + 1;
      }
    }
    if (!length) {
      out.plain += text[at++];
      continue;
    }
    at += length, leftOut += length;
    out.marks.push_back({int(out.plain.size()), int(leftOut), open.back()});
  }
  return out;
}

std::optional<Color> RichText::ColorAt(int byte) const {
  std::optional<Color> color;
  for (auto& mark : marks)
    if (mark.plainByte <= byte) color = mark.color;
  return color;
}

// When 15 bytes of mark stand before plain byte 8, that byte was byte 23 in the marked text.
int RichText::ByteBefore(int byte) const {
  int leftOut = 0;
  for (auto& mark : marks)
    if (mark.plainByte <= byte) leftOut = mark.markupBytes;
  return byte + leftOut;
}

}  // namespace engine
