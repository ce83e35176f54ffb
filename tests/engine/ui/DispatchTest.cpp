/*
 * Sends presses, moves and keys to a small scene and compares which objects hear of them and in
 * what order. Stage builds the scene from a text and turns names into places on the screen. Ear
 * notes each event under its object's name, and Ear::Take returns the notes and empties them, so
 * each check covers what came since the last one. The screen's middle is at 960, 540, and objects
 * without a place of their own lie there.
 */
#include <gmock/gmock.h>

#include "Stage.h"
#include "engine/ui/Selectable.h"

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

// Two bells side by side, one inside of a scroll area.
constexpr const char* kBells = R"(
List: 800x400
  + Graphic
  + DragEar
  Bell: 0,0 200x100
    + Ear
    Picture: 0,0 100x50
      + Graphic
    Words: 0,0 10x10
      + Graphic
  Other: 300,0 100x100
    + Ear
    + Graphic
)";

TEST(Dispatch, TheNearestListenerAboveTheFrontMostGraphicHearsAPress) {
  Stage stage(kBells);
  // Picture has no Ear itself, so the press goes up to Bell. The place is off the middle because
  // Words lies in front there.
  stage.Click(stage.At("Picture", 0.2f));
  EXPECT_THAT(Ear::Take(), ElementsAre("Bell enter", "Bell down", "Bell up", "Bell click"));
  // Bell has no Graphic, and this place is outside of its Picture. The pointer meets List behind
  // it, so Bell is left.
  stage.Down(stage.At("Bell", 0.1f));
  EXPECT_THAT(Ear::Take(), ElementsAre("Bell leave")) << "nothing of it is drawn there";
}

TEST(Dispatch, APressKeepsThePointerToItself) {
  Stage stage("Bell: -100,0 100x100\n  + Ear\n  + Graphic\nOther: 100,0 100x100\n  + Ear\n  + Graphic\n");
  stage.Down(stage.At("Bell"));
  // Other hears nothing while the press lasts, although the pointer is over it. Released there,
  // Bell gets its up but no click.
  stage.Move(stage.At("Other"));
  stage.Up(stage.At("Other"));
  EXPECT_THAT(Ear::Take(), ElementsAre("Bell enter", "Bell down", "Bell leave", "Bell up"));
  stage.Move(stage.At("Other"));
  EXPECT_THAT(Ear::Take(), ElementsAre("Other enter"));
  stage["Other"].SetActive(false);
  stage.Step();
  EXPECT_THAT(Ear::Take(), ElementsAre("Other leave")) << "things also move below a pointer that rests";
}

TEST(Dispatch, ADragTakesThePressAway) {
  Stage stage(kBells);
  Vec2 start = stage.At("Other");
  stage.Down(start);
  // Five units are too few to count as a drag, while the 40 below are enough.
  stage.Move(start + Vec2{5, 0});
  EXPECT_THAT(Ear::Take(), ElementsAre("Other enter", "Other down")) << "a finger is never quite still";
  stage.Move(start + Vec2{40, 0});
  // Back at the start, yet there is no click: once the drag has begun, the press is over for Other
  // and List has the pointer.
  stage.Up(start);
  EXPECT_THAT(Ear::Take(), ElementsAre("Other up", "List drag begin", "List drag", "List drag end"));
}

TEST(Dispatch, WhatIsGoneOrOffHearsNothingMoreOfAPress) {
  Stage stage(kBells);
  // Bell destroys itself in the middle of its own event, so what follows must not reach for it
  // again.
  stage.Get<Ear>("Bell").whenDown = [&] { stage["Bell"].Destroy(); };
  stage.Click(stage.At("Picture"));
  EXPECT_THAT(Ear::Take(), ElementsAre("Bell enter", "Bell down"));

  stage.Down(stage.At("Other"));
  stage["Other"].SetActive(false);
  Ear::Take();
  // This is where Other was, 300 to the right of the middle. It gets its leave, but neither an up
  // nor a click.
  stage.Up({1260, 540});
  EXPECT_THAT(Ear::Take(), ElementsAre("Other leave"));

  stage.Down(stage.At("List"));
  stage.Move(stage.At("List", 0.6f));
  // Switched off in the middle of a drag, List still hears the end of it.
  stage["List"].SetActive(false);
  Ear::Take();
  stage.Up({0, 0});
  EXPECT_THAT(Ear::Take(), ElementsAre("List drag end")) << "so that it doesn't wake up dragging";
}

