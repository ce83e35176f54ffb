/*
 * Runs coroutines and timers by hand: a test starts them through static calls, and each Pass moves
 * the world's time and then lets the runner step each routine. There are two clocks, the world's
 * game time and a real time that the tests hold and move themselves. What is started waits for the
 * next pass, so a test can compare exactly what each pass did.
 */
#include <gmock/gmock.h>

#include "core/VexoTimer.h"
#include "engine/platform/Application.h"
#include "engine/scene/World.h"
#include "kit/CapturedLog.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class VexoTimerTest : public testing::Test {
 protected:
  ~VexoTimerTest() override { engine::HoldRealTime({}); }
  void Pass(float seconds = 0.25f) {
    // The world goes first, so that the routines see the new game time in their step.
    world.Step(seconds);
    runner->Update(seconds);
  }
  std::vector<std::string> Take() { return std::exchange(told, {}); }

  std::vector<std::string> told;
  CapturedLog log;
  engine::World world;
  // A pointer, so that a test can destroy the runner and see what starting does without one.
  std::unique_ptr<VexoSubroutineController> runner = std::make_unique<VexoSubroutineController>();
};

// The name is taken by value because the body runs after the call has returned, when a temporary
// would be gone. The list is the fixture's and lives longer.
Routine Count(std::vector<std::string>& told, std::string name, int pauses) {
  for (int i = 0; i < pauses; ++i) {
    told.push_back(name);
    co_await NextFrame{};
  }
  told.push_back(name + " ends");
}

Routine StartAnother(std::vector<std::string>& told) {
  VexoSubroutineController::StartCoroutine(Count(told, "inner", 0));
  told.push_back("outer");
  co_return;
}

Routine Fail() {
  throw std::runtime_error("no luck");
  // Never reached, but it makes this a coroutine. Without it the exception would leave the call
  // itself instead of the step.
  co_return;
}

}  // namespace

TEST_F(VexoTimerTest, RoutinesStepOnceAPassTheNewestFirst) {
  VexoSubroutineController::StartCoroutine(Count(told, "a", 2));
  VexoSubroutineController::StartCoroutine(Fail());
  VexoSubroutineController::StartCoroutine(StartAnother(told));
  EXPECT_THAT(told, IsEmpty()) << "nothing runs before the next pass";
  Pass();
  // The newest goes first: "outer", then the failing one, which is logged and stops nobody, then
  // "a". The inner routine was started during this pass and waits for the next.
  EXPECT_THAT(Take(), ElementsAre("outer", "a"));
  EXPECT_THAT(log.Take(), ElementsAre("no luck"));
  Pass();
  EXPECT_THAT(Take(), ElementsAre("inner ends", "a"));
  Pass();
  Pass();
  EXPECT_THAT(Take(), ElementsAre("a ends"));
}

TEST_F(VexoTimerTest, ARoutineEndsWithItsOwner) {
  auto owner = std::make_unique<VexoController>();
  VexoSubroutineController::StartCoroutine(Count(told, "owned", 5), owner.get());
  Pass();
  // The routine has four more pauses left, but must not run once its owner is gone.
  owner.reset();
  Pass();
  EXPECT_THAT(Take(), ElementsAre("owned"));
}

TEST_F(VexoTimerTest, CleanupDropsAllEvenFromWithinAStep) {
  VexoSubroutineController::StartCoroutine(Count(told, "older", 5));
  // It is the newest, so it runs before "older" and clears the runner in the middle of the pass.
  VexoTimer::SetTimeout(0, [&] {
    runner->Cleanup();
    VexoSubroutineController::StartCoroutine(Count(told, "newer", 0));
  });
  Pass();
  EXPECT_THAT(Take(), IsEmpty()) << "the rest of the pass steps nothing, what was started meanwhile included";
  Pass();
  EXPECT_THAT(Take(), ElementsAre("newer ends"));

  // Without a runner a timeout is only logged and is lost.
  runner.reset();
  VexoTimer::SetTimeout(0, [] {});
  EXPECT_THAT(log.Take(), ElementsAre("Error VexoSub not available!"));
}

TEST_F(VexoTimerTest, TimeoutsCallOnceAfterTheirTime) {
  double now = 100;
  engine::HoldRealTime(now);
  int calls[4] = {}, at[4] = {}, pass = 0;
  // Takes the index by copy, since the parameter is gone when the timer calls.
  auto note = [&](int which) { return [&, which] { ++calls[which], at[which] = pass; }; };
  VexoTimer::SetTimeout(1, note(0));
  VexoTimer::SetTimeout(-1, note(1));
  VexoTimer::SetRealTimeTimeout(1, note(2));
  VexoTimer::InvokeRepeating(0.5f, note(3));
  EXPECT_EQ(calls[1], 0) << "never within the call that sets it";
  for (pass = 1; pass <= 10; ++pass) {
    Pass(0.25f);
    engine::HoldRealTime(now += 0.5);
  }
  EXPECT_THAT(calls, ElementsAre(1, 1, 1, 1));
  // Time counts from the first step, in pass 1. One second of game time is four passes of 0.25
  // later, pass 5; one of real time is two of 0.5 later, pass 3. The half second of game time also
  // ends in pass 3, and a negative time in pass 1.
  EXPECT_THAT(at, ElementsAre(5, 1, 3, 3));

  world.SetTimeScale(0);
  VexoTimer::SetTimeout(1, note(0));
  VexoTimer::SetRealTimeTimeout(1, note(2));
  for (int i = 0; i < 10; ++i) {
    Pass(0.25f);
    engine::HoldRealTime(now += 0.5);
  }
  EXPECT_THAT(calls, ElementsAre(1, 1, 2, 1)) << "game time stands still, real time doesn't";
}

TEST_F(VexoTimerTest, ADelayCountsFromItsFirstStep) {
  engine::HoldRealTime(10);
  // The second argument chooses real time. Run is true while the delay lasts: first called at 50,
  // it ends at 51. Counted from its making at 10, it would be over on the first call.
  VexoDelay delay(1, true);
  engine::HoldRealTime(50);
  EXPECT_TRUE(delay.Run());
  engine::HoldRealTime(51);
  EXPECT_FALSE(delay.Run());
  EXPECT_FALSE(delay.Run());
}
