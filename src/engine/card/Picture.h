// Pictures as pixels: from files, to files, and smaller.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/card/Shape.h"

namespace engine {

struct Pixels {
  int width = 0, height = 0;
  std::vector<std::uint32_t> argb;  // premultiplied, row by row from the top
};
// PNG or JPEG; nothing when the bytes are damaged or the picture is larger than any screen needs.
Pixels DecodePicture(const std::string& bytes);
Pixels DecodePremultiplied(const std::string& bytes);  // the same of a picture whose colours are premultiplied already
std::string EncodePng(const Pixels& picture);

// The size that the file's head names. 0 when it is larger than any screen needs: a damaged head can name gigabytes.
PixelSize ReadPictureSize(std::string_view bytes);
Pixels HalveSize(const Pixels& picture);

}  // namespace engine
