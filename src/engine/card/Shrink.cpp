#include "engine/card/Shrink.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <utility>

namespace engine {
namespace {

constexpr float kLeastShare = 0.5f;
std::atomic<float> g_scale = 0;  // of the first screen, at least 1 once it has grown; 0 before there was one

// Of which pixels one of the smaller picture is made, in parts of 256.
struct Mix {
  std::size_t from[3];
  std::uint32_t parts[3];
  std::uint32_t Of(const std::uint32_t* argb, std::size_t step) const {
    constexpr std::uint32_t kColors = 0x00FF00FF, kHalf = 0x00800080;  // two of a pixel's four at a time
    std::uint32_t sums[2]{kHalf, kHalf};
    for (int i = 0; i < 3; ++i) {
      const std::uint32_t pixel = argb[from[i] * step];
      sums[0] += (pixel & kColors) * parts[i], sums[1] += (pixel >> 8 & kColors) * parts[i];
    }
    return (sums[0] >> 8 & kColors) | (sums[1] & ~kColors);
  }
};

std::vector<Mix> FindMixes(int from, int to) {
  std::vector<Mix> mixes;
  const double step = double(from) / to;
  for (int i = 0; i < to; ++i) {
    const double begin = i * step, end = begin + step;
    Mix mix;
    for (int k = 0; k < 3; ++k) {
      const int at = int(begin) + k;
      mix.from[k] = std::size_t(std::min(at, from - 1));
      mix.parts[k] = std::uint32_t(std::max(0., std::min(end, at + 1.) - std::max(begin, double(at))) / step * 256);
    }
    mix.parts[1] = 256 - mix.parts[0] - mix.parts[2];
    mixes.push_back(mix);
  }
  return mixes;
}

}  // namespace

int ShrinkSide(int side, float share) {
  return std::clamp(int(std::lround(float(side) * share)), (side + 1) / 2, side);
}

Pixels Shrink(Pixels picture, float share) {
  const int wide = ShrinkSide(picture.width, share), high = ShrinkSide(picture.height, share);
  const auto columns = FindMixes(picture.width, wide), rows = FindMixes(picture.height, high);
  const auto width = std::size_t(picture.width);
  std::vector<std::uint32_t> row(width);
  auto out = picture.argb.begin();  // in place: it never gets ahead of what is still to be read
  for (auto& mix : rows) {
    for (std::size_t x = 0; x < width; ++x) row[x] = mix.Of(&picture.argb[x], width);
    for (auto& column : columns) *out++ = column.Of(row.data(), 1);
  }
  picture.argb.erase(out, picture.argb.end());
  picture.argb.shrink_to_fit();  // it may have to wait for its screen
  picture.width = wide, picture.height = high;
  return picture;
}

bool FitPictures(float scale) {
  const float before = g_scale;
  if (scale <= before) return false;
  g_scale = before > 0 ? std::max(scale, 1.f) : scale;  // a window that is drawn larger would load them at every step
  return before > 0 && before < 1;
}

void ForgetScreens() { g_scale = 0; }

float GetPictureShare() {
  const float scale = g_scale;
  return scale > 0 ? std::clamp(scale, kLeastShare, 1.f) : 1;
}

Pixels FitToScreen(Pixels picture) {
  const float share = GetPictureShare();
  return picture.width > 0 && share < 1 ? Shrink(std::move(picture), share) : std::move(picture);
}

}  // namespace engine
