// What is painted anew is only a part of the picture. It must look like all of it painted anew.
#include <future>

#include "engine/base/Random.h"
#include "engine/card/Damage.h"
#include "engine/draw/Image.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Sheet.h"

using namespace engine;

// Four pixels to a unit: the display has 800x400 pixels, while scenes still count in 200x100.
class DamageTest : public PictureTest {
 protected:
  DamageTest() : PictureTest(4) {}

  // How many pixels differ from a full repaint, which rounds each of its layers in its own way.
  int CountWrong() {
    // The order counts: Read fetches what the partial repaints have left, and has to do so before
    // TakePicture paints everything.
    const Pixels seen = display.Read(), whole = TakePicture(display);
    int wrong = 0;
    for (std::size_t i = 0; i < whole.argb.size(); ++i) {
      int most = 0;
      for (int shift : {0, 8, 16})
        most = std::max(most, std::abs(int(whole.argb[i] >> shift & 255) - int(seen.argb[i] >> shift & 255)));
      // A pixel is judged by its worst channel, and differences of up to 6 pass as rounding. Alpha
      // isn't compared.
      wrong += most > 6;
    }
    return wrong;
  }
};

// Either all over the screen, or mostly in front of what stands still.
class ChangingTest : public DamageTest, public testing::WithParamInterface<bool> {};
INSTANTIATE_TEST_SUITE_P(, ChangingTest, testing::Values(false, true));

// Makes, moves, turns, tints, reorders, hides and destroys things at random, with a fixed seed so
// that a failure repeats. The things sit under a mask with a group, in the open, or before
// everything, while a cover hides some of them, so the changes also meet clipping, fading and
// hidden parts.
TEST_P(ChangingTest, LooksLikeAFullRepaintWhateverChanges) {
  const bool isInFront = GetParam();
  Show(R"(
  Ground: fill
    + Image color=#204060
  View: center -30,0 100x80
    + Mask corner=20
    + CanvasGroup
    Inside: fill
  Free: fill
  Cover: center 30,0 110x80  # hides what changes below
    + Image color=#806040
  Front: fill
)");
  constexpr const char* kParents[]{"Inside", "Free", "Front"};
  SeededRandom random(7);
  std::vector<Handle<Object>> things;
  int copied = 0;  // frames
  for (int turn = 0; turn < (isInFront ? 1500 : 400); ++turn) {
    for (int change = random.Int(1, 4); change > 0; --change) {
      // When it is mostly about the front, five turns in six choose from the newest quarter: of 20
      // things, numbers 15 to 19. The older ones then stand still long enough to become ground.
      const int count = int(things.size()), first = isInFront && turn % 6 ? count * 3 / 4 : 0;
      Handle<Object> thing = things.empty() ? nullptr : things[std::size_t(random.Int(first, count))];
      const int what = random.Int(0, 10);
      // Destroyed things stay in the list, so a handle may turn out null; a new thing then takes
      // part in the change. The limit of 40 holds for the things made by choice, not for these.
      if (!thing || (what == 0 && things.size() < 40)) {
        thing = Object::Make("Thing", screen->FindChild(kParents[random.Int(0, 3)]));
        thing->GetRect()->SetSize({random.Float(2, 14), random.Float(2, 14)});
        thing->Add<Image>()->SetSprite(FindSprite("icons/crown"));
        things.push_back(thing);
      }
      // Not just for moving: 0 comes here too, so that a thing just made by choice gets a place of
      // its own.
      if (what <= 2) thing->GetRect()->SetAnchoredPosition({random.Float(-90, 90), random.Float(-45, 45)});
      if (what == 3) thing->SetRotation({0, 0, random.Float(0, 360)});
      if (what == 4) thing->Get<Image>()->SetColor({random.Float(0, 1), 1, 1, random.Float(0, 1)});
      if (what == 5) thing->SetSiblingIndex(0);
      if (what == 6) thing->SetActive(!thing->IsActive());
      if (what == 7) thing->SetParent(screen->FindChild(kParents[random.Int(0, 3)]), false);
      if (what == 8) thing->Destroy();
      // The group and its mask change rarely, as that touches everything inside.
      if (what == 9 && turn % 20 == 0) Find<CanvasGroup>("View").SetAlpha(random.Float(0, 1));
      if (what == 9 && turn % 20 == 1)
        screen->FindChild("View")->GetRect()->SetAnchoredPosition({random.Float(-40, 40), 0});
    }
    auto* cover = screen->FindChild("Cover");
    if (turn % 9 == 0) cover->GetRect()->SetAnchoredPosition({random.Float(-40, 40), 0});
    if (turn % 15 == 14) cover->SetActive(!cover->IsActive());
    Step();
    // Counts the frames that had a ground to build on. Without such frames the comparison would
    // prove nothing, hence the check at the end.
    copied += display.GetGround().GetCount() > 0;
    // Some frames later: the one after a full repaint is one, too.
    if (turn % (isInFront ? 50 : 8) == 7) {
      ASSERT_EQ(CountWrong(), 0) << "in turn " << turn;
    }
  }
  if (isInFront) {
    EXPECT_GT(copied, 100);
  }
}

