/*
 * Checks which window is opened on a desk of a given size, which screen size pictures are then
 * prepared for, and that a display nobody serves yields no desk. A remembered window travels
 * through RememberWindow and RecallWindow inside a TempHome made anew for each case, so no case
 * sees the size left by another. TheScreen and the DISPLAY variable belong to the whole process,
 * so the tests that change them put them back.
 */
#include <cstdlib>
#include <gtest/gtest.h>

#include "engine/card/Desk.h"
#include "engine/platform/Device.h"
#include "kit/TempHome.h"

using namespace engine;

// Whoever looks for a screen also looks for the desktop's message bus, and its library keeps a text.
extern "C" const char* __lsan_default_suppressions() { return "leak:libdbus"; }

TEST(DeskTest, AWindowFitsItsScreenAndIsAsThePlayerLeftIt) {
  struct Case {
    const char* name;
    int left;  // as wide as the last one was; 0: there was none
    Desk desk;
    int width, height;
  } cases[]{
      {"a large screen", 0, {3840, 2160, 3840, 2120}, 1920, 1080},
      {"a small one: its bar and the window's title have room", 0, {1366, 768, 1366, 728}, 1164, 654},
      {"a narrow one", 0, {1024, 1280, 1024, 1280}, 921, 518},
      {"as it was left", 800, {1366, 768, 1366, 728}, 800, 450},
      {"larger than nine tenths, as the player wanted it", 1280, {1366, 768, 1366, 728}, 1280, 720},
      {"from a larger screen", 2560, {1366, 768, 1366, 728}, 1164, 654},
      {"damaged", -5, {1366, 768, 1366, 728}, 1164, 654},
  };
  // The small screen has 728 usable lines: nine tenths are 655.2, which at 16:9 makes 1164 wide
  // and, rounded down, 654 high.
  for (auto& [name, left, desk, width, height] : cases) {
    TempHome home;
    if (left) RememberWindow({left, left * 9 / 16, Window::State::FullScreen});
    const Window window = RecallWindow(desk);
    EXPECT_EQ(window.width, width) << name;
    EXPECT_EQ(window.height, height) << name;
    EXPECT_EQ(window.state, left ? Window::State::FullScreen : Window::State::Plain) << name;
  }
}

TEST(DeskTest, PicturesAreMadeReadyForThePixelsThatTheWindowWillHave) {
  const Screen before = TheScreen();
  const auto expect = [](const Window& window, const std::optional<Desk>& desk) {
    ExpectWindow(window, desk);
    return std::pair(TheScreen().width, TheScreen().height);
  };
  const Desk fine{1920, 1200, 1920, 1160, 2};
  EXPECT_EQ(expect({1280, 720}, {}), std::pair(1280, 720));
  EXPECT_EQ(expect({1280, 720}, fine), std::pair(2560, 1440));
  // Full screen takes the desk's 1920 units at 2 pixels each; the height is 2160 and not 2400
  // because the shape stays 16:9.
  EXPECT_EQ(expect({1280, 720, Window::State::FullScreen}, fine), std::pair(3840, 2160));
  TheScreen() = before;
}

TEST(DeskTest, NobodySeesAWindowOnAScreenThatDoesntAnswer) {
  const char* own = std::getenv("DISPLAY");
  // Copied, since setenv may invalidate what getenv returned.
  const std::string before = own ? own : "";
  setenv("DISPLAY", ":4711", true);
  EXPECT_FALSE(Desk::Find());
  own ? setenv("DISPLAY", before.c_str(), true) : unsetenv("DISPLAY");
}
