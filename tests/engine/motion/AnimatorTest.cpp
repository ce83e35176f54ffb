/*
 * Runs animators on small motion texts and checks, step by step, which state is current, what the
 * properties show, which hooks and handlers are called and which texts are refused. The fixture
 * writes each text to a file in a temporary resource folder, reads a scene whose item uses it and
 * enters that item switched off. A test switches it on, sets parameters and steps the world. The
 * step that takes a transition leaves the new state at its beginning, so its course shows only
 * from the following step.
 */
#include <gmock/gmock.h>

#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/motion/AnimViewBehaviours.h"
#include "engine/motion/Animator.h"
#include "engine/scene/Colors.h"
#include "engine/scene/SceneFile.h"
#include "engine/scene/World.h"
#include "kit/CapturedLog.h"
#include "kit/TempHome.h"

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

// Takes calls out of clips.
class Relay : public Component {
  // Motions reach m_level as "Relay.level" and call Land and Leave by the names listed in
  // HANDLERS.
  COMPONENT_HERE(Relay, Component, m_level)
  HANDLERS(Relay, Land, Leave)
 public:
  int landed = 0;
  void Land() { ++landed; }
  void Leave() { GetObject().SetActive(false); }
  float m_level = 0;
};

class Witness : public StateHook {
  STATE_HOOK(Witness)
 public:
  // Empty until a test fills it, so a state entered earlier is passed over in silence.
  std::function<void(const char*)> tell;
  void OnEnter() override {
    if (tell) tell("enter");
  }
  void OnLeave() override {
    if (tell) tell("leave");
  }
};

class AnimatorTest : public testing::Test {
 protected:
  void SetUp() override { SetResourceFolder(home.Path()); }
  void TearDown() override {
    SetResourceFolder({});
    ForgetColors();  // this folder had none
  }

  // An object with the animator and all that it could move, switched off.
  Animator* Make(const std::string& motion) {
    // The count begins at 0 for each test, so its first motion is test1, and a later one can refer
    // to it by that name.
    std::string name = "test" + std::to_string(++count);
    std::filesystem::create_directories(home.Path() / "motion");
    SaveFile(home.Path() / "motion" / (name + ".motion"), motion);
    SetResourceFolder(home.Path());
    auto roots =
        ReadSceneText("Item: 100,50 off\n  + Image\n  + Relay\n  + Animator motion=" + name + "\n  Glow\n", name);
    return Object::Enter(std::move(roots[0]))->Get<Animator>();
  }
  Animator* MakeRunning(const std::string& motion) {
    Animator* animator = Make(motion);
    animator->GetObject().SetActive(true);
    return animator;
  }

  TempHome home;
  World world;
  CapturedLog log;
  int count = 0;
};

TEST_F(AnimatorTest, NamesAMotionThatHasVanished) {
  MakeRunning("Still\n");
  std::filesystem::remove(home.Path() / "motion/test1.motion");
  World::Get().GetAllObjects().front()->Destroy();
  world.Step(0.1f);
  EXPECT_THROW(LoadMotion("test1"), SceneError);
}

// Visible is the one switch. A track that begins with "linear" names no first value and sets out
// from the one in place: Appearing from Hidden's 0, Disappearing from Shown's 1.
constexpr const char* kItem = R"(
Parameters: Visible=false
Hidden
  alpha: 0
  -> Appearing: Visible
Appearing
  + AnimViewBaseShowBehaviour
  alpha: linear 1@0.4
  -> Shown: done
  -> Disappearing: !Visible
Shown
  -> Disappearing: !Visible
Disappearing
  + AnimViewBaseHideBehaviour
  alpha: linear 0@0.2
  -> Hidden: done
)";