// Moves, scales and changes a tile for some frames, then leaves it alone for a few, and compares
// with a full repaint once it rests. Both counters must grow, or the sheet would never have stood
// in for its things and the test would pass idly.
TEST_F(DamageTest, ASheetLooksAtRestAsIfItsThingsWereDrawn) {
  Show(R"(
  Ground: fill
    + Image color=#204060
  View: center 10,0 150x90
    + Mask
    Tile: center 60x40
      + Sheet
      + CanvasGroup
      Back: fill
        + Image color=#C08040 bottom=#402010
      Room: fill -10x-10
        + Mask corner=8
        Crown: center 20x20
          + Image sprite=icons/crown
      Star: 30,20 16x16
        + Image sprite=icons/star
  Front: -20,-10 30x30
    + Image color=#FFFFFF60
)");
  SeededRandom random(3);
  auto* tile = screen->FindChild("Tile");
  const auto& sheet = *tile->Get<Sheet>();
  int shownOnTheWay = 0, shownAtRest = 0;
  for (int turn = 0; turn < 60; ++turn) {
    const int what = random.Int(0, 8);
    const Vec2 way{random.Float(-3, 3), random.Float(-2, 2)};
    // Two times in three the size stays. Otherwise the factor applies anew in each frame: 1.03
    // over eight frames makes 1.27.
    const float growth = random.Int(0, 3) ? 1 : random.Float(0.97f, 1.03f);
    for (int frame = random.Int(1, 9); frame > 0; --frame) {
      const Vec2 place = tile->GetRect()->GetAnchoredPosition() + way;
      // At 120 a tile of 60 begins at 90, beyond the view's half width of 75, so it may leave the
      // view sideways and come back.
      tile->GetRect()->SetAnchoredPosition({std::clamp(place.x, -120.f, 120.f), std::clamp(place.y, -40.f, 40.f)});
      tile->SetScale(tile->GetScale() * growth);
      if (what == 0) Find<Image>("Star").SetColor({random.Float(0, 1), 1, 1, random.Float(0, 1)});
      if (what == 1) screen->FindChild("Crown")->GetRect()->SetAnchoredPosition(way * 5);
      if (what == 2) tile->SetRotation({0, 0, random.Float(0, 360)});
      if (what == 3) screen->FindChild("Room")->GetRect()->SetAnchoredPosition(way);
      // Frames count down, so 1 is the last one on the way: such a change happens once in a turn.
      if (what == 4 && frame == 1) screen->FindChild("Star")->SetSiblingIndex(random.Int(0, 3));
      if (what == 5 && frame == 1) screen->FindChild("Crown")->SetActive(!screen->FindChild("Crown")->IsActive());
      if (what == 6 && frame == 1) Find<CanvasGroup>("Tile").SetAlpha(float(random.Int(0, 3)) / 2);
      Step();
      shownOnTheWay += sheet.IsShown();
    }
    // Nothing changes in these frames, which gives the sheet time to settle before it is compared.
    for (int frame = random.Int(6, 9); frame > 0; --frame) Step();
    shownAtRest += sheet.IsShown();
    // An edge that stands aslant may just miss the middle of a pixel.
    ASSERT_LE(CountWrong(), 5) << "in turn " << turn << ", after " << what;
  }
  EXPECT_GT(shownOnTheWay, 10);
  EXPECT_GT(shownAtRest, 10);
}

TEST_F(DamageTest, WhatStandsBehindMovingLightMayComeAndGo) {
  Show(R"(
  Back: fill
    + Image color=#204060
  Shade: fill
    + Image color=#40000080
  Glow: fill
    + Image color=#00400080
  Box: 20x20
    + Image color=#FF0000
  Light: fill
    + Image
)");
  // The light gets another strength in each frame, from 0.1 to 0.32, so it is always being
  // repainted while what lies behind it can rest.
  const auto shine = [this] {
    for (int frame = 0; frame < 12; ++frame) {
      Find<Image>("Light").SetColor({1, 1, 1, 0.1f + 0.02f * float(frame)});
      Step();
    }
  };
  shine();
  // Back, Shade, Glow and Box are at rest, and Light is not among them.
  EXPECT_EQ(display.GetGround().GetCount(), 4);
  for (bool isThere : {false, true}) {
    screen->FindChild("Box")->SetActive(isThere);
    shine();
    EXPECT_GE(display.GetGround().GetCount(), 3);
    EXPECT_EQ(CountWrong(), 0) << isThere;
  }
}

