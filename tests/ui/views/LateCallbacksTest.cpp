// Everything that calls back later, into owners that are gone by then, go in the call, or were replaced meanwhile.
#include <gtest/gtest.h>

#include "core/VexoTimer.h"
#include "core/web/WebRequest.h"
#include "engine/motion/AnimViewBehaviours.h"
#include "engine/motion/Animator.h"
#include "kit/MediaGame.h"
#include "ui/sound/LMSoundController.h"
#include "ui/views/CasualViewBase.h"

using engine::Object;

namespace {

using Call = std::function<void()>;

// A whole game with one active scene, so objects made by a test land in "round" and can be
// unloaded with it.
struct Stage {
  Stage() {
    sound.Initialize(game.assets.resourceManager.get());
    scene = game.world.AddScene("round");
    game.world.SetActiveScene(*scene);
  }
  Object* Enter(const char* text) { return Object::Enter(std::move(engine::ReadSceneText(text, "test").front())); }
  // Three seconds in small frames, far more than the 0.5 of the timed sources. The sound
  // controller belongs to the stage and has to be updated separately.
  void Wait() {
    for (int i = 0; i < 30; ++i) {
      sound.Update(0.1f);
      game.Step(0.1f);
    }
  }

  MediaGame game;
  // Declared after the game, and so destroyed before the resource manager it was given.
  LMSoundController sound;
  engine::Scene* scene;
};

// Each comes to its end while the test waits.
struct Source {
  const char* name;
  // A plain function pointer: the starters capture nothing and get all they need through the
  // stage.
  void (*start)(Stage&, Call);
};
const Source kSources[] = {
    {"a tween", [](Stage& s, Call call) { s.game.anim.AnimateFloat(0, 1, 0.5f, {}, {.onComplete = std::move(call)}); }},
    {"a timer", [](Stage&, Call call) { VexoTimer::SetTimeout(0.5f, std::move(call)); }},
    {"a web reply",
     [](Stage& s, Call call) {
       // The answer is given by a timer, so that the reply comes during the wait and not while the
       // request is being started.
       s.game->WebSend(std::make_shared<WebRequest>("http://services/late", [call](auto&, auto&) { call(); }));
       VexoTimer::SetTimeout(0.5f, [&s] { s.game.Answer("/late", "{}"); });
     }},
    {"the end of a sound",
     [](Stage& s, Call call) {
       s.sound.FireSoundEvent(LMSoundEvents::EventKey::OnButtonClick, -1, SoundCategory::SFX, -1, std::move(call));
     }},
    {"an animator",
     [](Stage& s, Call call) {
       // Setting Visible sets off the motion, and the hook on its show state makes the call when
       // that has finished.
       auto* animator = s.Enter("Light:\n  + CanvasGroup\n  + Animator motion=item/fade\n")->Get<engine::Animator>();
       animator->SetBool("Visible", true);
       animator->GetHook<AnimViewBaseShowBehaviour>()->OnShowFinished = std::move(call);
     }},
    {"a view that hides",
     [](Stage& s, Call call) {
       auto* view =
           s.Enter("Panel:\n  + CasualViewItem HidePosition=Panel/Away\n  Away: 0,500\n")->Get<CasualViewBase>();
       view->Initialize();
       view->Show();
       // Hiding is asked for right after showing. The place to hide at gives the view a way to go.
       view->Hide(std::move(call));
     }},
};

struct LateCallbacks : testing::TestWithParam<Source> {
  // Counts the calls that reach an owner that is still there.
  void Start(Call also = {}) {
    // The binding to the owner is what is tested: the call is let through only while the owner
    // exists. The counter lives in the fixture, so it can be read after the owner is gone.
    GetParam().start(stage, engine::Bind(owner.Get(), [this, also] {
                       ++heard;
                       // An empty std::function would throw when called.
                       if (also) also();
                     }));
  }
  Stage stage;
  // The owner is made in the stage's active scene, so stage must be the member before it.
  engine::Handle<Object> owner = Object::Make("Owner");
  int heard = 0;
};

}  // namespace

TEST_P(LateCallbacks, ReachAnOwnerThatStays) {
  Start();
  stage.Wait();
  EXPECT_EQ(heard, 1);
}

TEST_P(LateCallbacks, DontReachOneThatIsGone) {
  Start();
  // Nothing has come to its end yet. The source still runs to its end, but its call must then be
  // dropped quietly.
  owner->Destroy();
  stage.Wait();
  EXPECT_EQ(heard, 0);
}

TEST_P(LateCallbacks, MayEndTheirOwner) {
  // The owner goes in the middle of its own call, so whoever made the call must not touch it
  // afterwards. The handle is empty then.
  Start([this] { owner->Destroy(); });
  stage.Wait();
  EXPECT_EQ(heard, 1);
  EXPECT_FALSE(owner);
}

TEST_P(LateCallbacks, DontReachWhoTookTheOwnersPlace) {
  Start();
  owner->MoveToFront();  // scenes end with what came last
  // The new scene is made active before the old one is unloaded, so the successor below lands in
  // "summary".
  stage.game.world.SetActiveScene(*stage.game.world.AddScene("summary"));
  stage.game.world.UnloadScene(*stage.scene);
  // It has the same name and may even get the same memory, yet the call was bound to the first
  // object and must not reach this one.
  engine::Handle successor = Object::Make("Owner");
  stage.Wait();
  EXPECT_EQ(heard, 0);
  EXPECT_TRUE(successor);
}

INSTANTIATE_TEST_SUITE_P(All, LateCallbacks, testing::ValuesIn(kSources), [](auto& info) {
  std::string name = info.param.name;
  // Test names may hold only letters, digits and underscores, so "a web reply" becomes
  // "awebreply".
  std::erase(name, ' ');
  return name;
});
