#include "engine/draw/Display.h"

#include <SDL.h>
#include <fmt/format.h>

#include "engine/draw/Graphic.h"
#include "engine/platform/Device.h"

namespace engine {
namespace {

Display* g_display = nullptr;

// The shared page is a square of four blocks; the last rows of the first one are white.
constexpr int kBlock = 2048, kWhiteRows = 4;

[[noreturn]] void Fail(const char* what) { throw std::runtime_error(fmt::format("{}: {}", what, SDL_GetError())); }

}  // namespace

Display* Display::Get() { return g_display; }

Display::Display(Options options) : m_shape(float(options.width) / float(options.height)) {
  if (g_display) throw std::logic_error("there is a display already");
  if (!options.visible) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengles2");
  SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
  SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
  if (SDL_InitSubSystem(SDL_INIT_VIDEO)) Fail("there is no display");
  unsigned flags = SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
  if (options.fullScreen) flags |= SDL_WINDOW_FULLSCREEN_DESKTOP;
  m_window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, options.width,
                              options.height, flags);
  if (m_window) {
    m_renderer =
        SDL_CreateRenderer(m_window, -1, SDL_RENDERER_ACCELERATED | (options.visible ? SDL_RENDERER_PRESENTVSYNC : 0));
  }
  if (!m_renderer) {
    if (m_window) SDL_DestroyWindow(m_window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    Fail("the display can't be drawn on");
  }
  g_display = this;
  UpdateSize();
}

Display::~Display() {
  g_display = nullptr;
  SDL_DestroyRenderer(m_renderer);  // with all its textures
  SDL_DestroyWindow(m_window);
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

// ---------- its size

void Display::Resize(int width, int height) {
  SDL_SetWindowSize(m_window, width, height);
  UpdateSize();
}

bool Display::IsFullScreen() const { return SDL_GetWindowFlags(m_window) & SDL_WINDOW_FULLSCREEN_DESKTOP; }
void Display::SetFullScreen(bool full) {
  SDL_SetWindowFullscreen(m_window, full ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
  UpdateSize();
}

void Display::UpdateSize() {
  int width = 1, height = 1;
  SDL_GetRendererOutputSize(m_renderer, &width, &height);
  m_width = std::min(width, int(std::lround(float(height) * m_shape)));
  m_height = std::min(height, int(std::lround(float(width) / m_shape)));
  m_x = (width - m_width) / 2, m_y = (height - m_height) / 2;
  auto& screen = TheScreen();
  screen.width = m_width, screen.height = m_height;
  screen.safeArea = {0, 0, m_width, m_height};
  m_damaged = true;
}

Vec2 Display::ToPicture(Vec2 point) const {
  int width = 1, height = 1, pixels = 1;
  SDL_GetWindowSize(m_window, &width, &height);
  SDL_GetRendererOutputSize(m_renderer, &pixels, nullptr);
  float density = float(pixels) / float(width);
  return {point.x * density - float(m_x), float(m_y + m_height) - point.y * density};
}

// ---------- textures

SDL_Texture* Display::MakePage(int width, int height) {
  SDL_Texture* page = SDL_CreateTexture(m_renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, width, height);
  if (!page) Fail("there is no room for a texture");
  // Colours are premultiplied, so light that is added is the same blend with an alpha of 0.
  auto mode =
      SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
                                 SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
  if (SDL_SetTextureBlendMode(page, mode)) Fail("this way of drawing can't blend");
  return page;
}

Display::Place Display::FindWhite() {
  if (!m_shared) {
    m_shared = MakePage(2 * kBlock, 2 * kBlock);
    std::vector<std::uint32_t> white(kBlock * kWhiteRows, 0xFFFFFFFF);
    SDL_Rect rows{0, kBlock - kWhiteRows, kBlock, kWhiteRows};
    SDL_UpdateTexture(m_shared, &rows, white.data(), kBlock * 4);
  }
  return {m_shared, {0.25f, (kBlock - kWhiteRows / 2.f) / (2 * kBlock)}, {0, 0}};
}

Display::Place Display::Find(const Texture& texture) {
  if (auto found = m_places.find(&texture); found != m_places.end()) return found->second;
  if (texture.IsFreed()) return {};
  Pixels pixels = texture.Load();
  if (!pixels.width) return m_places[&texture] = {};

  SDL_Rect area{0, 0, pixels.width, pixels.height};
  Place place{nullptr, {0, 0}, {1, 1}};
  if (texture.SharesPage() && pixels.width <= kBlock && pixels.height <= kBlock) {
    FindWhite();
    for (int block = 0; block < 4 && !place.page; ++block) {
      if (m_takenBlocks[block] || (block == 0 && pixels.height > kBlock - kWhiteRows)) continue;
      m_takenBlocks[block] = true;
      place.page = m_shared;
      area.x = block % 2 * kBlock, area.y = block / 2 * kBlock;
      place.uvOrigin = Vec2{float(area.x), float(area.y)} * (0.5f / kBlock);
      place.uvSize = Vec2{float(area.w), float(area.h)} * (0.5f / kBlock);
    }
  }
  if (!place.page) place.page = MakePage(area.w, area.h);
  SDL_UpdateTexture(place.page, &area, pixels.argb.data(), pixels.width * 4);
  return m_places[&texture] = place;
}

void Display::Forget(const Texture& texture) {
  auto found = m_places.find(&texture);
  if (found == m_places.end()) return;
  Place place = found->second;
  m_places.erase(found);
  if (!place.page) return;
  if (place.page != m_shared) return SDL_DestroyTexture(place.page);
  m_takenBlocks[int(place.uvOrigin.x * 2) + int(place.uvOrigin.y * 2) * 2] = false;
}

void Display::Update(const Texture& texture, int x, int y, const Pixels& part) {
  auto found = m_places.find(&texture);
  if (found == m_places.end() || !found->second.page) return;  // it is taken whole when it is first drawn
  Vec2 origin = found->second.uvOrigin * (2 * kBlock);
  if (found->second.page != m_shared) origin = {};
  SDL_Rect area{int(origin.x) + x, int(origin.y) + y, part.width, part.height};
  SDL_UpdateTexture(found->second.page, &area, part.argb.data(), part.width * 4);
}

void Display::LoseTextures() {
  for (auto& [texture, place] : m_places)
    if (place.page && place.page != m_shared) SDL_DestroyTexture(place.page);
  if (m_shared) SDL_DestroyTexture(std::exchange(m_shared, nullptr));
  m_places.clear();
  std::ranges::fill(m_takenBlocks, false);
  Graphic::RebuildAll();
}

// ---------- a frame

void Display::BeginFrame() {
  m_drawCalls = 0;
  SDL_RenderSetViewport(m_renderer, nullptr);
  SDL_SetRenderDrawColor(m_renderer, 0, 0, 0, 255);
  SDL_RenderClear(m_renderer);
  SDL_Rect area{m_x, m_y, m_width, m_height};
  SDL_RenderSetViewport(m_renderer, &area);
}

void Display::Draw(SDL_Texture* page, std::span<const ScreenVertex> vertices, std::span<const int> indices) {
  auto& first = vertices.front();
  constexpr int kStep = sizeof(ScreenVertex);
  SDL_RenderGeometryRaw(m_renderer, page, &first.x, kStep, reinterpret_cast<const SDL_Color*>(&first.r), kStep,
                        &first.u, kStep, int(vertices.size()), indices.data(), int(indices.size()), 4);
  ++m_drawCalls;
}

void Display::Present() { SDL_RenderPresent(m_renderer); }

Pixels Display::Read() const {
  Pixels out{m_width, m_height, std::vector<std::uint32_t>(std::size_t(m_width) * m_height)};
  SDL_Rect area{m_x, m_y, m_width, m_height};
  if (SDL_RenderReadPixels(m_renderer, &area, SDL_PIXELFORMAT_ARGB8888, out.argb.data(), m_width * 4)) {
    Fail("the picture can't be read");
  }
  for (auto& pixel : out.argb) pixel |= 0xFF000000;
  return out;
}

}  // namespace engine
