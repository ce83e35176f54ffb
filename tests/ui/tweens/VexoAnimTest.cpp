// Tweens over real objects, frames stepped by hand.
#include <gmock/gmock.h>

#include "engine/draw/Canvas.h"
#include "engine/scene/World.h"
#include "kit/CapturedLog.h"
#include "ui/tweens/LMAnimationExtensions.h"
#include "ui/tweens/VexoAnim.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Time passes only in Step, so each test decides how long every frame is and can look at the state
// in between. Callbacks leave their names in notes, in the order in which they ran.
class VexoAnimTest : public testing::Test {
 protected:
  VexoAnimTest() {
    anim.Initialize();
    object = Object::Make("thing");
    object->MakeRect();
  }
  // The seconds are those of a single frame: Step(0.1f, 12) makes twelve updates, 1.2 seconds in
  // all.
  void Step(float seconds, int frames = 1) {
    for (; frames > 0; --frames) anim.Update(seconds);
  }
  VexoAnimBase::Callback Note(std::string what) {
    return [this, what] { notes.push_back(what); };
  }
  VexoAnimOptions NoteBoth(const std::string& name) {
    return {.onComplete = Note(name + " ends"), .onStart = Note(name + " starts")};
  }
  // Leaves the list empty, so each check sees only what was noted since the one before.
  std::vector<std::string> Take() { return std::exchange(notes, {}); }

  // The world has to exist before the constructor makes the object, and as the first member it is
  // also the last to go, after the tweens that point to its objects.
  World world;
  CapturedLog log;
  VexoAnim anim;
  Object* object;
  std::vector<std::string> notes;
};

// Two frames of 0.25 use up the delay of 0.5 and start the move. The next 0.5 is half of its
// duration, so x is 150; another 0.5 brings it to 200. The completion needs one more frame,
// because a tween ends only when its time is beyond its end.
TEST_F(VexoAnimTest, ClockRunsThroughDelayAndDurationAndTheLastFrameStillCounts) {
  auto options = NoteBoth("move");
  options.startDelay = 0.5f;
  anim.Translate(object, {100, 0}, {200, 0}, 1, options);
  EXPECT_EQ(object->GetLocalPosition().x, 100) << "it waits at its start";
  Step(0.25f);
  EXPECT_THAT(Take(), IsEmpty());
  Step(0.25f);
  EXPECT_THAT(Take(), ElementsAre("move starts"));
  Step(0.5f);
  EXPECT_FLOAT_EQ(object->GetLocalPosition().x, 150);
  Step(0.5f);
  EXPECT_EQ(object->GetLocalPosition().x, 200);
  EXPECT_THAT(Take(), IsEmpty()) << "exactly at its end it still runs";
  Step(0.25f);
  EXPECT_THAT(Take(), ElementsAre("move ends"));
  Step(1, 3);
  EXPECT_THAT(Take(), IsEmpty());
}

TEST_F(VexoAnimTest, EveryKindEndsAtItsEndValueHoweverShortItIs) {
  auto* image = object->Add<Image>();
  auto* outline = object->Add<Outline>();
  auto* text = Object::Make("text")->Add<Text>();
  const Color red{1, 0, 0, 1};
  // No length at all, one shorter than a frame, and one that takes ten of the twelve frames.
  for (float duration : {0.f, 0.05f, 1.f}) {
    // Whatever tweens from its present value is put back here; otherwise the values left by the
    // round before would satisfy the checks.
    object->GetRect()->SetAnchoredPosition({});
    object->SetRotation({0, 0, 90});
    image->SetColor({});
    image->SetFill(0);
    text->SetColor({});
    anim.AnchoredTranslate(object, {30, 40}, duration);
    anim.Scale(object, {1, 1, 1}, {2, 3, 1}, duration);
    // The turn is added to the 90 degrees set above and isn't taken the short way: 90 + 405 = 495,
    // which reads as 135.
    anim.Rotate(object, {0, 0, 360 + 45}, duration);
    anim.ChangeColor(image, red, duration);
    anim.FillImage(image, 0.75f, duration);
    anim.ChangeColor(outline, Color(), red, duration);
    anim.ChangeColor(text, red, duration);
    Step(0.1f, 12);
    EXPECT_EQ(object->GetRect()->GetAnchoredPosition(), (Vec2{30, 40})) << duration;
    EXPECT_EQ(object->GetScale(), (Vec3{2, 3, 1}));
    EXPECT_FLOAT_EQ(object->GetRotation().z, 135);
    EXPECT_EQ(image->GetColor(), red);
    EXPECT_EQ(image->GetFill(), 0.75f);
    EXPECT_EQ(outline->GetEffectColor(), red);
    EXPECT_EQ(text->GetColor(), red);
  }
  // For this curve the end value only gives the strength. The tween finishes at its start value.
  anim.Scale(object, {1, 1, 1}, {2, 2, 1}, 0.3f, {.curveType = VexoAnimEaseType::Punch});
  Step(0.1f);
  EXPECT_NE(object->GetScale(), (Vec3{1, 1, 1}));
  Step(0.1f, 4);
  EXPECT_EQ(object->GetScale(), (Vec3{1, 1, 1})) << "a punched thing comes back";
}

