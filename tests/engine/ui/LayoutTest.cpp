/*
 * Checks where rows, columns, grids and fitters put things and how large they become. The tests
 * change a scene and ask for a rectangle right away, without a step between, so the arrangement
 * has to be brought up to date by the asking. The canvas has its origin in the middle and is 1920
 * wide, so its left edge is at -960.
 */
#include <gmock/gmock.h>

#include "Stage.h"
#include "engine/draw/Text.h"
#include "engine/ui/Layout.h"

using namespace engine;
using testing::ElementsAre;

namespace {

// The lower left corner and the size, in the canvas.
Rect Place(Object& object) {
  // The rectangle is relative to the object itself, so its corner is carried over into the canvas,
  // while the size is taken as it is.
  Rect rect = object.GetRect()->GetRect();
  Vec3 corner = object.ToWorld({rect.x, rect.y, 0});
  return {corner.x, corner.y, rect.width, rect.height};
}

}  // namespace

TEST(Layout, ARowPlacesItsChildrenAsSoonAsAnybodyAsks) {
  Stage stage(R"(
Icons: left 0,0 500x100
  + Row spacing=10 padding=20,30 fit
  Ground: fill
  A: left 50x50
  B: top 60x40
  C: tall 70x-20
)");
  // The width is 20 + 50 + 10 + 60 + 10 + 70 + 30 = 250, from padding, children and spacing; the
  // 500 in the text gives way to fit. Ground fills its parent and takes no place in the row.
  EXPECT_EQ(Place(stage["Icons"]), (Rect{-960, -50, 250, 100}));
  EXPECT_EQ(Place(stage["Ground"]), (Rect{-960, -50, 250, 100}));
  EXPECT_EQ(Place(stage["A"]), (Rect{-940, -25, 50, 50}));
  EXPECT_EQ(Place(stage["B"]), (Rect{-880, 10, 60, 40}));
  // A begins at -960 + 20, B 60 further and C another 70. C's height is the row's 100 less 20.
  EXPECT_EQ(Place(stage["C"]), (Rect{-810, -40, 70, 80}));

  stage["B"].SetActive(false);
  EXPECT_EQ(Place(stage["C"]).x, -880);
  stage["C"].SetSiblingIndex(0);
  // C now comes first at -940, and A follows after its 70 and the spacing of 10.
  EXPECT_EQ(Place(stage["A"]).x, -860);
  stage["A"].GetRect()->SetSizeDelta({100, 50});
  EXPECT_EQ(stage["Icons"].GetRect()->GetWidth(), 230);
  Object::Copy(stage["A"], &stage["Icons"]);
  // The copy adds its own 100 and a spacing of 10 to the 230.
  EXPECT_EQ(stage["Icons"].GetRect()->GetWidth(), 340);
  stage["A"].Destroy();
  EXPECT_EQ(stage["Icons"].GetRect()->GetWidth(), 230);
}

TEST(Layout, OneArrangementFollowsFromAnother) {
  Stage stage(R"(
Page: 500x10
  + Column fit spacing=5
  Title: wide 0x40
  Tiles: wide 0x10
    + Grid cell=100,50 spacing=20,10 fit
    T1
    T2
    T3
    T4
    T5
)");
  EXPECT_EQ(stage["Page"].GetRect()->GetHeight(), 40 + 5 + 2 * 50 + 10);
  // Four tiles take 460 of the 500 and a fifth would need 580, so T5 begins the second row. The
  // page is 155 high around the middle, which puts its lower edge at -77.5.
  EXPECT_EQ(Place(stage["T5"]), (Rect{-250, -77.5f, 100, 50}));
  stage["Page"].GetRect()->SetSizeDelta({250, 0});
  EXPECT_EQ(stage["Page"].GetRect()->GetHeight(), 40 + 5 + 3 * 50 + 2 * 10) << "now two tiles fit in a row";
}

TEST(Layout, SharesItsRoomOrPacksItsChildren) {
  Stage stage(R"(
Shared: 310x100
  + Row spacing=10 share
  A: tall
  B: tall
Packed: 300x100
  + Row pack=end
  C: 50x50
  D: 50x50
)");
  // The 310 less a spacing of 10 give 150 to each, so B begins at -155 + 150 + 10.
  EXPECT_EQ(Place(stage["B"]), (Rect{5, -50, 150, 100}));
  // Packed to the right end at 150, the two children of 50 begin at 50 and 100.
  EXPECT_EQ(Place(stage["C"]).x, 50);
}

TEST(Layout, AWordTakesTheRoomThatItNeedsAndNoMoreThanThereIs) {
  Stage stage(R"(
Ribbon: 10x78
  + Row fit padding=50,50
  Label: 10x78
    + Text text=Bay size=40 shrink=10
    + FitContent wide most=200
)");
  const float narrow = stage["Ribbon"].GetRect()->GetWidth();
  EXPECT_LT(narrow, 250);
  auto* label = stage["Label"].Get<Text>();
  label->SetText("The Bay of Northern Lights");
  // The longer text would need more, but the label stops at 200, and the padding adds 50 on either
  // side.
  EXPECT_EQ(stage["Ribbon"].GetRect()->GetWidth(), 300);
}

TEST(Layout, KeepsAShape) {
  struct Case {
    AspectMode mode;
    Vec2 size;
  };
  // The ratio is width to height. In a frame of 400 by 400 the picture fits inside at 400 by 200,
  // and covers it at 800 by 400.
  Case cases[] = {{AspectMode::none, {300, 300}},
                  {AspectMode::widthControlsHeight, {300, 150}},
                  {AspectMode::heightControlsWidth, {600, 300}},
                  {AspectMode::fitInParent, {400, 200}},
                  {AspectMode::envelopeParent, {800, 400}}};
  for (auto& [mode, size] : cases) {
    Stage stage("Frame: 400x400\n  Picture: 300x300\n    + AspectFitter ratio=2\n");
    stage.Get<AspectFitter>("Picture").SetMode(mode);
    EXPECT_EQ(stage["Picture"].GetRect()->GetSize(), size) << int(mode);
  }
  Stage stage("Frame: 400x400\n  Picture: 300x300\n    + AspectFitter ratio=2 mode=envelopeParent\n");
  EXPECT_EQ(stage["Picture"].GetRect()->GetWidth(), 800);
  stage["Frame"].GetRect()->SetSizeDelta({400, 500});
  // A change of the frame is enough: to cover a height of 500 the width has to be 1000.
  EXPECT_EQ(stage["Picture"].GetRect()->GetWidth(), 1000);
}
