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
  if (SDL_InitSubSystem(SDL_INIT_VIDEO)) Fail("there is no display");
  unsigned flags = SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
  if (options.fullScreen) flags |= SDL_WINDOW_FULLSCREEN_DESKTOP;
  try {
    m_card = std::make_unique<Card>(options.title, options.width, options.height, flags);
  } catch (...) {
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    throw;
  }
  SDL_GL_SetSwapInterval(options.visible);
  g_display = this;
  UpdateSize();
  Graphic::RebuildAll();  // what an earlier display has drawn is gone
}

Display::~Display() {
  g_display = nullptr;
  m_card = nullptr;
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

// ---------- its size

void Display::Resize(int width, int height) {
  SDL_SetWindowSize(GetWindow(), width, height);
  UpdateSize();
}

bool Display::IsFullScreen() const { return SDL_GetWindowFlags(GetWindow()) & SDL_WINDOW_FULLSCREEN_DESKTOP; }
void Display::SetFullScreen(bool full) {
  SDL_SetWindowFullscreen(GetWindow(), full ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
  UpdateSize();
}

void Display::ComeForward() {
  if (SDL_GetWindowFlags(GetWindow()) & SDL_WINDOW_MINIMIZED) SDL_RestoreWindow(GetWindow());
  SDL_RaiseWindow(GetWindow());
}

void Display::Say(const std::string& title, const std::string& text) {
  SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, title.c_str(), text.c_str(), nullptr);
}

void Display::UpdateSize() {
  int width = 1, height = 1;
  SDL_GL_GetDrawableSize(GetWindow(), &width, &height);
  m_width = std::min(width, int(std::lround(float(height) * m_shape)));
  m_height = std::min(height, int(std::lround(float(width) / m_shape)));
  m_x = (width - m_width) / 2, m_y = (height - m_height) / 2;
  auto& screen = TheScreen();
  screen.width = m_width, screen.height = m_height;
  screen.safeArea = {0, 0, m_width, m_height};
  m_damage.SetSize(m_width, m_height);
  if (m_kept) DeletePage(m_kept);
  m_kept = MakePage(m_width, m_height);
}

Vec2 Display::ToPicture(Vec2 point) const {
  int width = 1, height = 1, pixels = 1;
  SDL_GetWindowSize(GetWindow(), &width, &height);
  SDL_GL_GetDrawableSize(GetWindow(), &pixels, nullptr);
  float density = float(pixels) / float(width);
  return {point.x * density - float(m_x), float(m_y + m_height) - point.y * density};
}

// ---------- textures

// A new page is emptied first, which takes longer than all else when screens change. So the last one that nobody needs
// any more stays for the next of its size: backgrounds are all alike.
Page Display::TakePage(int width, int height) {
  if (m_spare && m_spareWidth == width && m_spareHeight == height) return std::exchange(m_spare, 0);
  return MakePage(width, height);
}

void Display::MakeSharedPage() {
  if (m_shared) return;
  m_shared = TakePage(kSharedWidth, kSharedHeight);
  std::vector<std::uint32_t> white(kBlock * kWhiteRows, 0xFFFFFFFF);
  PutPixels(m_shared, 0, kBlock - kWhiteRows, kBlock, kWhiteRows, white.data());
}

Display::Place Display::FindWhite() {
  MakeSharedPage();
  return {m_shared, false, true, 1, {{{0.25f, (kBlock - kWhiteRows / 2.f) / kSharedHeight}, {0, 0}}}};
}

void Display::Put(Place& place, int pageWidth, int pageHeight, int x, int y, const Pixels& pixels) {
  PutPixels(place.page, x, y, pixels.width, pixels.height, pixels.argb.data());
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
    place.page = TakePage(pixels.width, pixels.height);
    Put(place, pixels.width, pixels.height, 0, 0, pixels);
    return place;
  }
  // The smaller copies stand to its right, behind a repetition of its last column: one, and the others below it.
  int x = pixels.width + 1, y = 0, width = x + (pixels.width + 1) / 2;
  place.page = TakePage(width, pixels.height);
  Put(place, width, pixels.height, 0, 0, pixels);
  std::vector<std::uint32_t> column;
  for (std::size_t i = std::size_t(pixels.width); i <= pixels.argb.size(); i += std::size_t(pixels.width))
    column.push_back(pixels.argb[i - 1]);
  PutPixels(place.page, pixels.width, 0, 1, pixels.height, column.data());
  for (std::size_t level = 1; level < levels.size(); ++level) {
    Put(place, width, pixels.height, x, y, levels[level]);
    level == 1 ? y += levels[level].height : x += levels[level].width;
  }
  return place;
}

void Display::Forget(const Texture& texture) {
  auto found = m_places.find(&texture);
  if (found == m_places.end()) return;
  if (Page page = found->second.page; page && page != m_shared) {
    if (found->second.levelCount == 1) {
      std::swap(page, m_spare);
      m_spareWidth = texture.GetWidth(), m_spareHeight = texture.GetHeight();
    }
    if (page) DeletePage(page);
  }
  for (auto& owner : m_blocks)
    if (owner == &texture) owner = nullptr;
  m_places.erase(found);
}

void Display::UpdateLetters(const Texture& texture, int x, int y, const Pixels& part) {
  if (m_blocks[0] != &texture) return;  // it is taken whole when it is first drawn
  PutPixels(m_shared, x, y, part.width, part.height, part.argb.data());
}

// ---------- a frame

std::vector<Area> Display::BeginFrame() {
  m_drawCalls = 0;
  m_card->DrawOnPage(m_kept, m_width, m_height);
  return m_damage.Take();
}

void Display::EndFrame() {
  int width = 1, height = 1;
  SDL_GL_GetDrawableSize(GetWindow(), &width, &height);
  if (width != m_width || height != m_height) {
    m_card->DrawOnWindow({0, 0, width, height});
    m_card->Clear();
  }
  m_card->DrawOnWindow(GetPlace());
  const auto corner = [&](int x, int y) {  // the picture begins below
    return ScreenVertex{float(x * m_width), float(y * m_height), 255, 255, 255, 255, float(x), float(1 - y)};
  };
  const ScreenVertex picture[]{corner(0, 0), corner(1, 0), corner(1, 1), corner(0, 0), corner(1, 1), corner(0, 1)};
  m_card->Draw(m_kept, picture, false);
}

void Display::Draw(Page page, std::span<const ScreenVertex> vertices, bool blends) {
  m_card->Draw(page, vertices, blends);
  ++m_drawCalls;
}

Pixels Display::Read() const {
  Pixels out{m_width, m_height, std::vector<std::uint32_t>(std::size_t(m_width) * std::size_t(m_height))};
  m_card->Read(GetPlace(), out.argb.data());
  return out;
}

}  // namespace engine

#if defined(__has_feature)
#if __has_feature(address_sanitizer)
// The leak checker names a library only while it is loaded, and knows by their names the leaks that are not ours.
extern "C" int dlclose(void*) { return 0; }
#endif
#endif
