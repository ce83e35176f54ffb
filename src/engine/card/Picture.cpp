/*
 * Turns PNG and JPEG bytes into premultiplied ARGB pixels, writes pixels as PNG and halves
 * pictures. Decoding first reads the size from the head, allocates for exactly that, and then lets
 * a decoder fill the buffer if it finds the same size. Failures come back as empty Pixels or an
 * empty string.
 */
#include "engine/card/Picture.h"

#include <SDL_image.h>
#include <memory>
#include <png.h>
#include <string_view>

namespace engine {
namespace {

constexpr auto kFormat = SDL_PIXELFORMAT_ARGB8888;

struct FreeSurface {
  void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, FreeSurface>;

// Reads big-endian: the bytes 1 and 2 give 258. Those past the end count as 0, so callers may look
// beyond damaged data without checking.
std::uint32_t NumberAt(std::string_view bytes, std::size_t at, int count) {
  std::uint32_t value = 0;
  for (; count > 0; --count, ++at) value = value << 8 | (at < bytes.size() ? std::uint8_t(bytes[at]) : 0);
  return value;
}

// The decoder also takes a file that breaks off behind its pixels.
bool IsWholePng(std::string_view bytes) {
  constexpr std::size_t kMark = 8, kFrame = 12;  // a chunk's length, name and checksum
  for (std::size_t at = kMark; at + kFrame <= bytes.size();) {
    const std::size_t length = NumberAt(bytes, at, 4);
    // The loop's condition keeps this subtraction from going below 0, while adding a huge length
    // to the position could overflow on 32 bits.
    if (length > bytes.size() - at - kFrame) return false;
    if (bytes.substr(at + 4, 4) == "IEND") return true;
    at += kFrame + length;
  }
  return false;
}

bool IsPng(std::string_view bytes) { return bytes.starts_with("\x89PNG"); }

struct ToldSize {
  std::uint32_t width = 0, height = 0;
};
// None for what is neither PNG nor JPEG.
ToldSize ReadSize(std::string_view bytes) {
  auto number = [&](std::size_t at, int count) { return NumberAt(bytes, at, count); };
  // The mark takes 8 bytes, the first chunk's length and name another 8, so the width is at 16 and
  // the height at 20.
  if (IsPng(bytes)) return IsWholePng(bytes) ? ToldSize{number(16, 4), number(20, 4)} : ToldSize{};
  if (!bytes.starts_with("\xFF\xD8")) return {};
  // A segment's length counts its own two bytes but not the two of the marker: from 2, a length of
  // 16 leads to 20. Past the end NumberAt gives 0, which ends the loop.
  for (std::size_t at = 2; number(at, 1) == 0xFF; at += 2 + number(at + 2, 2)) {
    while (number(at + 1, 1) == 0xFF) ++at;  // padding
    const auto kind = number(at + 1, 1);
    // These kinds begin a frame, except C4, C8 and CC, which lie in the same range but hold no
    // size. The height comes before the width.
    const bool isFrame = kind >= 0xC0 && kind <= 0xCF && kind != 0xC4 && kind != 0xC8 && kind != 0xCC;
    if (isFrame) return {number(at + 7, 2), number(at + 5, 2)};
  }
  return {};
}

// Straight into its place: a page of sprites takes 20 MB.
bool DecodePng(const std::string& bytes, Pixels& out) {
  png_image picture{.version = PNG_IMAGE_VERSION};
  if (!png_image_begin_read_from_memory(&picture, bytes.data(), bytes.size())) return false;
  // The buffer was made for the size read earlier, so another one must not be written into it.
  // png_image_finish_read would free the decoder's state, but isn't reached here.
  if (int(picture.width) != out.width || int(picture.height) != out.height) return png_image_free(&picture), false;
  picture.format = PNG_FORMAT_BGRA;
  return png_image_finish_read(&picture, nullptr, out.argb.data(), 0, nullptr);
}

bool DecodeJpeg(const std::string& bytes, Pixels& out) {
  SDL_RWops* file = SDL_RWFromConstMem(bytes.data(), int(bytes.size()));
  Surface loaded(IMG_LoadJPG_RW(file));  // no other format: the one for drawings keeps memory of damaged ones
  SDL_RWclose(file);
  return loaded && loaded->w == out.width && loaded->h == out.height &&
         SDL_ConvertPixels(out.width, out.height, loaded->format->format, loaded->pixels, loaded->pitch, kFormat,
                           out.argb.data(), out.width * 4) == 0;
}

// Pages of the atlas come premultiplied, all other pictures don't.
Pixels Decode(const std::string& bytes, bool premultiplied) {
  const PixelSize size = ReadPictureSize(bytes);
  if (!size.width) return {};
  // Allocated only after ReadPictureSize has limited both sides: at most 4096 x 4096 pixels, or 64
  // MB.
  Pixels out{size.width, size.height, std::vector<std::uint32_t>(std::size_t(size.width) * std::size_t(size.height))};
  if (!(IsPng(bytes) ? DecodePng(bytes, out) : DecodeJpeg(bytes, out))) return {};
  void* const pixels = out.argb.data();
  const int pitch = out.width * 4;
  if (!premultiplied) SDL_PremultiplyAlpha(out.width, out.height, kFormat, pixels, pitch, kFormat, pixels, pitch);
  return out;
}

}  // namespace

PixelSize ReadPictureSize(std::string_view bytes) {
  constexpr std::uint32_t kLargestSide = 4096;  // a board full of larger ones from outside would take all memory
  const auto [width, height] = ReadSize(bytes);
  // Compared while still unsigned, so that a side above the range of int can't turn negative and
  // pass.
  if (width == 0 || height == 0 || width > kLargestSide || height > kLargestSide) return {};
  return {int(width), int(height)};
}

Pixels DecodePicture(const std::string& bytes) { return Decode(bytes, false); }
Pixels DecodePremultiplied(const std::string& bytes) { return Decode(bytes, true); }

std::string EncodePng(const Pixels& picture) {
  // The surface borrows the pixels instead of copying them, so the picture has to outlive it.
  Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint32_t*>(picture.argb.data()), picture.width,
                                                     picture.height, 32, picture.width * 4, SDL_PIXELFORMAT_ARGB8888));
  // Room for the raw pixels and 64 KB more, as PNG adds heads and may not shrink noisy data. 100 x
  // 100 pixels get 105536 bytes, cut afterwards to what was written.
  std::string bytes(std::size_t(picture.width) * picture.height * 4 + 65536, '\0');
  SDL_RWops* file = SDL_RWFromMem(bytes.data(), int(bytes.size()));
  bool saved = surface && IMG_SavePNG_RW(surface.get(), file, 0) == 0;
  bytes.resize(saved ? std::size_t(SDL_RWtell(file)) : 0);
  SDL_RWclose(file);
  return bytes;
}