TEST_F(VexoAnimTest, WhatIsAddedDuringAStepWaitsAFrameAndWhatEndedIsDropped) {
  std::vector<float> seen;
  auto held = std::make_shared<int>(1);
  // The callback adds a tween while the list is being stepped. The new one must not be given the
  // rest of the running frame, so after the next 0.5 it stands at 0.5. The captured held shows
  // when the first tween and its callbacks are freed.
  anim.AnimateFloat(0, 1, 0.1f, {}, {.onComplete = [&, held] {
                      anim.AnimateFloat(0, 1, 1, [&](float value) { seen.push_back(value); });
                    }});
  Step(0.2f);
  EXPECT_THAT(seen, IsEmpty());
  EXPECT_EQ(held.use_count(), 1) << "its calls went with it";
  Step(0.5f);
  EXPECT_THAT(seen, ElementsAre(0.5f));
}

TEST_F(VexoAnimTest, LoopsUntilSkippedAndStandsStillWhilePaused) {
  float seen = -1;
  auto tween = anim.GenerateFloatAnimation(
      0, 1, 1, [&](float value) { seen = value; }, NoteBoth("loop"));
  tween->Loop(true);
  anim.AddAnimation(tween);
  // The second frame takes the clock to 1.5, past the end at 1. The loop starts over from 0 and
  // doesn't carry the extra 0.5 along.
  Step(0.75f, 2);
  EXPECT_EQ(seen, 0) << "time beyond the end is dropped";
  Step(0.5f);
  tween->Pause();
  Step(0.5f, 5);
  EXPECT_EQ(seen, 0.5f);
  tween->Continue();
  Step(0.25f);
  EXPECT_EQ(seen, 0.75f);
  // A new round of the loop calls neither onStart nor onComplete again; the completion comes only
  // with the skip.
  EXPECT_THAT(Take(), ElementsAre("loop starts"));
  tween->SkipAnimation();
  EXPECT_THAT(Take(), ElementsAre("loop ends"));
}

TEST_F(VexoAnimTest, SkippingDuringTheDelayRunsBothCallsAtOnce) {
  auto options = NoteBoth("late");
  options.startDelay = 5;
  // This tween is never handed to the manager, so the skip alone has to do everything: run the
  // start, set the end value and run the completion, in that order.
  auto tween = anim.GenerateTranslate(object, {7, 8}, 1, options);
  tween->SkipAnimation();
  EXPECT_THAT(Take(), ElementsAre("late starts", "late ends"));
  EXPECT_EQ(object->GetLocalPosition(), (Vec3{7, 8, 0}));
  // A second skip changes nothing and calls nothing, it only logs.
  tween->SkipAnimation();
  EXPECT_THAT(Take(), IsEmpty());
  EXPECT_THAT(log.Take(),
              ElementsAre("warning: OnFinalize called on already completed animation! - VexoAnimTransform"));
}

