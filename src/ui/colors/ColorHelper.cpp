#include "ui/colors/ColorHelper.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr std::string_view kDigits = "0123456789ABCDEF";

void AppendPart(std::string& text, float part) {
  const int value = std::clamp(int(std::nearbyint(part * 255)), 0, 255);
  text += kDigits[size_t(value / 16)];
  text += kDigits[size_t(value % 16)];
}

int HexToInt(char digit) {
  const auto found = kDigits.find(digit >= 'a' && digit <= 'f' ? char(digit - 'a' + 'A') : digit);
  return found == kDigits.npos ? -1 : int(found);
}

// Hue, saturation and value, each from 0 to 1.
struct Hsv {
  float h = 0, s = 0, v = 0;
};

Hsv ToHsv(engine::Color c) {
  const float high = std::max({c.r, c.g, c.b}), range = high - std::min({c.r, c.g, c.b});
  if (range == 0) return {0, 0, high};
  float hue = high == c.r ? (c.g - c.b) / range : high == c.g ? 2 + (c.b - c.r) / range : 4 + (c.r - c.g) / range;
  return {hue < 0 ? hue / 6 + 1 : hue / 6, range / high, high};
}

engine::Color FromHsv(Hsv color) {
  auto part = [&](float shift) {
    const float at = std::fmod(color.h * 6 + shift, 6.f);
    return color.v * (1 - color.s * std::clamp(std::min(at, 4 - at), 0.f, 1.f));
  };
  return {part(5), part(3), part(1)};
}

}  // namespace

std::string ColorHelper::RGBToHex(engine::Color color) {
  std::string text = "#";
  for (float part : {color.r, color.g, color.b}) AppendPart(text, part);
  return text;
}

std::string ColorHelper::RGBAToHex(engine::Color color) {
  std::string text = RGBToHex(color);
  AppendPart(text, color.a);
  return text;
}

engine::Color ColorHelper::HexToRGB(std::string_view text) {
  const size_t first = text.starts_with('#') ? 1 : 0;
  if (text.size() < first + 6 || std::ranges::any_of(text.substr(first), [](char c) { return HexToInt(c) < 0; }))
    return {};
  auto part = [&](size_t at) { return float(HexToInt(text[first + at]) * 16 + HexToInt(text[first + at + 1])) / 255; };
  return {part(0), part(2), part(4), text.size() == first + 8 ? part(6) : 1};
}

engine::Color ColorHelper::GetQLHighlight(engine::Color color) {
  constexpr float kWarm = 60;
  Hsv hsv = ToHsv(color);
  const float hue = hsv.h * 360;
  const float way = std::remainder(kWarm - hue, 360.f);
  return FromHsv({std::fmod(hue + way * 0.2f + 360, 360.f) / 360, hsv.s * 0.8f, 1});
}
