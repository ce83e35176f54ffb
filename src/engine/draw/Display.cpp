#include "engine/draw/Display.h"

#include <SDL.h>
#include <cstdlib>
#include <fmt/format.h>

#include "engine/base/Log.h"
#include "engine/draw/Graphic.h"
#include "engine/platform/Device.h"

namespace engine {
namespace {

Display* g_display = nullptr;

// The shared page has a block for letters, whose last rows are white, and two for pages of sprites: the lower one below
// it, the other to its right. Smaller copies of both fill the corner that is left.
constexpr int kBlock = 2048, kLowBlock = 1024, kWhiteRows = 4;
constexpr int kSharedWidth = 2 * kBlock, kSharedHeight = kBlock + kLowBlock;
struct Block {
  int x, y, height;
  std::vector<std::pair<int, int>> smaller;  // where its copies stand
};
const Block kBlocks[]{
    {0, 0, kBlock, {}},
    {0, kBlock, kLowBlock, {{3072, 2560}, {3584, 2304}, {3840, 2048}}},
    {kBlock, 0, kBlock, {{2048, 2048}, {3072, 2048}, {3584, 2048}}},
};
constexpr int kAsLargeAsScreens = 1'500'000;  // pixels
constexpr int kMostSent = 1'000'000;  // pixels to the card in one frame; what would be one too many waits for the next

[[noreturn]] void Fail(const char* what) { throw std::runtime_error(fmt::format("{}: {}", what, SDL_GetError())); }

}  // namespace

Display* Display::Get() { return g_display; }

bool Display::HasScreen() {
#ifdef __linux__
  // Asked without need, the window systems' own libraries complain on the terminal.
  if (!std::getenv("DISPLAY") && !std::getenv("WAYLAND_DISPLAY")) return false;
#endif
  if (SDL_InitSubSystem(SDL_INIT_VIDEO)) return false;
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
  return true;
}

Display::Display(Options options)
    : m_shape(float(options.width) / float(options.height)), m_loadsAhead(options.loadsAhead) {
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

void Display::ComeForward() {
  if (SDL_GetWindowFlags(m_window) & SDL_WINDOW_MINIMIZED) SDL_RestoreWindow(m_window);
  SDL_RaiseWindow(m_window);
}

void Display::Say(const std::string& title, const std::string& text) {
  SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, title.c_str(), text.c_str(), nullptr);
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
  m_damage.SetSize(m_width, m_height);
  if (m_kept) SDL_DestroyTexture(std::exchange(m_kept, nullptr));
  m_isKept = false;
}

Vec2 Display::ToPicture(Vec2 point) const {
  int width = 1, height = 1, pixels = 1;
  SDL_GetWindowSize(m_window, &width, &height);
  SDL_GetRendererOutputSize(m_renderer, &pixels, nullptr);
  float density = float(pixels) / float(width);
  return {point.x * density - float(m_x), float(m_y + m_height) - point.y * density};
}

// ---------- textures

// A new page is emptied first, which takes longer than all else when screens change. So the last one that nobody needs
// any more stays for the next of its size: backgrounds are all alike.
SDL_Texture* Display::MakePage(int width, int height) {
  int spareWidth = 0, spareHeight = 0;
  if (m_spare) SDL_QueryTexture(m_spare, nullptr, nullptr, &spareWidth, &spareHeight);
  if (spareWidth == width && spareHeight == height) return std::exchange(m_spare, nullptr);
  SDL_Texture* page = SDL_CreateTexture(m_renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, width, height);
  if (!page) Fail("there is no room for a texture");
  // Colours are premultiplied, so light that is added is the same blend with an alpha of 0.
  auto mode =
      SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
                                 SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
  if (SDL_SetTextureBlendMode(page, mode)) Fail("this way of drawing can't blend");
  return page;
}

void Display::MakeSharedPage() {
  if (m_shared) return;
  m_shared = MakePage(kSharedWidth, kSharedHeight);
  std::vector<std::uint32_t> white(kBlock * kWhiteRows, 0xFFFFFFFF);
  SDL_Rect rows{0, kBlock - kWhiteRows, kBlock, kWhiteRows};
  SDL_UpdateTexture(m_shared, &rows, white.data(), kBlock * 4);
}

Display::Place Display::FindWhite() {
  MakeSharedPage();
  return {m_shared, false, true, 1, {{{0.25f, (kBlock - kWhiteRows / 2.f) / kSharedHeight}, {0, 0}}}};
}

void Display::Put(Place& place, int pageWidth, int pageHeight, int x, int y, const Pixels& pixels) {
  SDL_Rect area{x, y, pixels.width, pixels.height};
  SDL_UpdateTexture(place.page, &area, pixels.argb.data(), pixels.width * 4);
  Vec2 page{1 / float(pageWidth), 1 / float(pageHeight)};
  place.levels[place.levelCount++] = {Vec2{float(x), float(y)} * page,
                                      Vec2{float(pixels.width), float(pixels.height)} * page};
}

Display::Place Display::Find(const Texture& texture) {
  if (auto found = m_places.find(&texture); found != m_places.end()) return found->second;
  if (texture.IsFreed()) return {};
  if (m_loadsAhead) {
    texture.LoadAhead();
    if (!texture.IsReady() || m_sent > kMostSent) return m_isWaiting = true, Place{.isComing = true};
    m_sent += texture.GetWidth() * texture.GetHeight();
  }
  PictureLevels picture;
  Guard("a picture", [&] { picture = texture.Take(); });
  return m_places[&texture] = picture.levels.empty() ? Place{} : Put(texture, picture);
}

Display::Place Display::Put(const Texture& texture, const PictureLevels& picture) {
  Place place{.isOpaque = picture.isOpaque};
  auto& levels = picture.levels;
  const Pixels& pixels = levels.front();
  const auto use = texture.GetUse();
  for (int i = use == TextureUse::Letters ? 0 : 1; i <= (use == TextureUse::Letters ? 0 : 2); ++i) {
    const Block& block = kBlocks[i];
    if (use == TextureUse::Alone || m_blocks[i] || pixels.width > kBlock || pixels.height > block.height) continue;
    MakeSharedPage();
    m_blocks[i] = &texture;
    place.page = m_shared;
    Put(place, kSharedWidth, kSharedHeight, block.x, block.y, pixels);
    for (std::size_t k = 0; k < block.smaller.size() && k + 1 < levels.size(); ++k)
      Put(place, kSharedWidth, kSharedHeight, block.smaller[k].first, block.smaller[k].second, levels[k + 1]);
    return place;
  }
  // What fills screens is never drawn much smaller.
  if (picture.isOpaque && pixels.width * pixels.height >= kAsLargeAsScreens) {
    place.page = MakePage(pixels.width, pixels.height);
    Put(place, pixels.width, pixels.height, 0, 0, pixels);
    return place;
  }
  // The smaller copies stand to its right, behind a repetition of its last column: one, and the others below it.
  int x = pixels.width + 1, y = 0, width = x + (pixels.width + 1) / 2;
  place.page = MakePage(width, pixels.height);
  Put(place, width, pixels.height, 0, 0, pixels);
  SDL_Rect column{pixels.width, 0, 1, pixels.height};
  SDL_UpdateTexture(place.page, &column, &pixels.argb[std::size_t(pixels.width) - 1], pixels.width * 4);
  for (std::size_t level = 1; level < levels.size(); ++level) {
    Put(place, width, pixels.height, x, y, levels[level]);
    level == 1 ? y += levels[level].height : x += levels[level].width;
  }
  return place;
}

void Display::Forget(const Texture& texture) {
  auto found = m_places.find(&texture);
  if (found == m_places.end()) return;
  if (SDL_Texture* page = found->second.page; page && page != m_shared) {
    if (found->second.levelCount == 1) std::swap(page, m_spare);
    if (page) SDL_DestroyTexture(page);
  }
  for (auto& owner : m_blocks)
    if (owner == &texture) owner = nullptr;
  m_places.erase(found);
}

void Display::UpdateLetters(const Texture& texture, int x, int y, const Pixels& part) {
  if (m_blocks[0] != &texture) return;  // it is taken whole when it is first drawn
  SDL_Rect area{x, y, part.width, part.height};
  SDL_UpdateTexture(m_shared, &area, part.argb.data(), part.width * 4);
}

void Display::LoseTextures() {
  for (auto& [texture, place] : m_places)
    if (place.page && place.page != m_shared) SDL_DestroyTexture(place.page);
  if (m_shared) SDL_DestroyTexture(std::exchange(m_shared, nullptr));
  if (m_spare) SDL_DestroyTexture(std::exchange(m_spare, nullptr));
  if (m_kept) SDL_DestroyTexture(std::exchange(m_kept, nullptr));
  m_isKept = false;
  m_places.clear();
  std::ranges::fill(m_blocks, nullptr);
  Graphic::RebuildAll();
}

// ---------- a frame

// What changes all over is painted straight into the window. Once little changes, it is painted into a picture that is
// kept, and that is copied to the window.
std::vector<Area> Display::BeginFrame() {
  m_drawCalls = 0;
  SDL_RenderSetViewport(m_renderer, nullptr);
  SDL_SetRenderDrawColor(m_renderer, 0, 0, 0, 255);
  SDL_RenderClear(m_renderer);
  auto areas = m_damage.Take();
  int size = 0;
  for (const Area& area : areas) size += area.GetSize();
  const bool wasKept = std::exchange(m_isKept, size * 2 <= m_width * m_height && KeepPicture());
  if (!m_isKept || !wasKept) areas = {{0, 0, m_width, m_height}};
  const SDL_Rect place{m_x, m_y, m_width, m_height};
  m_isKept ? SDL_SetRenderTarget(m_renderer, m_kept) : SDL_RenderSetViewport(m_renderer, &place);
  return areas;
}

bool Display::KeepPicture() {
  if (m_kept) return true;
  m_kept = SDL_CreateTexture(m_renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET, m_width, m_height);
  if (!m_kept) return false;  // then all is painted always
  SDL_SetTextureBlendMode(m_kept, SDL_BLENDMODE_NONE);
  SDL_SetTextureScaleMode(m_kept, SDL_ScaleModeNearest);
  return true;
}

void Display::BeginArea(const Area& area) {
  SDL_Rect place{area.left, area.top, area.right - area.left, area.bottom - area.top};
  SDL_RenderSetClipRect(m_renderer, &place);
  SDL_RenderFillRect(m_renderer, &place);
}

void Display::EndFrame() {
  SDL_RenderSetClipRect(m_renderer, nullptr);
  if (!m_isKept) return;
  SDL_SetRenderTarget(m_renderer, nullptr);
  const SDL_Rect place{m_x, m_y, m_width, m_height};
  SDL_RenderCopy(m_renderer, m_kept, nullptr, &place);
}

void Display::Draw(SDL_Texture* page, std::span<const ScreenVertex> vertices, std::span<const int> indices) {
  auto& first = vertices.front();
  constexpr int kStep = sizeof(ScreenVertex);
  SDL_RenderGeometryRaw(m_renderer, page, &first.x, kStep, reinterpret_cast<const SDL_Color*>(&first.r), kStep,
                        &first.u, kStep, int(vertices.size()), indices.data(), int(indices.size()), 4);
  ++m_drawCalls;
}

void Display::Present() { SDL_RenderPresent(m_renderer); }

void Display::Finish() const {
  std::uint32_t pixel;
  SDL_Rect one{0, 0, 1, 1};
  SDL_RenderReadPixels(m_renderer, &one, SDL_PIXELFORMAT_ARGB8888, &pixel, 4);
}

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

#if defined(__has_feature)
#if __has_feature(address_sanitizer)
// The leak checker names a library only while it is loaded, and knows by their names the leaks that are not ours.
extern "C" int dlclose(void*) { return 0; }
#endif
#endif