TEST(Dispatch, FindsTheFrontMostOneThatIsOpenToThePointer) {
  // The places are chosen near the edges of what is drawn. A bell of 100 reaches 50 from the
  // middle, at triple scale 150, and the cover 25. Turned by 45 degrees its corner reaches about
  // 71 upwards, so 65 above the middle hits, while 45 to the side and 45 up misses. Turned away by
  // 60 degrees it is half as wide: 20 beside the middle hits and 40 misses. The mask of 60 cuts
  // off beyond 30.
  struct Case {
    const char* what;
    const char* scene;
    Vec2 place;
    bool hits;
  };
  Case cases[] = {
      {"a later sibling covers it",
       "Bell: 100x100\n  + Ear\n  + Graphic\nCover: 50x50\n  + Graphic",
       {960, 540},
       false},
      {"beside the cover", "Bell: 100x100\n  + Ear\n  + Graphic\nCover: 50x50\n  + Graphic", {1000, 540}, true},
      {"an untouchable cover",
       "Bell: 100x100\n  + Ear\n  + Graphic\nCover: 50x50\n  + Graphic !touchable",
       {960, 540},
       true},
      {"turned: its corner", "Bell: 100x100 turn=45\n  + Ear\n  + Graphic", {960, 605}, true},
      {"turned: beside it", "Bell: 100x100 turn=45\n  + Ear\n  + Graphic", {1005, 585}, false},
      {"scaled", "Bell: 100x100 scale=3\n  + Ear\n  + Graphic", {1100, 540}, true},
      {"seen from the side", "Bell: 100x100 turn=0,60,0\n  + Ear\n  + Graphic", {1000, 540}, false},
      {"seen from the side, within", "Bell: 100x100 turn=0,60,0\n  + Ear\n  + Graphic", {980, 540}, true},
      {"cut off", "Frame: 60x60\n  + Mask\n  Bell: 100x100\n    + Ear\n    + Graphic", {1000, 540}, false},
      {"within the frame", "Frame: 60x60\n  + Mask\n  Bell: 100x100\n    + Ear\n    + Graphic", {980, 540}, true},
      {"a closed group",
       "Group: fill\n  + CanvasGroup !touchable\n  Bell: 100x100\n    + Ear\n    + Graphic",
       {960, 540},
       false},
  };
  // Each case has a stage of its own, and anything heard at all counts as a hit.
  for (auto& test : cases) {
    Stage stage(test.scene);
    stage.Click(test.place);
    EXPECT_EQ(!Ear::Take().empty(), test.hits) << test.what;
  }
}

TEST(Dispatch, TellsTheGameWhereThePointerIsAndWhichKeysWentDown) {
  // Without any object in the scene, the pointer and the touches are still kept for the game to
  // ask.
  Stage stage("");
  auto& input = Input::Get();
  stage.Down({30, 40});
  EXPECT_EQ(input.GetPointer(), (Vec2{30, 40}));
  EXPECT_EQ(input.GetTouchCount(), 1);
  stage.Up({50, 40});
  EXPECT_EQ(input.GetTouchCount(), 0);
  stage.Press(Key::Back);
  EXPECT_TRUE(input.WentBackDown());
  // A key counts as gone down for one step and no longer.
  stage.Step();
  EXPECT_FALSE(input.WentBackDown());
}