// Each new pixel is the rounded mean of a 2 x 2 block. An odd last row or column is dropped: a
// width of 5 becomes 2.
Pixels HalveSize(const Pixels& from) {
  Pixels out{from.width / 2, from.height / 2, {}};
  out.argb.reserve(std::size_t(out.width) * std::size_t(out.height));
  for (int y = 0; y < out.height; ++y) {
    auto* upper = &from.argb[std::size_t(2 * y) * std::size_t(from.width)];
    auto* lower = upper + from.width;
    for (int x = 0; x < out.width; ++x, upper += 2, lower += 2) {
      // Two parts of a colour at a time.
      constexpr std::uint32_t kParts = 0x00FF00FF, kHalf = 0x00020002;
      auto sum = [&](int shift) {
        return (upper[0] >> shift & kParts) + (upper[1] >> shift & kParts) + (lower[0] >> shift & kParts) +
               (lower[1] >> shift & kParts) + kHalf;
      };
      // Each part has 16 bits for its sum, at most 4 * 255 + 2 = 1022, so none spills into its
      // neighbour. 10, 20, 30 and 41 give 103 >> 2 = 25. The mask removes bits that the shift
      // moves down from the upper part.
      out.argb.push_back((sum(0) >> 2 & kParts) | (sum(8) >> 2 & kParts) << 8);
    }
  }
  return out;
}

}  // namespace engine
