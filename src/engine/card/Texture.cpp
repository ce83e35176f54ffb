#include "engine/card/Texture.h"

#include <SDL_image.h>
#include <algorithm>
#include <condition_variable>
#include <future>
#include <mutex>
#include <png.h>
#ifdef __GLIBC__
#include <malloc.h>
#endif

#include "engine/base/Log.h"
#include "engine/card/Display.h"
#include "engine/card/Shrink.h"
#include "engine/draw/Graphic.h"

namespace engine {
namespace {
constexpr auto kFormat = SDL_PIXELFORMAT_ARGB8888;
constexpr std::uint32_t kLargestSide = 4096;  // a board full of larger ones from outside would take all memory

// Pictures on their way that nobody is going to show: who drops one doesn't wait for it.
std::vector<std::future<PictureLevels>> g_unwanted;

bool IsOver(const std::future<PictureLevels>& coming) {
  return coming.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

// Each picture takes up to 20 MB until it is done, so only two are made at once.
class Turn {
 public:
  Turn() {
    std::unique_lock lock(s_mutex);
    s_isFree.wait(lock, [] { return s_free > 0; });
    --s_free;
  }
  ~Turn() {
    const std::scoped_lock lock(s_mutex);
    ++s_free;
    s_isFree.notify_one();
  }

 private:
  static inline std::mutex s_mutex;
  static inline std::condition_variable s_isFree;
  static inline int s_free = 2;
};

struct FreeSurface {
  void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, FreeSurface>;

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
    if (length > bytes.size() - at - kFrame) return false;
    if (bytes.substr(at + 4, 4) == "IEND") return true;
    at += kFrame + length;
  }
  return false;
}

struct Size {
  std::uint32_t width = 0, height = 0;
  bool IsFair() const { return width > 0 && height > 0 && width <= kLargestSide && height <= kLargestSide; }
};

bool IsPng(std::string_view bytes) { return bytes.starts_with("\x89PNG"); }

// What a PNG or JPEG says about its size, which a few bytes can claim to be many gigabytes. None for all else.
Size ReadSize(std::string_view bytes) {
  auto number = [&](std::size_t at, int count) { return NumberAt(bytes, at, count); };
  if (IsPng(bytes)) return IsWholePng(bytes) ? Size{number(16, 4), number(20, 4)} : Size{};
  if (!bytes.starts_with("\xFF\xD8")) return {};
  for (std::size_t at = 2; number(at, 1) == 0xFF; at += 2 + number(at + 2, 2)) {
    while (number(at + 1, 1) == 0xFF) ++at;  // padding
    const auto kind = number(at + 1, 1);
    const bool isFrame = kind >= 0xC0 && kind <= 0xCF && kind != 0xC4 && kind != 0xC8 && kind != 0xCC;
    if (isFrame) return {number(at + 7, 2), number(at + 5, 2)};
  }
  return {};
}

// Straight into its place: a page of sprites takes 20 MB.
bool DecodePng(const std::string& bytes, Pixels& out) {
  png_image picture{.version = PNG_IMAGE_VERSION};
  if (!png_image_begin_read_from_memory(&picture, bytes.data(), bytes.size())) return false;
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
  const Size size = ReadSize(bytes);
  if (!size.IsFair()) return {};
  Pixels out{int(size.width), int(size.height), std::vector<std::uint32_t>(std::size_t(size.width) * size.height)};
  if (!(IsPng(bytes) ? DecodePng(bytes, out) : DecodeJpeg(bytes, out))) return {};
  void* const pixels = out.argb.data();
  const int pitch = out.width * 4;
  if (!premultiplied) SDL_PremultiplyAlpha(out.width, out.height, kFormat, pixels, pitch, kFormat, pixels, pitch);
  return out;
}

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
      out.argb.push_back((sum(0) >> 2 & kParts) | (sum(8) >> 2 & kParts) << 8);
    }
  }
  return out;
}