TEST_F(AnimatorTest, AnItemIsShownAndHiddenByOneSwitch) {
  Animator* animator = Make(kItem);
  Object& item = animator->GetObject();
  auto alpha = [&] { return item.Get<CanvasGroup>()->GetAlpha(); };
  int shown = 0, hidden = 0;
  for (int round = 1; round <= 2; ++round) {
    EXPECT_EQ(animator->GetHook<AnimViewBaseShowBehaviour>(), nullptr) << "while the object is off";
    EXPECT_FALSE(animator->IsInitialized());
    item.SetActive(true);
    animator->SetBool("Visible", true);  // all in the call that switched it on
    // Hooks exist only while the object is on, so both callbacks have to be set anew each round.
    animator->GetHook<AnimViewBaseShowBehaviour>()->OnShowFinished = [&] { ++shown; };
    animator->GetHook<AnimViewBaseHideBehaviour>()->OnHideFinished = [&] {
      ++hidden;
      item.SetActive(false);
    };
    EXPECT_EQ(alpha(), 0) << "nothing flashes up before the first step";

    // The first step goes over to Appearing, the second brings 0.2 of its 0.4 seconds and so an
    // alpha of 0.5, the third completes it and calls back.
    world.Step(0.1f);
    world.Step(0.2f);
    EXPECT_NEAR(alpha(), 0.5, 0.001);
    EXPECT_EQ(shown, round - 1);
    world.Step(0.2f);
    EXPECT_EQ(shown, round);
    EXPECT_EQ(alpha(), 1);

    animator->SetBool("Visible", false);
    // Again one step to change state, one to reach 0.5 and one to the end, where the callback
    // switches the item off and alpha returns to what it was without the motion.
    world.Step(0.1f);
    world.Step(0.1f);
    EXPECT_NEAR(alpha(), 0.5, 0.001);
    world.Step(0.1f);
    EXPECT_EQ(hidden, round);
    EXPECT_FALSE(item.IsActive());
    EXPECT_EQ(alpha(), 1) << "switched off, everything is as it was put";
  }
}

TEST_F(AnimatorTest, AHookMayDestroyItsOwnObject) {
  Animator* animator = MakeRunning(kItem);
  Handle<Object> item = &animator->GetObject();
  animator->SetBool("Visible", true);
  // The callback runs while the animator is being stepped, so the animator must bear its object
  // going away in the middle of its work.
  animator->GetHook<AnimViewBaseShowBehaviour>()->OnShowFinished = [&] { item->Destroy(); };
  for (int i = 0; i < 10; ++i) world.Step(0.1f);
  EXPECT_FALSE(item);
  EXPECT_THAT(log.Take(), IsEmpty());
}

TEST_F(AnimatorTest, SwitchingOffResetsAndWhatIsSetMeanwhileIsKept) {
  Animator* animator = MakeRunning(kItem);
  animator->SetBool("Visible", true);
  world.Step(0.1f);
  EXPECT_EQ(animator->GetStateName(), "Appearing");
  animator->GetObject().SetActive(false);
  EXPECT_FALSE(animator->GetBool("Visible"));
  animator->GetObject().SetActive(true);
  world.Step(0.1f);
  EXPECT_EQ(animator->GetStateName(), "Hidden");

  animator->GetObject().SetActive(false);
  // The order matters: switching off puts the parameters back to the file's values, but what is
  // set after that waits for the next switching on.
  animator->SetBool("Visible", true);
  animator->GetObject().SetActive(true);
  world.Step(0.1f);
  EXPECT_EQ(animator->GetStateName(), "Appearing");
}

TEST_F(AnimatorTest, UnknownNamesAreLoggedOnce) {
  Animator* animator = Make(kItem);
  for (int i = 0; i < 3; ++i) {
    animator->SetTrigger("Celebrate");
    // "Visible" exists but is a switch, so it is not found as a number; "Shown" below is a state
    // and no parameter.
    animator->SetFloat("Visible", 1);
  }
  EXPECT_FALSE(animator->GetBool("Shown"));
  EXPECT_THAT(log.Take(), ElementsAre("warning: Item: the animator has no trigger \"Celebrate\"",
                                      "warning: Item: the animator has no number \"Visible\"",
                                      "warning: Item: the animator has no switch \"Shown\""));
}

