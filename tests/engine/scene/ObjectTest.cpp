/*
 * Builds trees of objects with Probe components, steps a World and compares the list of hooks that
 * were told with the exact order expected. Templates serve as originals that stay asleep; a copy
 * wakes within the call that makes it, while starts and frames come with World::Step. TakeTold
 * empties the shared list, so each comparison covers only what happened since the one before. The
 * later tests turn to copied references, rectangles and game time.
 */
#include <gmock/gmock.h>

#include "Probe.h"
#include "kit/CapturedLog.h"

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

class ObjectTest : public testing::Test {
 protected:
  // The list is shared by the whole program, so lines left by an earlier test would turn up in
  // this one.
  void SetUp() override { g_told.clear(); }
  World world;
};

TEST_F(ObjectTest, WakesParentsFirstWithinTheCallAndStartsBeforeTheFirstFrame) {
  auto original = Object::MakeTemplate("a");
  original->Add<Probe>();
  Object::AddToTemplate(*original, Object::MakeTemplate("b"))->Add<Probe>();
  Object::AddToTemplate(*original, Object::MakeTemplate("c"))->Add<Probe>();
  // Switched off in the original, "c" is missing from the wake, start and frame lists until it is
  // switched on.
  original->GetChild(1)->SetActive(false);
  EXPECT_THAT(TakeTold(), IsEmpty()) << "a template never wakes";

  Object* copy = Object::Copy(*original);
  EXPECT_THAT(TakeTold(), ElementsAre("a wake", "a enable", "b wake", "b enable"));
  world.Step(0.1f);
  EXPECT_THAT(TakeTold(), ElementsAre("a start", "b start", "a frame", "b frame"));
  copy->SetActive(false);
  // "c" is on by itself now but its parent is off, so it tells nothing until the parent comes
  // back; only then does it wake for the first time.
  copy->GetChild(1)->SetActive(true);
  world.Step(0.1f);
  EXPECT_THAT(TakeTold(), ElementsAre("b disable", "a disable"));
  copy->SetActive(true);
  EXPECT_THAT(TakeTold(), ElementsAre("a enable", "b enable", "c wake", "c enable"));
}

TEST_F(ObjectTest, AWakeHookMaySwitchItsOwnObjectOff) {
  auto original = Object::MakeTemplate("view");
  original->Add<ShyProbe>();
  Object::AddToTemplate(*original, Object::MakeTemplate("item"))->Add<Probe>();
  Object* view = Object::Copy(*original);
  // The hook switched the object off between waking and enabling, so neither "view enable" nor
  // anything from "item" may be told yet.
  EXPECT_FALSE(view->IsActive());
  EXPECT_THAT(TakeTold(), ElementsAre("view wake")) << "what is below waits for the next switching-on";
  view->SetActive(true);
  EXPECT_THAT(TakeTold(), ElementsAre("view enable", "item wake", "item enable"));
}

TEST_F(ObjectTest, AFailingHookStopsNobody) {
  CapturedLog log;
  Object* parent = Object::Make("parent");
  for (const char* name : {"one", "two"}) Object::Make(name, parent)->Add<Probe>();
  Handle<Probe> absent;
  // Using the empty handle raises an error in the first object's frame; the log gets it, and "two"
  // still has its frame.
  parent->GetChild(0)->Get<Probe>()->eachFrame = [&] { absent->Press(); };
  TakeTold();
  world.Step(0.1f);
  EXPECT_THAT(TakeTold(), ElementsAre("one start", "two start", "one frame", "two frame"));
  EXPECT_THAT(log.Take(), ElementsAre("error: Probe: used a reference to something that is gone"));
}

TEST_F(ObjectTest, ADestroyedTreeIsAbsentAtOnceAndItsMemoryStaysForTheFrame) {
  Object* parent = Object::Make("parent");
  Object* child = Object::Make("child", parent);
  Probe* probe = child->Add<Probe>();
  Handle<Object> toChild = child;
  Handle<Probe> toProbe = probe;
  // Runs inside the frame of an object whose parent it destroys. Handles turn empty at once, but
  // the plain pointer must stay readable until the hook has returned, and destroying twice must
  // tell nothing twice.
  probe->eachFrame = [&] {
    parent->Destroy();  // its own caller
    EXPECT_FALSE(toChild);
    EXPECT_FALSE(toProbe);
    EXPECT_EQ(child->GetName(), "child");
    parent->Destroy();
  };
  TakeTold();
  world.Step(0.1f);
  EXPECT_THAT(TakeTold(), ElementsAre("child start", "child frame", "child disable", "child destroy"));
  EXPECT_EQ(world.Find("parent"), nullptr);
}