TEST_F(VexoAnimTest, MayBeSkippedByItsOwnStart) {
  VexoAnimPtr tween;
  auto options = NoteBoth("short");
  // The old onStart is copied into note before it is replaced. tween is captured by reference, as
  // it is filled only in the loop below.
  options.onStart = [&, note = options.onStart] { note(), tween->SkipAnimation(); };
  // First the start comes from a frame and skips from within. Then the skip comes from outside,
  // runs the start, and that skips once more inside it. Both ways each callback may run only once,
  // and no warning about a completed animation may appear.
  for (bool isSkipped : {false, true}) {
    tween = anim.GenerateTranslate(object, {0, 0}, {7, 8}, 1, options);
    anim.AddAnimation(tween);
    if (isSkipped) tween->SkipAnimation();
    Step(0.2f, 2);
    EXPECT_THAT(Take(), ElementsAre("short starts", "short ends"));
    EXPECT_EQ(object->GetLocalPosition(), (Vec3{7, 8, 0}));
  }
  tween = nullptr;
  EXPECT_THAT(log.Take(), IsEmpty());
}

// An exception from a callback stops at the tween and becomes a warning. The first frame reaches
// the end, the second completes, and the third shows that a failed completion isn't tried again.
TEST_F(VexoAnimTest, FailingCallsAreLoggedAndTheTweenGoesOn) {
  auto fail = [] { throw std::runtime_error("oops"); };
  anim.AnimateFloat(0, 1, 0.1f, {}, {.onComplete = fail, .onStart = fail});
  Step(0.1f, 2);
  EXPECT_THAT(log.Take(), ElementsAre("warning: VexoAnim OnStart: oops", HasSubstr("warning: VexoAnim OnComplete: ")));
  Step(0.1f);
  EXPECT_THAT(log.Take(), IsEmpty());
}

// ---------- chains

TEST_F(VexoAnimTest, ChainRunsItsMembersInTurnAndSnapsWhatIsLeftAtItsEnd) {
  // The members last 0.25 and 0.5, so the chain's length is 0.75. The first ends in the second
  // frame, being exactly at its end in the first. The second gets two frames and would still be
  // running at its own end, but by then 1.0 has passed for the chain, which finishes it.
  float second = 0;
  auto chain = std::make_shared<VexoAnimChain>();
  chain->Append(anim.GenerateFloatAnimation(0, 1, 0.25f, {}, NoteBoth("first")));
  chain->Append(anim.GenerateFloatAnimation(
      0, 1, 0.5f, [&](float value) { second = value; }, NoteBoth("second")));
  chain->SetOnComplete(Note("chain ends"));
  anim.AddAnimation(chain);
  Step(0.25f);
  EXPECT_THAT(Take(), ElementsAre("first starts"));
  Step(0.25f);
  EXPECT_THAT(Take(), ElementsAre("first ends")) << "the next one begins a frame later";
  Step(0.25f);
  EXPECT_EQ(second, 0.5f);
  Step(0.25f);
  EXPECT_THAT(Take(), ElementsAre("second starts", "second ends", "chain ends"));
  EXPECT_THAT(log.Take(), ElementsAre(HasSubstr("already completed"))) << "the first one ends anew, without its call";
}

TEST_F(VexoAnimTest, ChainMayBeEndedByItsOwnMember) {
  // The chain owns its member and the member owns the callback. A shared pointer in there would
  // close the circle and the chain would never be freed, which the last line checks.
  std::weak_ptr<VexoAnimChain> known;
  auto chain = std::make_shared<VexoAnimChain>();
  known = chain;
  chain->Append(anim.GenerateFloatAnimation(0, 1, 0, {}, {.onComplete = [&] { known.lock()->SkipAnimation(); }}));
  chain->Append(anim.GenerateTranslate(object, {50, 0}, 1));
  chain->SetOnComplete(Note("chain ends"));
  // Moved, so that the test keeps no share of its own.
  anim.AddAnimation(std::move(chain));
  Step(0.1f, 3);
  EXPECT_THAT(Take(), ElementsAre("chain ends"));
  // The second member never had its turn, yet the end of the chain puts it at its end value.
  EXPECT_EQ(object->GetLocalPosition().x, 50);
  EXPECT_TRUE(known.expired());
}

