// Colours as texts like "#FF8000", and back.
#pragma once
#include <string>
#include <string_view>

#include "engine/scene/Geometry.h"

class ColorHelper {
 public:
  static std::string RGBToHex(engine::Color color);
  static std::string RGBAToHex(engine::Color color);
  // With or without the "#"; nine characters hold the alpha, too. White when the text is no colour.
  static engine::Color HexToRGB(std::string_view text);
  static engine::Color GetQLHighlight(engine::Color color);  // lighter, warmer
};
