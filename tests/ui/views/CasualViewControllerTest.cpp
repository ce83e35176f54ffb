/*
 * Checks how one controller leads through full screens and how a tabbed screen switches its
 * panels. Both parts build their objects from a scene text, call the controller or the screen
 * directly and then let time pass with Step. Since hiding and showing take time, a call made
 * without a Step in between meets a screen that is still on its way, and several tests depend on
 * that.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Screens.h"
#include "ui/views/CasualTabbedView.h"
#include "ui/views/CasualViewController.h"

namespace {

// First names Second as its successor and has a place to hide at, so leaving it takes 0.2 seconds.
// Third is named by no other view and can only be reached through the queue. Before is the picture
// behind the screens; it starts fully transparent.
constexpr const char* kScreens = R"(
Scene: fill
  + Canvas
  + CasualSceneController uiController=Scene
  + CasualViewController startingView=First previousSceneBackground=Before
  Before: fill
    + Image color=#00000000
  Away: 0,900
  First: fill
    + CasualView nextView=Second HidePosition=Away ShowAnimationDuration=0.2 HideAnimationDuration=0.2 Background=First
    + Image sprite=ui/round
  Second: fill
    + CasualView ShowAnimationDuration=0.2
  Third: fill
    + CasualView ShowAnimationDuration=0.2
)";

// Each test begins with First shown: the half second in the constructor is longer than the 0.2 it
// needs to appear.
struct CasualViewControllerTest : testing::Test {
  CasualViewControllerTest() {
    auto* scene = screens.Find<CasualSceneController>("Scene");
    scene->GetObject().SetActive(true);
    controller->Initialize(*scene);
    screens.Step(0.5f);
  }
  // Empty when no view is active, so a comparison fails with a readable text instead of a crash.
  std::string Active() { return controller->GetActiveView() ? controller->GetActiveView()->GetObject().GetName() : ""; }
  // Must stay above controller, which is looked up in it when the members are initialized.
  Screens screens{kScreens};
  CasualViewController* controller = screens.Find<CasualViewController>("Scene");
};

}  // namespace

TEST_F(CasualViewControllerTest, WalksForwardAndBack) {
  EXPECT_EQ(Active(), "First");
  // First is already active, so this only puts Third in the queue.
  controller->LoadView(*screens.Find<CasualView>("Third"));

  struct Move {
    // With hides the active view goes first and the reached one follows; without it the new view
    // is laid over the old.
    bool forward, hides;
    const char* reached;
  };
  // The successor goes before the queue; what was queued comes next; then it is back to where one came from.
  for (auto [forward, hides, reached] :
       {Move{true, true, "Second"}, Move{true, true, "Third"}, Move{false, true, "Second"}, Move{false, true, "First"},
        Move{true, false, "Second"}}) {
    if (forward) {
      controller->ShowNext(hides);
    } else {
      EXPECT_TRUE(controller->ShowPrev(hides));
    }
    // Longer than hiding and showing together, 0.2 each, so every move starts from a settled
    // screen.
    screens.Step(1);
    EXPECT_EQ(Active(), reached);
    EXPECT_TRUE(controller->GetActiveView()->GetObject().IsActive());
  }
  EXPECT_TRUE(screens.world.Find("First")->IsActive()) << "the last one came over it";
}

TEST_F(CasualViewControllerTest, KeepsTheOldPictureWhileScreensChange) {
  controller->ShowNext(true);
  // There is no Step before this: the picture is taken over within the call, before First begins
  // to leave. Background=First names the object whose image is used, so its sprite and its default
  // colour replace the transparent one.
  EXPECT_EQ(screens.Find<engine::Image>("Before")->GetSprite()->name, "ui/round");
  EXPECT_EQ(screens.Find<engine::Image>("Before")->GetColor(), engine::Color());
}

TEST_F(CasualViewControllerTest, ShowsNothingMoreWhileTheActiveScreenGoes) {
  controller->ShowNext(true);
  controller->LoadView(*screens.Find<CasualView>("Third"));
  // First is still hiding from the first call, so this one is ignored. Were it carried out, Third
  // would be active at the end.
  controller->ShowNext(true);
  screens.Step(1);
  EXPECT_EQ(Active(), "Second");
}

// ---------- tabs

namespace {

// The least a tab can be here: a component with a SetFocus that does nothing.
struct Tab : engine::Component {
  COMPONENT_HERE(Tab, engine::Component)
 public:
  void SetFocus(bool) {}
};

class TabbedScreen : public CasualTabbedView<Tab> {
  COMPONENT_HERE(TabbedScreen, CasualView)
 public:
  // Collects each switch as "before>after " with a dash for no tab, so order and repetition can be
  // read from one string.
  std::string told;

 protected:
  void OnSwitchTab(Tab* before, Tab* after) override {
    told += (before ? before->GetObject().GetName() : "-") + ">" + (after ? after->GetObject().GetName() : "-") + " ";
  }
};

// Only A takes time to go, 0.2 seconds. That is the gap in which another switch can come; B and C
// appear at once.
constexpr const char* kTabs = R"(
Scene: fill
  + Canvas
  Screen: fill
    + TabbedScreen ShowAnimationDuration=0
    TabA:
      + Tab
    TabB:
      + Tab
    TabC:
      + Tab
    Away: 0,900
    A: fill
      + CasualView ShowAnimationDuration=0 HidePosition=Away HideAnimationDuration=0.2
    B: fill
      + CasualView ShowAnimationDuration=0
    C: fill
      + CasualView ShowAnimationDuration=0
)";

}  // namespace

TEST(CasualTabbedView, ShowsOnePanelAtATime) {
  Screens screens(kTabs);
  CapturedLog log;
  auto* screen = screens.Find<TabbedScreen>("Screen");
  // The last argument tells whether the panel is the one to begin with. None is here, so the test
  // picks one itself before the screen is shown.
  screen->RegisterPanel("a", screens.Find<CasualView>("A"), screens.Find<Tab>("TabA"), false);
  screen->RegisterPanel("b", screens.Find<CasualView>("B"), screens.Find<Tab>("TabB"), false);
  screen->Initialize(nullptr, nullptr, true);
  screen->SwitchPanel("a");
  screen->Show();
  screens.Step(0.2f);
  // The switch is told once when it is asked for and again when the screen appears, both times
  // with no tab before it.
  EXPECT_EQ(screen->told, "->TabA ->TabA ");
  screen->SwitchPanel("b");
  screen->SwitchPanel("b");
  // An unknown name is logged and changes nothing, so b stays.
  screen->SwitchPanel("c");
  screens.Step(0.5f);
  EXPECT_EQ(screen->GetActivePanelName(), "b");
  EXPECT_FALSE(screens.world.Find("A")->IsActive());
  EXPECT_TRUE(screens.world.Find("B")->IsActive());
  EXPECT_THAT(log.Take(), testing::Contains("The panel c is not registered"));
  screen->RemovePanel("b");
  // When the active panel is removed, the one that remains takes its place.
  EXPECT_EQ(screen->GetActivePanelName(), "a");
}

TEST(CasualTabbedView, ShowsTheLastOneAskedFor) {
  Screens screens(kTabs);
  auto* screen = screens.Find<TabbedScreen>("Screen");
  for (std::string name : {"A", "B", "C"})
    screen->RegisterPanel(name, screens.Find<CasualView>(name), screens.Find<Tab>("Tab" + name), name == "A");
  screen->Initialize(nullptr, nullptr, true);
  screen->Show();
  screens.Step(0.2f);
  // Joins the names of all the active panels, so two at once would show as two letters.
  auto seen = [&] {
    std::string names;
    for (auto* name : {"A", "B", "C"})
      if (screens.world.Find(name)->IsActive()) names += name;
    return names;
  };
  EXPECT_EQ(seen(), "A");
  screen->told.clear();
  screen->SwitchPanel("B");
  screen->SwitchPanel("C");  // while the first one is still going
  // The tabs follow each request at once, while the panels wait for A to go. B is told but
  // skipped: only C is there in the end.
  EXPECT_EQ(screen->told, "TabA>TabB TabB>TabC ");
  screens.Step(1);
  EXPECT_EQ(seen(), "C");

  screen->Hide();
  screen->SwitchPanel("B");  // comes with the screen
  screens.Step(1);
  EXPECT_EQ(seen(), "");
  screen->Show();
  screens.Step(1);
  // The request made while the screen was hidden is kept and wins over C, the last one seen.
  EXPECT_EQ(seen(), "B");
}
