/*
 * Turns encoded pictures into premultiplied ARGB pixels and back, and keeps a texture as a
 * function that can supply its pixels again. Both public decoders share one helper and differ in
 * whether it multiplies the colours or copies them. An empty m_load is the mark of a freed
 * texture.
 */
#include "engine/draw/Texture.h"

#include <SDL_image.h>

#include "engine/base/Log.h"
#include "engine/draw/Display.h"
#include "engine/draw/Graphic.h"

namespace engine {
namespace {
constexpr int kLargestSide = 8192;

struct FreeSurface {
  void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, FreeSurface>;

bool IsTooLarge(const SDL_Surface& surface) { return surface.w > kLargestSide || surface.h > kLargestSide; }

// Pages of the atlas come premultiplied, all other pictures don't.
Pixels Decode(const std::string& bytes, bool premultiplied) {
  // The stream only borrows the bytes; the 1 has SDL_image close it, also on failure.
  Surface loaded(IMG_Load_RW(SDL_RWFromConstMem(bytes.data(), int(bytes.size())), 1));
  // Pixels of width 0 are the sign of failure that Texture::Decode looks for.
  if (!loaded || IsTooLarge(*loaded)) return {};
  Surface picture(SDL_ConvertSurfaceFormat(loaded.get(), SDL_PIXELFORMAT_ARGB8888, 0));
  if (!picture) return {};
  Pixels out{picture->w, picture->h, std::vector<std::uint32_t>(std::size_t(picture->w) * picture->h)};
  if (premultiplied) {
    // Row by row, because SDL may pad its rows (pitch) while those of `out` lie close together.
    for (int y = 0; y < out.height; ++y) {
      auto* row = static_cast<const char*>(picture->pixels) + std::size_t(y) * picture->pitch;
      std::memcpy(&out.argb[std::size_t(y) * out.width], row, std::size_t(out.width) * 4);
    }
  } else {
    SDL_PremultiplyAlpha(out.width, out.height, SDL_PIXELFORMAT_ARGB8888, picture->pixels, picture->pitch,
                         SDL_PIXELFORMAT_ARGB8888, out.argb.data(), out.width * 4);
  }
  return out;
}
}  // namespace

Pixels DecodePicture(const std::string& bytes) { return Decode(bytes, false); }
Pixels DecodePremultiplied(const std::string& bytes) { return Decode(bytes, true); }

std::string EncodePng(const Pixels& picture) {
  // The surface borrows the pixels and they are written premultiplied as they are, so
  // DecodePremultiplied is what reads them back unchanged.
  Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint32_t*>(picture.argb.data()), picture.width,
                                                     picture.height, 32, picture.width * 4, SDL_PIXELFORMAT_ARGB8888));
  // Room for the raw pixels and 64 KiB more: 10 by 10 pixels get 400 + 65536 bytes. The string is
  // then cut to what was written, or to nothing on failure.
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
  // The pixels sit behind a shared pointer because the function must be copyable and yet empty
  // them. The exchange leaves width 0, which sends the next call to the bytes.
  return std::make_shared<Texture>(first->width, first->height, [first, bytes = std::move(bytes)] {
    return first->width ? std::exchange(*first, {}) : DecodePicture(bytes);
  });
}

Texture::Texture(int width, int height, std::function<Pixels()> load, TextureUse use)
    : m_width(width), m_height(height), m_load(std::move(load)), m_use(use) {}

Texture::~Texture() { Free(); }

void Texture::Free() {
  // The exchange makes a second call do nothing, so the destructor may follow an earlier Free.
  if (!std::exchange(m_load, nullptr)) return;
  if (Display* display = Display::Get()) display->Forget(*this);
  Graphic::RebuildAll();
}

}  // namespace engine