TEST_F(AnimatorTest, ConditionsDecideTheNextState) {
  // Each condition stands on First's only transition and is judged after 0.1 seconds. Count begins
  // at 1 and Charge at 1.0, and First lasts a second, so "done" can't hold yet. Conditions side by
  // side must hold together: Cheer is set but On is false, so First stays.
  struct Case {
    const char* condition;
    void (*set)(Animator&);
    bool leaves;
  } cases[] = {
      {"On", [](Animator& a) { a.SetBool("On", true); }, true},
      {"On", [](Animator&) {}, false},
      {"!On", [](Animator&) {}, true},
      {"Count=2", [](Animator& a) { a.SetInt("Count", 2); }, true},
      {"Count=2", [](Animator& a) { a.SetInt("Count", 3); }, false},
      {"Count!=1", [](Animator&) {}, false},
      {"Count>1", [](Animator& a) { a.SetInt("Count", 2); }, true},
      {"Count>1", [](Animator&) {}, false},
      {"Count>=1", [](Animator&) {}, true},
      {"Charge<=0.5", [](Animator& a) { a.SetFloat("Charge", 0.5f); }, true},
      {"Charge<0.5", [](Animator& a) { a.SetFloat("Charge", 0.5f); }, false},
      {"Cheer On", [](Animator& a) { a.SetTrigger("Cheer"); }, false},
      {"done", [](Animator&) {}, false},
  };
  for (auto& [condition, set, leaves] : cases) {
    Animator* animator = MakeRunning(std::string("Parameters: On=false Count=1 Charge=1.0 Cheer=trigger\n"
                                                 "First: length=1\n  -> Second: ") +
                                     condition + "\nSecond\n");
    set(*animator);
    world.Step(0.1f);
    EXPECT_EQ(animator->GetStateName(), leaves ? "Second" : "First") << condition;
  }
}

TEST_F(AnimatorTest, ATriggerWaitsForItsTransitionAndIsThenUsedUp) {
  Animator* animator = MakeRunning(
      "Parameters: Next=trigger Cheer=trigger Calm=false\n"
      "A: length=0.25\n  -> B: done Next\nB\n  + Witness\n  -> A: Next\n"
      "C: length=0.15\n  -> A: done\nAny\n  -> C: Cheer\n  -> B: Calm\n");
  std::vector<std::string> told;
  animator->GetHook<Witness>()->tell = [&](const char* what) { told.push_back(what); };
  auto step = [&] {
    world.Step(0.1f);
    return animator->GetStateName();
  };
  // The trigger is set at once but waits for A's 0.25 seconds, which are over in the third step. B
  // could leave by Next as well; that it stays in the fourth shows the trigger is spent.
  animator->SetTrigger("Next");
  EXPECT_EQ(step() + step() + step() + step(), "AABB");
  animator->SetTrigger("Cheer");
  EXPECT_EQ(step() + step() + step(), "CCA");
  EXPECT_THAT(told, ElementsAre("enter", "leave"));
  animator->SetTrigger("Cheer");
  step();
  // C is back at 0 in the next step, at 0.1 in the second and past its 0.15 in the third. Had it
  // run on, A would come one step sooner.
  animator->SetTrigger("Cheer");  // begins anew
  EXPECT_EQ(step() + step() + step(), "CCA");
  // A switch stays true, so if Any entered its own target again, the second step would tell of
  // another "leave" and "enter".
  animator->SetBool("Calm", true);  // doesn't
  step(), step();
  EXPECT_THAT(told, ElementsAre("enter", "leave", "enter"));
}

