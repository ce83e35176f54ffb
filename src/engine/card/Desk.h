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
  float density = 1;                  // pixels for each of these points, as far as it is known before there is a window
  static std::optional<Desk> Find(int number = 0);  // of several screens; none: nobody would see a window
};

// So wide if that fits, and otherwise as large as can well be seen.
Window FitWindow(int width, const Desk& desk);
// As it was left, if that still fits.
Window RecallWindow(const Desk& desk);
void RememberWindow(const Window& window);
// Gives TheScreen the size that the window will have, for what is made ready while it opens.
void ExpectWindow(const Window& window, const std::optional<Desk>& desk);

}  // namespace engine
