// A small screen in memory: a scene from a text, steps by hand, and the colours that came out.
#pragma once
#include <gtest/gtest.h>

#include "engine/card/Display.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/SceneFile.h"
#include "engine/scene/World.h"

class PictureTest : public testing::Test {
 protected:
  explicit PictureTest(int scale = 1) : display({.width = 200 * scale, .height = 100 * scale}) { AddDrawing(world); }

  // Lines of a scene file for what stands on the screen, whose units are pixels from its middle.
  void Show(const std::string& lines) {
    std::string text = "Screen: center\n  + Canvas referenceSize=200,100\n" + lines;
    for (auto& root : engine::ReadSceneText(text, "test")) screen = engine::Object::Enter(std::move(root));
    Step();
  }
  void Step() { world.Step(0.02f); }
  template <class T>
  T& Find(std::string_view name) {
    return *screen->FindChild(name)->Get<T>();
  }

  // 0xRRGGBB of the point, seen from the middle, y upwards.
  int At(int x, int y) {
    auto picture = engine::TakePicture(display);
    return int(picture.argb[std::size_t((49 - y) * picture.width + 100 + x)] & 0xFFFFFF);
  }

  engine::Display display;
  engine::World world;
  engine::Object* screen = nullptr;
};

// Drivers round in their own ways.
inline testing::AssertionResult IsColor(int seen, int wanted) {
  for (int shift : {0, 8, 16}) {
    if (std::abs((seen >> shift & 255) - (wanted >> shift & 255)) > 3) {
      return testing::AssertionFailure() << std::hex << seen << " is not " << wanted;
    }
  }
  return testing::AssertionSuccess();
}
#define EXPECT_COLOR(seen, wanted) EXPECT_TRUE(IsColor(seen, wanted))
#define ASSERT_COLOR(seen, wanted) ASSERT_TRUE(IsColor(seen, wanted))
