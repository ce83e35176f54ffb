#include "engine/card/Desk.h"

#include <SDL.h>
#include <algorithm>
#include <cstdlib>
#include <string_view>

#include "engine/base/Log.h"
#include "engine/platform/Device.h"
#include "engine/platform/Settings.h"

namespace engine {
namespace {

constexpr const char *kWidth = "window_width", *kState = "window_state";

bool FindAny() {
#ifdef __linux__
  // Asked without need, the window systems' own libraries complain on the terminal.
  if (!std::getenv("DISPLAY") && !std::getenv("WAYLAND_DISPLAY")) return false;
#endif
  return SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
}

// Where no window system answers, SDL draws into memory.
bool IsSeen() {
  const std::string_view driver = SDL_GetCurrentVideoDriver();
  return driver != "offscreen" && driver != "dummy";
}

// Wayland counts in larger points on a fine screen, whose first mode has all its pixels.
float FindDensity(int number, const SDL_Rect& screen) {
  SDL_DisplayMode finest{};
  const bool isKnown = SDL_GetCurrentVideoDriver() == std::string_view("wayland") && screen.w > 0 &&
                       SDL_GetDisplayMode(number, 0, &finest) == 0;
  return isKnown ? float(finest.w) / float(screen.w) : 1;
}

}  // namespace

std::optional<Desk> Desk::Find(int number) {
  if (!FindAny()) return {};
  std::optional<Desk> desk;
  SDL_Rect whole{}, room{};
  if (IsSeen() && SDL_GetDisplayBounds(number, &whole) == 0) {
    if (SDL_GetDisplayUsableBounds(number, &room)) room = whole;
    desk = {whole.w, whole.h, room.w, room.h, FindDensity(number, whole)};
  }
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
  return desk;
}

Window FitWindow(int width, const Desk& desk) {
  const Window usual;
  const auto heightOf = [&](int width) { return width * usual.height / usual.width; };
  if (width <= 0 || width > desk.roomWidth || heightOf(width) > desk.roomHeight)
    width = std::min({usual.width, desk.roomWidth * 9 / 10, desk.roomHeight * 9 / 10 * usual.width / usual.height});
  return {width, heightOf(width)};
}

Window RecallWindow(const Desk& desk) {
  int width = 0, state = 0;
  Guard("window", [&] { width = DeviceSettings().GetInt(kWidth), state = DeviceSettings().GetInt(kState); });
  Window window = FitWindow(width, desk);
  window.state = Window::State(std::clamp(state, 0, int(Window::State::FullScreen)));
  return window;
}

void ExpectWindow(const Window& window, const std::optional<Desk>& desk) {
  float scale = desk ? desk->density : 1;
  if (desk && window.state != Window::State::Plain)
    scale *= std::min(float(desk->width) / float(window.width), float(desk->height) / float(window.height));
  TheScreen().width = int(float(window.width) * scale);
  TheScreen().height = int(float(window.height) * scale);
}

void RememberWindow(const Window& window) {
  Guard("window", [&] {
    DeviceSettings().SetInt(kWidth, window.width);
    DeviceSettings().SetInt(kState, int(window.state));
  });
}

}  // namespace engine