TEST_F(AnimatorTest, MovesEveryKindOfPropertyAndLetsGo) {
  Animator* animator = MakeRunning(
      "Parameters: On=false\nRest\n  -> Moving: On\nMoving\n"
      "  position: 0 linear 10,20@1\n  scale: 1 linear 2@1\n  rotation: 0 linear -90@1\n  alpha: 1 linear 0@1\n"
      "  color: rest linear #000000@1\n  Glow/active: true false@0.5\n  Relay.level: linear 8@1\n"
      "  Image.fill: 0 hold 1@1\n  -> Rest: !On\n");
  Object& item = animator->GetObject();
  auto* image = item.Get<Image>();
  auto* relay = item.Get<Relay>();
  // Put in before Moving begins, these values are the rest from which colour and level set out and
  // to which they return.
  image->SetColor(Color::Rgb(0xFF0000));
  relay->m_level = 4;
  animator->SetBool("On", true);
  world.Step(0.1f);
  EXPECT_TRUE(item.FindChild("Glow")->IsActive());
  world.Step(0.5f);
  // Half of Moving's second is over. Position is an offset from the rest, so 100,50 and half of
  // 10,20 make 105,60. A turn of -45 reads back as 315, and the level is halfway from 4 to 8.
  EXPECT_EQ(item.GetRect()->GetAnchoredPosition(), (Vec2{105, 60}));
  EXPECT_EQ(item.GetScale(), (Vec3{1.5f, 1.5f, 1.5f}));
  EXPECT_EQ(item.GetRotation().z, 315);
  EXPECT_EQ(item.Get<CanvasGroup>()->GetAlpha(), 0.5f);
  EXPECT_EQ(image->GetColor(), (Color{0.5f, 0, 0, 1}));
  EXPECT_FALSE(item.FindChild("Glow")->IsActive());
  EXPECT_EQ(relay->m_level, 6);
  EXPECT_EQ(image->GetFill(), 0);

  // What is put in from outside becomes the new rest: at 0.75 seconds the offset 7.5,15 counts
  // from 0,0, and after Moving the item stays at 0,0 instead of going back to 100,50.
  item.GetRect()->SetAnchoredPosition({0, 0});  // someone puts it elsewhere
  world.Step(0.25f);
  EXPECT_EQ(item.GetRect()->GetAnchoredPosition(), (Vec2{7.5f, 15}));
  animator->SetBool("On", false);
  world.Step(0.1f);
  EXPECT_EQ(item.GetRect()->GetAnchoredPosition(), (Vec2{0, 0}));
  EXPECT_EQ(item.GetScale(), (Vec3{1, 1, 1}));
  EXPECT_EQ(item.GetRotation(), Vec3());
  EXPECT_EQ(image->GetColor(), Color::Rgb(0xFF0000));
  EXPECT_EQ(relay->m_level, 4);
}

TEST_F(AnimatorTest, BlendsOrCutsFromOneStateToTheNext) {
  Animator* animator =
      MakeRunning("Parameters: To=0\nLow\n  alpha: 0\n  -> High: To=1 blend=0.4\nHigh\n  alpha: 1\n  -> Low: To=0\n");
  auto* group = animator->GetObject().Get<CanvasGroup>();
  auto alphaAfter = [&](float seconds) {
    world.Step(seconds);
    return group->GetAlpha();
  };
  // The first step begins the blend, the second is 0.1 of its 0.4 seconds in and gives 0.25, the
  // third ends it. The way back names no blend and cuts within one step.
  animator->SetInt("To", 1);
  EXPECT_EQ(alphaAfter(0.1f), 0);
  EXPECT_NEAR(alphaAfter(0.1f), 0.25, 0.001);
  EXPECT_EQ(alphaAfter(0.3f), 1);
  animator->SetInt("To", 0);
  EXPECT_EQ(alphaAfter(0.1f), 0);
}

TEST_F(AnimatorTest, CallsHandlersOnTheWayAndMayBeSwitchedOffByThem) {
  Animator* animator = MakeRunning("Round: loop length=0.4\n  call: Land@0.1\n");
  auto* relay = animator->GetObject().Get<Relay>();
  // Two seconds make five rounds of 0.4, each with one landing.
  for (int i = 0; i < 20; ++i) world.Step(0.1f);
  EXPECT_EQ(relay->landed, 5);

  // Both calls fall due in the same step. Leave comes first and switches the object off, so
  // neither Land nor the change to Next may follow.
  animator = MakeRunning("Once\n  call: Leave@0.1\n  call: Land@0.1\n  -> Next: done\nNext\n");
  world.Step(0.2f);
  EXPECT_FALSE(animator->GetObject().IsActive());
  EXPECT_EQ(animator->GetObject().Get<Relay>()->landed, 0);
  EXPECT_EQ(animator->GetStateName(), "Once");
}

TEST_F(AnimatorTest, AParameterCanTellTheCourseOfAState) {
  Animator* animator = MakeRunning("Parameters: Charge=0.0\nFilling: time=Charge\n  scale: 1 linear 3@2\n");
  // The parameter is a fraction of the course, not a time in seconds: a quarter of the way from 1
  // to 3 is 1.5, and even 5 more seconds change nothing.
  animator->SetFloat("Charge", 0.25f);
  world.Step(0.1f);
  EXPECT_EQ(animator->GetObject().GetScale().x, 1.5f);
  world.Step(5);
  EXPECT_EQ(animator->GetObject().GetScale().x, 1.5f);
}