TEST_F(ObjectTest, HooksMayChangeTheTreeThatIsBeingWoken) {
  auto original = Object::MakeTemplate("list");
  for (const char* name : {"first", "second", "third"}) {
    Object::AddToTemplate(*original, Object::MakeTemplate(name))->Add<Probe>();
  }
  // The copy must not wake before the hooks below are in place.
  original->SetActive(false);
  Object* list = Object::Copy(*original);
  list->FindChild("first")->Get<Probe>()->whenWoken = [&] { list->FindChild("first")->Destroy(); };
  // The new object wakes within the hook, so its lines stand between "second wake" and "second
  // enable".
  list->FindChild("second")->Get<Probe>()->whenWoken = [&] { Object::Make("fourth", list)->Add<Probe>(); };
  list->SetActive(true);
  EXPECT_THAT(TakeTold(), ElementsAre("first wake", "first destroy", "second wake", "fourth wake", "fourth enable",
                                      "second enable", "third wake", "third enable"));
}

TEST_F(ObjectTest, CopiesPointIntoThemselvesAndKeepTheirLocalPlace) {
  Object* outside = Object::Make("outside");
  auto original = Object::MakeTemplate("original");
  Object* inner = Object::AddToTemplate(*original, Object::MakeTemplate("inner"));
  Probe* probe = original->Add<Probe>();
  // A reference out of the tree is kept as it is, while those to parts of the original must lead
  // to the same parts of the copy.
  probe->m_friend = outside;
  probe->m_other = inner->Add<Probe>();
  probe->m_list = {probe, inner->Get<Probe>()};
  probe->m_number = 3;
  original->SetLocalPosition({10, 20, 0});
  outside->SetLocalPosition({1, 1, 0});
  Probe* copy = Object::Copy(*probe, outside);
  EXPECT_EQ(copy->m_number, 3);
  EXPECT_EQ(copy->m_friend, outside);
  EXPECT_EQ(copy->m_other, copy->GetObject().GetChild(0)->Get<Probe>());
  EXPECT_EQ(copy->m_list[0], copy);
  // The local place (10, 20) is kept under a parent at (1, 1), which gives (11, 21).
  EXPECT_EQ(copy->GetObject().GetPosition(), (Vec3{11, 21, 0}));
}

TEST_F(ObjectTest, TakesASizeAsItIsSaid) {
  auto& rect = Object::Make("text")->MakeRect();
  for (float width : {100.f, 201.33f, 87.654f, 1234.567f, 0.1f}) {
    rect.SetSize({width, 40});
    // Compared exactly on purpose: a width worked out from other numbers could come back off by a
    // rounding.
    EXPECT_EQ(rect.GetWidth(), width);
  }
}

TEST_F(ObjectTest, RectanglesFollowTheirAnchors) {
  Object* screen = Object::Make("screen");
  screen->MakeRect().SetSize({1000, 500});
  Object* bar = Object::Make("bar", screen);
  bar->GetRect()->SetAnchors({0, 1}, {1, 1});
  bar->GetRect()->SetPivot({0.5f, 1});
  // The anchors span the full width at the top edge, so the width is 1000 - 100 = 900, and the
  // height is 80 because both anchors have the same y.
  bar->GetRect()->SetSizeDelta({-100, 80});
  EXPECT_EQ(bar->GetRect()->GetSize(), (Vec2{900, 80}));
  // The pivot is at the bar's top, and the top edge lies 500 / 2 = 250 above the screen's middle.
  EXPECT_EQ(bar->GetLocalPosition(), (Vec3{0, 250, 0}));
  screen->GetRect()->SetSize({600, 400});
  EXPECT_EQ(bar->GetRect()->GetSize(), (Vec2{500, 80}));
  EXPECT_EQ(bar->GetPosition(), (Vec3{0, 200, 0}));

  bar->SetLocalPosition({5, 190, 0});
  // The top edge is at 400 / 2 = 200, so a local y of 190 is 10 below the anchor.
  EXPECT_EQ(bar->GetRect()->GetAnchoredPosition(), (Vec2{5, -10})) << "two views of one place";
  bar->SetRotation({0, 0, -90});
  EXPECT_EQ(bar->GetRotation(), (Vec3{0, 0, 270}));
  // Turned by -90 degrees, 10 to the right becomes 10 down: 190 - 10 = 180.
  EXPECT_NEAR(bar->ToWorld({10, 0, 0}).y, 180, 0.01);
  EXPECT_NEAR(bar->ToLocal(bar->ToWorld({3, 4, 0})).x, 3, 0.001);
}

TEST_F(ObjectTest, TimedDestructionCountsGameTime) {
  Handle<Object> spark = Object::Make("spark");
  spark->DestroyAfter(1);
  world.SetTimeScale(0.5f);
  // At half speed one second counts as 0.5, so the object outlives this step and goes with the
  // next, at 1.0.
  world.Step(1);
  EXPECT_TRUE(spark);
  world.Step(1);
  EXPECT_FALSE(spark);
}
