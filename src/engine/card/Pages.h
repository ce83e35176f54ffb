// Pages of pixels on the graphics card, by OpenGL's names for them. Each function works on the context of its thread.
#pragma once
#include <bit>
#include <cstdint>

namespace engine {

using Page = unsigned;  // 0: none

Page MakePage(int width, int height);  // with room for pixels, but none yet
// For sides that are powers of two, software makes a shader of its own: 30 ms in the middle of a frame.
constexpr int AvoidPowerOfTwo(int side) { return std::has_single_bit(unsigned(side)) ? side + 1 : side; }
void PutPixels(Page page, int x, int y, int width, int height, const std::uint32_t* argb);  // premultiplied
void DeletePage(Page page);

}  // namespace engine
