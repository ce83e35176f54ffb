// Pages of pixels on the graphics card, by OpenGL's names for them. Each function works on the context of its thread.
#pragma once
#include <cstdint>

namespace engine {

using Page = unsigned;  // 0: none

Page MakePage(int width, int height);  // with room for pixels, but none yet
void PutPixels(Page page, int x, int y, int width, int height, const std::uint32_t* argb);  // premultiplied
void DeletePage(Page page);

}  // namespace engine
