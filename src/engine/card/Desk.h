// The screen on which a window opens, and how the player left the window there the last time.
#pragma once
#include <optional>

namespace engine {

struct Window {
  enum class State { Plain, Maximized, FullScreen };
  int width = 1920, height = 1080;  // while it is plain
  State state = State::Plain;
};

struct Desk {
  int width = 0, height = 0;          // the whole screen
  int roomWidth = 0, roomHeight = 0;  // without the system's bars
  static std::optional<Desk> Find();  // none: nobody would see a window
};

// As it was left, if that still fits; at first as large as can well be seen.
Window RecallWindow(const Desk& desk);
void RememberWindow(const Window& window);

}  // namespace engine