PictureLevels MakeLevels(Pixels picture, bool hasSmaller) {
  PictureLevels out;
  if (!picture.width) return out;
  out.isOpaque = std::ranges::all_of(picture.argb, [](std::uint32_t pixel) { return pixel >> 24 == 255; });
  // What fills screens is never drawn much smaller.
  constexpr int kAsLargeAsScreens = 900'000;
  hasSmaller &= !out.isOpaque || picture.width * picture.height < kAsLargeAsScreens;
  out.levels.push_back(std::move(picture));
  constexpr std::size_t kLevels = 4;
  while (hasSmaller && out.levels.size() < kLevels && out.levels.back().width > 1 && out.levels.back().height > 1)
    out.levels.push_back(HalveSize(out.levels.back()));
  return out;
}
}  // namespace

Pixels DecodePicture(const std::string& bytes) { return Decode(bytes, false); }
Pixels DecodePremultiplied(const std::string& bytes) { return Decode(bytes, true); }

std::string EncodePng(const Pixels& picture) {
  Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint32_t*>(picture.argb.data()), picture.width,
                                                     picture.height, 32, picture.width * 4, SDL_PIXELFORMAT_ARGB8888));
  std::string bytes(std::size_t(picture.width) * picture.height * 4 + 65536, '\0');
  SDL_RWops* file = SDL_RWFromMem(bytes.data(), int(bytes.size()));
  bool saved = surface && IMG_SavePNG_RW(surface.get(), file, 0) == 0;
  bytes.resize(saved ? std::size_t(SDL_RWtell(file)) : 0);
  SDL_RWclose(file);
  return bytes;
}

std::shared_ptr<Texture> Texture::Decode(std::string bytes) {
  // Its pixels are taken at the first drawing; later ones decode again, which is rare.
  auto first = std::make_shared<Pixels>(DecodePicture(bytes));
  if (!first->width) return nullptr;
  return std::make_shared<Texture>(first->width, first->height, [first, bytes = std::move(bytes)] {
    return first->width ? std::exchange(*first, {}) : DecodePicture(bytes);
  });
}

std::shared_ptr<Texture> Texture::Open(std::string bytes) {
  const Size size = ReadSize(bytes);
  if (!size.IsFair()) return nullptr;
  return std::make_shared<Texture>(int(size.width), int(size.height),
                                   [bytes = std::move(bytes)] { return FitToScreen(DecodePicture(bytes)); });
}

Texture::Texture(int width, int height, std::function<Pixels()> load, TextureUse use)
    : m_width(width), m_height(height), m_load(std::move(load)), m_use(use) {}

Texture::~Texture() { Free(); }

struct Texture::Coming {
  std::future<PictureLevels> levels;
};

void Texture::LoadAhead() const {
  if (!m_load || m_coming || m_use == TextureUse::Letters) return;
  static const int s_decoders = [] {  // before several threads want them
#ifdef __GLIBC__
    mallopt(M_MMAP_THRESHOLD, 1 << 18);  // else the system never gets back what was needed for pictures on their way
    mallopt(M_TRIM_THRESHOLD, 1 << 23);  // while a little is kept: fresh memory is slow
    mallopt(M_ARENA_MAX, 2);             // each keeps what its threads have given back
#endif
    return IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG);
  }();
  (void)s_decoders;
  m_coming = std::make_shared<Coming>(Coming{std::async(std::launch::async, [load = m_load] {
    const Turn turn;
    return MakeLevels(load(), true);
  })});
}

bool Texture::IsReady() const { return m_use == TextureUse::Letters || (m_coming && IsOver(m_coming->levels)); }

PictureLevels Texture::Take() const {
  if (auto coming = std::exchange(m_coming, nullptr)) return coming->levels.get();
  return m_load ? MakeLevels(m_load(), m_use != TextureUse::Letters) : PictureLevels();
}

void Texture::Free() {
  if (!std::exchange(m_load, nullptr)) return;
  std::erase_if(g_unwanted, IsOver);
  if (auto coming = std::exchange(m_coming, nullptr)) g_unwanted.push_back(std::move(coming->levels));
  if (Display* display = Display::Get()) display->GetPlaces().Forget(*this);
  Graphic::RebuildAll();
}

}  // namespace engine
