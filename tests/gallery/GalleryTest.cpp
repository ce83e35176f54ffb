// The gallery played by pointer. Since all widgets are in it, this is also the test that they work together.
#include <gtest/gtest.h>

#include "engine/card/Display.h"
#include "engine/draw/Canvas.h"
#include "engine/sound/Mixer.h"
#include "engine/ui/Dispatch.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Slider.h"
#include "gallery/Gallery.h"
#include "kit/CapturedLog.h"
#include "kit/Tap.h"

using namespace engine;

class GalleryTest : public testing::Test {
 protected:
  GalleryTest() {
    Input::Get().Reset();
    AddDrawing(world);
    AddInput(world);
    world.LoadScene("Gallery");
    Wait();
  }
  ~GalleryTest() override {
    for (auto& line : log.Take())
      if (line.starts_with("error: ") || line.starts_with("warning: ")) ADD_FAILURE() << line;
  }

  void Wait(float seconds = 0.1f) {
    for (float passed = 0; passed < seconds; passed += 0.05f) world.Step(0.05f);
  }
  Object& Find(const std::string& path) {
    auto* object = FindInScope(*world.GetActiveScene().GetRoots().front(), path);
    if (!object) throw std::logic_error("there is no " + path);
    return *object;
  }
  void Tap(const std::string& path) {
    ::Tap(Find(path), [this] { Wait(); });
  }
  std::string Words(const std::string& path) { return Find(path).GetInChildren<Text>()->GetText(); }

  CapturedLog log;
  World world;
  Mixer mixer{Mixer::Output::None};
};

TEST_F(GalleryTest, EachTabOpensItsPageAloneInFewDrawCalls) {
  Display display({.width = 640, .height = 360});
  Object& pages = Find("Pages");
  for (int open = 0; open < pages.GetChildCount(); ++open) {
    Tap("Tabs/" + pages.GetChild(open)->GetName());
    for (int i = 0; i < pages.GetChildCount(); ++i)
      EXPECT_EQ(pages.GetChild(i)->IsActive(), i == open) << pages.GetChild(i)->GetName();
    EXPECT_LE(display.GetDrawCalls(), 40) << pages.GetChild(open)->GetName() << " mixes pages of textures";
  }
}

TEST_F(GalleryTest, WhatIsBoughtIsCounted) {
  Tap("TopBar/Coins/More");
  Tap("TopBar/Gems/More");
  EXPECT_EQ(Words("TopBar/Coins/Amount"), "1,285,000");
  EXPECT_EQ(Words("TopBar/Gems/Amount"), "330");
}

TEST_F(GalleryTest, TheMenuCoversTheScreenUntilItIsClosed) {
  Tap("TopBar/Menu");
  Wait(1);
  Tap("TopBar/Coins/More");
  EXPECT_EQ(Words("TopBar/Coins/Amount"), "1,284,500") << "below the veil";
  Tap("Screen/Menu/Panel/Music");
  EXPECT_TRUE(Find("MusicPlayer").Get<AudioSource>()->IsMuted());
  Tap("Screen/Menu/Panel/Done");
  Wait(1);
  Tap("TopBar/Coins/More");
  EXPECT_EQ(Words("TopBar/Coins/Amount"), "1,285,000");
}

TEST_F(GalleryTest, ControlsTakeWhatThePlayerWants) {
  Tap("Tabs/Controls");
  Tap("Pages/Controls/Left/Two");
  EXPECT_TRUE(Find("Pages/Controls/Left/Two").Get<Toggle>()->IsOn());
  Tap("Switches/Disabled");
  EXPECT_FALSE(Find("Switches/Disabled").Get<Toggle>()->IsOn());
  Tap("Left/Blue");
  EXPECT_FLOAT_EQ(Find("Left/Blue").Get<Slider>()->GetValue(), 0.5f);

  Tap("Left/Language");
  auto* second = Find("Choices").FindChild("Rows")->GetChild(2);
  second->Get<Toggle>()->OnPointerClick({});
  EXPECT_EQ(Words("Left/Language"), "Deutsch");
}

TEST_F(GalleryTest, EverySoundCanBeHeard) {
  Tap("Tabs/Sounds");
  Tap("EffectBoard/SoundButton");
  mixer.WaitForClips();
  Wait(0.2f);
  float loudest = 0;
  for (float sample : mixer.GetLastMix()) loudest = std::max(loudest, std::abs(sample));
  EXPECT_GT(loudest, 0.01f);
}
