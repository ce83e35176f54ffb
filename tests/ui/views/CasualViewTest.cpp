/*
 * Checks the life of a single view with items inside it: set up, shown, hidden, and interrupted at
 * odd moments. Showing moves the panel in first and then starts its items; hiding goes the other
 * way round. The tests read the state, the place and the completion calls after measured steps of
 * time. Whatever happens, the panel has to be back at its own place, (10, 20), when it rests.
 */
#include <gtest/gtest.h>
#include <random>

#include "Screens.h"
#include "ui/views/CasualViewItems.h"

using engine::Vec2;
using State = CasualViewBase::ViewState;

namespace {

// The panel comes from Below in 0.4 seconds and leaves to Away in 0.2. Its three items differ in
// what ends them: a fade of 0.2, an animator's motion, and nothing at all.
constexpr const char* kPanel = R"(
Screen: fill
  + Canvas
  Below: 0,-900
  Away: 0,700
  Panel: 10,20
    + CasualViewItem StartPosition=Below HidePosition=Away ShowAnimationDuration=0.4 HideAnimationDuration=0.2 childItems=[Fading, Moving, Plain]
    Fading:
      + CanvasGroup
      + CasualViewFadeItem FadeGroup=Fading ShowAnimationDuration=0.2 HideAnimationDuration=0.2
    Moving:
      + Animator motion=item/grow
      + CasualViewAnimated AnimationController=Moving
    Plain:
      + CasualViewItem ShowAnimationDuration=0
)";

struct PanelTest : testing::Test {
  Screens screens{kPanel};
  CasualViewBase* panel = screens.Find<CasualViewBase>("Panel");
  engine::Object* Child(const char* name) { return screens.world.Find(name); }
  Vec2 Place() { return panel->GetObject().GetLocalPosition().Flat(); }
};

}  // namespace

TEST_F(PanelTest, IsHiddenUntilItIsShownAndComesFromItsStart) {
  EXPECT_FALSE(panel->GetObject().IsActive());
  panel->Initialize();
  int shown = 0;
  panel->Show([&] { ++shown; });
  EXPECT_TRUE(panel->GetObject().IsActive());
  EXPECT_EQ(Place(), Vec2(0, -900));
  // At 0.35 of 0.4 the panel is still coming, and even the item that needs no time has to wait for
  // it. The next step passes 0.4, and the completion comes then.
  screens.Step(0.35f);
  EXPECT_EQ(panel->GetState(), State::Showing);
  EXPECT_FALSE(Child("Plain")->IsActive());
  screens.Step(0.15f);
  EXPECT_EQ(panel->GetState(), State::Visible);
  EXPECT_EQ(shown, 1);
  EXPECT_EQ(Place(), Vec2(10, 20));
  // The items have been started by now, but some may still be on their way.
  for (auto& item : panel->GetChildItems()) EXPECT_NE(item->GetState(), State::Inactive);
}

TEST_F(PanelTest, HidesItsItemsFirstAndThenItself) {
  panel->Initialize();
  panel->Show();
  screens.Step(1.5f);
  int hidden = 0;
  panel->Hide([&] { ++hidden; });
  // A second Hide is dropped together with its callback, which isn't added to the first one's.
  panel->Hide([&] { FAIL() << "it is hiding already"; });
  screens.Step(0.1f);
  // The fade alone takes 0.2, so after 0.1 the panel itself can't have moved yet.
  EXPECT_EQ(Place(), Vec2(10, 20)) << "the items are still going";
  screens.Step(0.6f);
  EXPECT_EQ(hidden, 1);
  EXPECT_FALSE(panel->GetObject().IsActive());
  EXPECT_EQ(Place(), Vec2(10, 20)) << "ready for the next time";
  for (auto& item : panel->GetChildItems()) EXPECT_EQ(item->GetState(), State::Inactive);
}

TEST_F(PanelTest, KeepsItsPlaceWhenSetUpTwiceBeforeItsFirstShow) {
  panel->Initialize();
  // The panel's own place is remembered for every later show. Setting it up again must not put
  // another position in its stead.
  panel->Initialize();
  panel->Show();
  screens.Step(1);
  EXPECT_EQ(Place(), Vec2(10, 20));
}

TEST_F(PanelTest, KeepsItsPlaceWhenClosedAndOpenedAtOnce) {
  panel->Initialize();
  // At 0.2 the panel is halfway through its 0.4 and Hide turns it back; at 0.9 it has long
  // arrived. Neither the position in between nor Away may be taken for its own place when it is
  // set up again.
  for (float moment : {0.2f, 0.9f}) {  // on its way in, and out
    panel->Show();
    screens.Step(moment);
    panel->Hide();
    screens.Step(0.5f);
    panel->Initialize();
    panel->Show();
    screens.Step(1);
    EXPECT_EQ(Place(), Vec2(10, 20));
  }
}

TEST_F(PanelTest, LogsAShowThatComesTooEarly) {
  CapturedLog log;
  // The callback is thrown away, not kept for a later show.
  panel->Show([] { FAIL(); });
  EXPECT_EQ(log.Take(), std::vector<std::string>{"error: Error CasualView was not initialized: Panel"});
  EXPECT_FALSE(panel->GetObject().IsActive());
}

TEST_F(PanelTest, DoesntWaitForItemsThatCannotGo) {
  panel->Initialize();
  panel->Show();
  screens.Step(0.4f);  // arrived, its items have hardly begun
  int hidden = 0;
  // One item is switched off before the hide and another destroyed during it. Neither can report
  // its end any more, so the panel has to count them as gone or it would wait forever.
  Child("Moving")->SetActive(false);
  panel->Hide([&] { ++hidden; });
  Child("Fading")->Destroy();
  screens.Step(1);
  EXPECT_EQ(hidden, 1);
}

// Whatever is asked at whatever moment, the last word counts and every completion comes once.
TEST_F(PanelTest, SurvivesAllInterruptions) {
  panel->Initialize();
  // A fixed seed gives the same sequence in every run, so a failing round can be repeated.
  std::mt19937 random(7);
  for (int round = 0; round < 300; ++round) {
    std::vector<int> calls;
    bool shows = false;
    for (int i = 0; i < 4; ++i) {
      // Has to be read before the call. A Hide during hiding is refused and its callback never
      // comes, so it is left out of the count; shows still holds false, which remains the last
      // word.
      const bool isRefused = panel->GetState() == State::Hiding;
      shows = random() % 2;
      if (!shows && isRefused) continue;
      const size_t call = calls.size();
      calls.push_back(0);
      // Keeps an index, since a pointer into calls would break when the vector grows.
      auto done = [&calls, call] { ++calls[call]; };
      shows ? panel->Show(done) : panel->Hide(done);
      // From 0 to 0.55 seconds, so calls fall within each phase and also directly upon one
      // another.
      screens.Step(float(random() % 12) * 0.05f);
    }
    // Long enough for everything to settle. The callbacks refer to calls, which ends with this
    // round, so none may be left open.
    screens.Step(2.5f);
    EXPECT_EQ(panel->GetState(), shows ? State::Visible : State::Inactive);
    EXPECT_EQ(panel->GetObject().IsActive(), shows);
    EXPECT_EQ(Place(), Vec2(10, 20));
    for (auto& item : panel->GetChildItems()) EXPECT_EQ(item->GetState(), shows ? State::Visible : State::Inactive);
    // This includes calls that were overtaken by a later one: they are completed too, once.
    for (int count : calls) EXPECT_EQ(count, 1);
    // Stops at the first bad round, as the later ones would start from its broken state.
    if (HasFailure()) FAIL() << "in round " << round;
  }
}