TEST_F(DamageTest, WhatAWindowHidesIsPaintedOnceItHasGone) {
  Show(R"(
  Below: 20x20
    + Image color=#FF0000
  Window: 120x80
    + Image color=#204060
  Above: 20x20
    + Image color=#00FF00
)");
  const auto change = [this](const char* name) { Find<Image>(name).SetColor({0.5f, 0.5f, 0.5f, 1}); };
  Step();
  change("Below");
  Step();
  // The window is opaque and larger than Below, so a change underneath needs no drawing at all.
  EXPECT_EQ(display.GetDrawCalls(), 0);
  screen->FindChild("Below")->GetRect()->SetAnchoredPosition({5, 5});
  change("Above");
  Step();
  EXPECT_GT(display.GetDrawCalls(), 0);
  EXPECT_EQ(CountWrong(), 0);
  // Changed while hidden, and not touched again: when the window goes, the new colour and the
  // place set earlier must both appear, though nothing was painted when they changed.
  Find<Image>("Below").SetColor({1, 1, 0, 1});
  Step();
  screen->FindChild("Window")->SetActive(false);
  Step();
  EXPECT_EQ(CountWrong(), 0);
}

TEST_F(DamageTest, RaysLightEverySecondWedgeAndFadeOnTheirWay) {
  Show("  Rays: 98x98\n    + Rays\n");
  const Pixels picture = TakePicture(display);
  // Takes the angle in wedges, clockwise from the top, and the distance as a share of the way from
  // the middle to the edge. There are 28 wedges to a full turn, so 0.5 is the middle of the first,
  // and adding 1 leads into a dark one. 49 units at 4 pixels are the half width.
  const auto lightAt = [&](float wedges, float share) {
    const float angle = wedges * float(M_PI) / 14, reach = share * 49 * 4;
    const int x = 400 + int(reach * std::sin(angle)), y = 200 - int(reach * std::cos(angle));
    return int(picture.argb[std::size_t(y * picture.width + x)] & 255);
  };
  for (float wedge : {0.5f, 8.5f, 26.5f}) {
    // Three quarters of 255 here and one quarter further out.
    EXPECT_NEAR(lightAt(wedge, 0.325f), 191, 5) << wedge;
    EXPECT_NEAR(lightAt(wedge, 0.775f), 64, 5) << wedge;
    EXPECT_EQ(lightAt(wedge + 1, 0.325f), 0) << wedge;
  }
  for (int turn = 0; turn < 5; ++turn) {
    // Up to 28 degrees, while a wedge has just under 13, so the edges come to stand at several
    // slants.
    screen->FindChild("Rays")->SetRotation({0, 0, float(turn * 7)});
    Step();
    EXPECT_EQ(CountWrong(), 0) << turn;
  }
}

TEST_F(DamageTest, SeesWhatLiesBesideAGroundThatIsCutAtASlant) {
  Show(R"(
  Back: fill
    + Image color=#0000FF
  Spot: center 72.5,27.5 1x1
    + Image
  Disc: center 0,-160 400x400
    + Mask corner=200
    Ground: center 76,170 42x50
      + Image color=#00FF00
)");
  // The spot is 201 away from the middle of the disc, whose radius is 200, yet it lies within the
  // rectangle of Ground, which spans 55 to 97 and -15 to 35. If that rectangle counted as
  // covering, the spot would stay white.
  Find<Image>("Spot").SetColor({1, 0, 0, 1});
  Step();
  EXPECT_EQ(CountWrong(), 0);
}

TEST_F(DamageTest, KeepsTheLastPictureUntilTheNextIsWhole) {
  display.GetTextures().SetLoadsAhead(true);
  Show("  Ground: fill\n    + Image color=#0000FF\n  Box: fill\n    + RawImage\n");
  auto middle = [&] { return int(display.Read().argb[200 * 800 + 400] & 0xFFFFFF); };
  EXPECT_COLOR(middle(), 0xFFFFFF);

  std::promise<void> decoder;
  // The future is shared because load is copied into the texture, which a plain future would not
  // allow.
  auto load = [decoded = decoder.get_future().share()] {
    decoded.wait();
    return Pixels{8, 8, std::vector<std::uint32_t>(64, 0xFFFF0000)};
  };
  Find<Image>("Ground").SetColor({0, 1, 0, 1});
  Find<RawImage>("Box").SetTexture(std::make_shared<Texture>(8, 8, load));
  Step();
  // Ground has turned green, but the box's picture isn't decoded yet. The old frame has to stay as
  // a whole, without the green coming through.
  EXPECT_COLOR(middle(), 0xFFFFFF);
  decoder.set_value();
  while (middle() == 0xFFFFFF) Step();
  // The loop ends at the first colour other than white, so a frame with the green ground alone
  // would be caught here.
  EXPECT_COLOR(middle(), 0xFF0000);
}
