/*
 * Drags, flings and wheels a strip of 1000 behind a window of 400 and follows where it goes. X is
 * the strip's offset: 0 at its left end and -600 at its right, with anything outside being a pull
 * beyond the end. Motion after a release happens in the steps that follow, so the tests run many
 * of them before they look at where it comes to rest.
 */
#include <gmock/gmock.h>

#include "Stage.h"
#include "engine/ui/ScrollView.h"

using namespace engine;

class ScrollViewTest : public testing::Test {
 protected:
  // A window of 400 on a strip of 1000.
  Stage stage{R"(
List: 400x300
  + Graphic
  + ScrollView horizontal content=Strip touched=Ring
  + Ear
  Strip: left 1000x300
    Stone: left 100,0 100x100
      + Graphic
      + Ear
)"};
  ScrollView& view = stage.Get<ScrollView>("List");
  float X() { return stage["Strip"].GetRect()->GetAnchoredPosition().x; }
  // Moves in equal parts, so the speed depends on the number of frames. The pointer stays down
  // afterwards, and whoever wants a release calls Up.
  void Drag(float by, int frames) {
    Vec2 at = stage.At("List");
    stage.Down(at);
    for (int i = 1; i <= frames; ++i) stage.Move(at + Vec2{by * float(i) / float(frames), 0});
  }
};

TEST_F(ScrollViewTest, NormalizedPositionsRunFromTheLeftAndLowerEnds) {
  EXPECT_EQ(view.GetNormalizedPosition().x, 0);
  view.SetNormalizedPosition({0.5f, 0.7f});
  EXPECT_FLOAT_EQ(X(), -300);
  EXPECT_FLOAT_EQ(stage["Strip"].GetRect()->GetAnchoredPosition().y, 0) << "it doesn't scroll that way";
  view.SetNormalizedPosition({1.25f, 0});
  // Values beyond 1 are kept and not cut off.
  EXPECT_FLOAT_EQ(view.GetNormalizedPosition().x, 1.25f);
}

TEST_F(ScrollViewTest, BringsAPartIntoViewByTheShortestWay) {
  auto& stone = stage["Stone"];
  // Stone takes 100 to 200 of the strip. From 0 and -100 it is wholly in view and nothing moves;
  // from -150 and -600 it is cut off or gone on the left, and -100 brings its left edge to the
  // window's.
  for (auto [from, to] : {std::pair{0.f, 0.f}, {-100.f, -100.f}, {-150.f, -100.f}, {-600.f, -100.f}}) {
    stage["Strip"].GetRect()->SetAnchoredPosition({from, 0});
    view.BringIntoView(stone);
    EXPECT_FLOAT_EQ(X(), to) << from;
  }
  stone.GetRect()->SetAnchoredPosition({850, 0});
  view.BringIntoView(stone);
  // Stone's right end is now at 950, and 400 - 950 = -550 just brings it in on the right.
  EXPECT_FLOAT_EQ(X(), -550);
}

TEST_F(ScrollViewTest, AFlingGoesOnSlowsDownAndEndsAtTheEdge) {
  Drag(-100, 5);
  EXPECT_NEAR(X(), -100, 0.1f);
  EXPECT_LT(view.GetVelocity().x, -500);
  stage.Up(stage.At("List"));
  float last = X(), speed = view.GetVelocity().x;
  stage.Step();
  EXPECT_LT(X(), last);
  // The velocity is negative, so a greater one means that the strip slows down.
  EXPECT_GT(view.GetVelocity().x, speed);
  for (int i = 0; i < 300; ++i) stage.Step();
  EXPECT_EQ(view.GetVelocity(), Vec2());
  EXPECT_GE(X(), -600);

  view.SetVelocity({-20000, 0});
  float farthest = 0;
  // Keeps the farthest place on the way, since the strip has swung back by the time the loop ends.
  for (int i = 0; i < 300; ++i) stage.Step(), farthest = std::min(farthest, X());
  EXPECT_LT(farthest, -600) << "it swings beyond";
  EXPECT_NEAR(X(), -600, 0.01f);
}

TEST_F(ScrollViewTest, GivesLessTheFartherItIsPulledBeyondItsEnd) {
  Drag(200, 10);
  float first = X();
  EXPECT_GT(first, 0);
  // A pull of 200 beyond the end moves the strip by less than 120.
  EXPECT_LT(first, 120);
  EXPECT_LT(view.GetNormalizedPosition().x, 0);
  stage.Move(stage.At("List") + Vec2{100000, 0});
  EXPECT_LT(X(), 400) << "it never leaves the window";
  stage.Up({0, 0});
  for (int i = 0; i < 100; ++i) stage.Step();
  EXPECT_NEAR(X(), 0, 0.01f);
}

TEST_F(ScrollViewTest, AButtonInsideGivesWayToADragButNotToATap) {
  stage.Click(stage.At("Stone"));
  EXPECT_THAT(Ear::Take(), testing::Contains("Stone click"));
  Vec2 at = stage.At("Stone");
  stage.Down(at);
  // Sixty are enough for a drag: Stone gets its up without a click, and List rings through its
  // touched field.
  stage.Move(at + Vec2{-60, 0});
  stage.Up(at + Vec2{-60, 0});
  auto heard = Ear::Take();
  EXPECT_THAT(heard, testing::IsSupersetOf({"Stone up", "List rings"}));
  EXPECT_THAT(heard, testing::Not(testing::Contains("Stone click")));
}

TEST_F(ScrollViewTest, TheWheelStopsAtTheEnds) {
  Input::Get().PointerMove(stage.At("List"));
  // Upwards at the left end there is nowhere to go. Downwards moves the strip on, although it runs
  // sideways.
  Input::Get().Wheel({0, 2});
  stage.Step();
  EXPECT_EQ(X(), 0);
  Input::Get().Wheel({0, -2});
  stage.Step();
  EXPECT_LT(X(), 0);
}

TEST_F(ScrollViewTest, AContentThatFitsStaysWhereItIs) {
  // The strip is now narrower than the window, so it has no way to scroll; it returns after the
  // drag and its position counts as 0.
  stage["Strip"].GetRect()->SetSizeDelta({200, 300});
  Drag(150, 5);
  stage.Up({0, 0});
  for (int i = 0; i < 100; ++i) stage.Step();
  EXPECT_NEAR(X(), 0, 0.01f);
  EXPECT_EQ(view.GetNormalizedPosition().x, 0);
}