TEST_F(AnimatorTest, AMotionTakesOverTheStatesOfAnother) {
  // The bar gives one parameter two names, so setting Shown fulfils the condition on Visible.
  // States and transition come from here, the scale from the second motion.
  Make("Parameters: Visible|Shown=false\nHidden\n  -> There: Visible\nThere\n");  // is test1
  Animator* animator = MakeRunning("States = test1\nThere\n  scale: 2\n");
  animator->SetBool("Shown", true);
  world.Step(0.1f);
  EXPECT_EQ(animator->GetObject().GetScale().x, 2);
}

TEST_F(AnimatorTest, ACopyHasHooksAndParametersOfItsOwn) {
  Animator* animator = MakeRunning(kItem);
  Animator* copy = Object::Copy(*animator);
  EXPECT_NE(copy->GetHook<AnimViewBaseShowBehaviour>(), animator->GetHook<AnimViewBaseShowBehaviour>());
  copy->SetBool("Visible", true);
  world.Step(0.1f);
  EXPECT_EQ(copy->GetStateName(), "Appearing");
  EXPECT_EQ(animator->GetStateName(), "Hidden");
}

// Complaints are compared word for word, so a changed message or line count has to be changed here
// too. "m" is only the name put in front; no file has it, which is why States can't find it.
TEST_F(AnimatorTest, RefusesWhatIsWrongWithFileStateAndField) {
  std::pair<const char*, const char*> cases[] = {
      {"", "m: it has no state"},
      {"A\n  scale: 1 2", "m: line 2: A: scale: \"2\" needs to say where it is reached, such as 2@0.5"},
      {"A\n  scale: 1@0.5 2@0.5", "m: line 2: A: scale: \"2@0.5\" comes before its turn"},
      {"A\n  scale: 1 2@soon", "m: line 2: A: scale: \"2@soon\" doesn't say where it is reached"},
      {"A\n  scale: 1 out", "m: line 2: A: scale: a value is missing at the end"},
      {"A\n  scale: large", "m: line 2: A: scale: expected a number"},
      {"A\n  color: red", "m: line 2: A: color: there is no colour \"red\""},
      {"A\n  size: 1", "m: line 2: A: size: this can't be moved"},
      {"A\n  scale: 1\n  scale: 2", "m: line 3: A: scale: it is moved already"},
      {"A: loop\n  scale: 1@1", "m: line 2: A: scale: what goes round needs a value to begin with"},
      {"A: loop", "m: line 1: A: nothing moves that could go round"},
      {"A: twice", "m: line 1: A: \"twice\" says nothing about a state"},
      {"A: speed=2", "m: line 1: A: a state has no \"speed\""},
      {"A\n  + Hook", "m: line 2: A: there is no hook \"Hook\""},
      {"A\n  -> B: done", "m: line 2: A: there is no state \"B\""},
      {"A\n  -> A", "m: line 2: A: -> A needs a condition"},
      {"A\n  -> A: On", "m: line 2: A: there is no parameter \"On\""},
      {"A\nA", "m: line 2: A: there is such a state already"},
      {"States = m\nA", "m: line 1: States: there is no motion \"m\""},
      {"Parameters: On\nA", "m: line 1: Parameters: \"On\" needs a value, such as On=false"},
  };
  for (auto& [text, complaint] : cases) {
    try {
      ReadMotion(text, "m");
      ADD_FAILURE() << text << " was taken";
    } catch (const SceneError& error) {
      EXPECT_STREQ(error.what(), complaint);
    }
  }
}

TEST_F(AnimatorTest, ASceneIsRefusedWhenItsObjectLacksWhatTheMotionNeeds) {
  std::pair<const char*, const char*> cases[] = {
      {"A\n  Light/alpha: 1", "there is no \"Light\" below \"Item\""},
      {"A\n  Glow/color: #FFFFFF", "\"Glow\" has no Graphic"},
      {"A\n  Relay.height: 1", "Relay has no number \"height\""},
      {"A\n  call: Jump@1", "\"Item\" has nothing that handles \"Jump\""},
  };
  for (auto& [motion, complaint] : cases) {
    try {
      // These texts read well by themselves. They fail once they are matched with the item's
      // children, components and handlers, which happens before the object is switched on.
      Make(motion);
      ADD_FAILURE() << motion << " was taken";
    } catch (const SceneError& error) {
      EXPECT_THAT(error.what(), testing::HasSubstr(complaint));
      EXPECT_THAT(error.what(), testing::HasSubstr("Item: Animator.motion"));
    }
  }
}