TEST_F(VexoAnimTest, ChainLoopsAndAnEmptyOneEndsWithAWarning) {
  int ends = 0;
  auto chain = std::make_shared<VexoAnimChain>();
  for (int i : {0, 1}) {
    (void)i;
    chain->Append(anim.GenerateFloatAnimation(0, 1, 0.1f, {}, {.onComplete = [&] { ++ends; }}));
  }
  chain->Loop(true);
  anim.AddAnimation(chain);
  // Each frame of 0.15 is longer than a member of 0.1 and so ends exactly one. Ten frames are five
  // rounds of two.
  Step(0.15f, 10);
  EXPECT_EQ(ends, 10);
  chain->Loop(false);
  chain->SkipAnimation();
  // Drops the warnings that ending the chain may have left, so that only those of the empty chain
  // are checked.
  log.Take();
  anim.AddAnimation(std::make_shared<VexoAnimChain>());
  // An empty chain needs no time to end. Three frames show that it warns once and is gone.
  Step(0, 3);
  EXPECT_THAT(log.Take(), ElementsAre("warning: Warning: an empty VexoAnimChain was added!"));
}

TEST_F(VexoAnimTest, BounceEndsWhereItBeganAlsoWhenCutShort) {
  // Two frames of 0.1 bring it to the top, twice its size. From there it either runs down or is
  // skipped, and both ways must end at the first size with one "settled".
  for (bool cut : {false, true}) {
    auto chain = LMAnimationExtensions::BounceScale(anim, object, {1, 1, 1}, {2, 2, 1}, 0.2f, 0.2f,
                                                    {.onComplete = Note("settled"), .OnStart = Note("up")});
    Step(0.1f, 2);
    EXPECT_EQ(object->GetScale().x, 2);
    cut ? chain->SkipAnimation() : Step(0.1f, 5);
    EXPECT_EQ(object->GetScale(), (Vec3{1, 1, 1}));
    EXPECT_THAT(Take(), ElementsAre("up", "settled"));
  }
}

// ---------- what happens when things go

TEST_F(VexoAnimTest, ADestroyedTargetEndsItsTween) {
  auto* image = object->Add<Image>();
  auto* text = Object::Make("text")->Add<Text>();
  VexoAnimPtr tweens[] = {
      anim.GenerateTranslate(object, {7, 8}, 1, {.onComplete = Note("move")}),
      anim.GenerateChangeColor(image, Color(), 1, {.onComplete = Note("image")}),
      anim.GenerateChangeColor(text, Color(), 1, {.onComplete = Note("text")}),
  };
  // The tweens are stepped from the last added to the first, which is why the notes below come in
  // reverse.
  for (auto& tween : tweens) anim.AddAnimation(tween);
  Step(0.1f);
  object->Destroy();
  text->GetObject().Destroy();
  // The world gets a frame of its own between Destroy and the next tween step, so the tweens then
  // meet targets that are gone. Their completions still run, since others may wait for them.
  world.Step(0.1f);
  Step(0.1f);
  EXPECT_THAT(Take(), ElementsAre("text", "image", "move"));
  EXPECT_FALSE(tweens[0]->HasBeenSkipped());
  EXPECT_TRUE(tweens[1]->HasBeenSkipped()) << "so that a chain around it ends, too";
  EXPECT_FALSE(tweens[2]->HasBeenSkipped());
  EXPECT_THROW(anim.TranslateTo(nullptr, {}, 1), AbsentError);
}

TEST_F(VexoAnimTest, RefusesDurationsAndCurvesThatMakeNoSense) {
  // This manager has no function for EaseOutBack, although VexoAnimEase itself can compute it. It
  // warns and falls back to an even pace.
  auto tween = anim.GenerateFloatAnimation(0, 1, -1, {}, {.curveType = VexoAnimEaseType::EaseOutBack});
  EXPECT_EQ(tween->GetDuration(), 0);
  // NaN needs a check of its own, as every comparison with it is false and a plain test for below
  // zero would let it pass.
  tween->SetDuration(NAN);
  EXPECT_EQ(tween->GetDuration(), 0);
  EXPECT_THAT(log.Take(), ElementsAre("warning: NAN or negative duration sent to VexoAnim!",
                                      "warning: No interpolation function provided! value==EaseOutBack",
                                      "warning: NAN or negative duration sent to VexoAnim!"));
  // One of four seconds is a quarter of the change of 10.
  EXPECT_EQ(tween->EaseTime(1, 0, 10, 4), 2.5f) << "then it moves evenly";
}
