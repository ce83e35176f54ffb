// What is read out of plain texts: parts of file names, and colours.
#pragma once
#include <string>
#include <string_view>

#include "engine/scene/Geometry.h"

class StringExtensions {
 public:
  // The last dot anywhere counts, also one in a folder's name.
  static std::string RemoveFileExtension(std::string_view self) { return std::string(self.substr(0, self.rfind('.'))); }
  static std::string GetFileExtension(std::string_view self) {
    auto dot = self.rfind('.');
    return dot == self.npos ? "" : std::string(self.substr(dot));
  }

  // Both throw at what is no hexadecimal digit.
  static float ColorComponentFrom(std::string_view self, std::size_t start, std::size_t length);
  // RGB, ARGB, RRGGBB or AARRGGBB, with or without a "#". Nothing at all for another length.
  static engine::Color ColorFromHexString(std::string_view self);
};
