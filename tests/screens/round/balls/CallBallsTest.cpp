/*
 * Drives the ball caller through calls on a simulated clock and checks what its reels show, which
 * loops sound and how many balls are left. Start prepares the view and gathers its reels, Call
 * hands over balls, Wait moves time, and Reels turns the reels into one string to compare. A test
 * that looks at reels must go through Start first, since the vector is empty until then.
 */
#include <gmock/gmock.h>

#include "engine/scene/Colors.h"
#include "kit/CapturedLog.h"
#include "kit/SoundLog.h"
#include "kit/TestGame.h"
#include "screens/round/balls/LMCallBallView.h"

using namespace engine;
using testing::ElementsAre;

namespace {

class CallBallsTest : public testing::Test {
 protected:
  CallBallsTest() {
    screen = Object::Enter(std::move(ReadSceneText(R"(Screen: center
  + Canvas
  Called: 100,200 900x160
    Reels: 100x100
  Balls = balls/caller
    + LMCallBallView LargeReelTemplate=balls/called LargeReelParent=Called/Reels
)",
                                                   "test")
                                         .front()));
    view = screen->GetInChildren<LMCallBallView>();
  }

  void Start(int totalBalls, int ballsPerCall, float idle) {
    view->CasualViewBase::Initialize();
    view->Setup(totalBalls);
    view->SetUpReel(
        ballsPerCall, &sounds, [this] { ++speedUps; }, true);
    view->SetTimingValues(0.8f, idle);
    view->Show();
    Wait(3.2f);
    reels = screen->GetAllInChildren<LMCallReelView>();
  }
  // Rounds to whole steps of 0.05 seconds, so Wait(3.2f) makes 64 steps and a float error cannot
  // drop one.
  void Wait(float seconds) { game.Step(0.05f, int(std::lround(seconds / 0.05f))); }
  void Call(std::vector<int> numbers) {
    std::vector<BallData> balls;
    // The column follows from the number, fifteen to a letter: 47 gives 46 / 15 = 3, which is G.
    // The index runs on from one call to the next.
    for (int number : numbers) balls.push_back({number, called++, (number - 1) / 15});
    view->OnBallCalled(balls);
  }
  // For each reel: what it shows, or "-" while it spins.
  std::string Reels() {
    std::string all;
    // A reel that stopped without a ball adds just the space, which is why a result may end in
    // two.
    for (auto* reel : reels)
      all += reel->IsSpinning() ? "- " : Words(reel->GetObject(), "Letter") + Words(reel->GetObject(), "Number") + " ";
    return all;
  }
  static std::string Words(const Object& object, const char* name) {
    return object.FindChild(name)->GetInChildren<Text>()->GetText();
  }

  TestGame game;
  SoundLog sounds;
  Object* screen;
  LMCallBallView* view;
  std::vector<LMCallReelView*> reels;
  int called = 0, speedUps = 0;
};

TEST_F(CallBallsTest, ReelsStopOneAfterAnotherAndSpinAgainTogether) {
  Start(30, 3, 2.5f);
  EXPECT_EQ(Reels(), "- - - ");
  Call({3, 47, 75});
  // Added up, the looks come 0.1, 0.9, 1.7, 2.3 and 2.8 seconds after the call: the reels stop 0.8
  // apart, and the idle time of 2.5 ends between the last two.
  const std::pair<float, const char*> course[] = {
      {0.1f, "B3 - - "}, {0.8f, "B3 G47 - "}, {0.8f, "B3 G47 O75 "}, {0.6f, "B3 G47 O75 "}, {0.5f, "- - - "}};
  for (auto& [wait, shown] : course) {
    Wait(wait);
    EXPECT_EQ(Reels(), shown);
  }
  EXPECT_EQ(Words(*screen, "Ball"), "75");
  EXPECT_EQ(Words(*screen, "Count"), "27 left");
  EXPECT_EQ(reels[1]->GetObject().FindChild("Letter")->Get<Text>()->GetColor(), FindColor("Green.lowlight"));
}

TEST_F(CallBallsTest, LargeReelsComeBackHoweverManyJackpotsFall) {
  view->CasualViewBase::Initialize();
  view->UseLargeReels();
  auto* reels = screen->FindChild("Called");
  // Read once before the loop, so a view that took a place on its way for its home would fail
  // here.
  const Vec3 home = reels->GetLocalPosition();
  for (const float between : {0.f, 0.5f, 2.1f}) {  // at once, while they are aside, and on their way back
    view->StepAside(2);
    Wait(between);
    view->StepAside(2);
    Wait(1);
    EXPECT_NE(reels->GetLocalPosition(), home);
    Wait(3);
    EXPECT_EQ(reels->GetLocalPosition(), home) << between;
  }
}

TEST_F(CallBallsTest, TheLastBallsStay) {
  Start(2, 1, 1);
  Call({16});
  Wait(2);
  EXPECT_EQ(Reels(), "- ");
  // This brings the rest to 0, so the reel keeps its ball although 5 seconds are far more than the
  // idle time of 1.
  Call({31});
  Wait(5);
  EXPECT_EQ(Reels(), "N31 ");
  EXPECT_EQ(Words(*screen, "Count"), "0 left");
}

TEST_F(CallBallsTest, AReelWithoutALastBallStopsEmpty) {
  Start(5, 3, 2.5f);
  Call({3, 47, 75});
  Wait(3);
  EXPECT_EQ(Reels(), "- - - ");
  // Only two of the five balls are left for three reels.
  Call({16, 31});
  Wait(5);
  EXPECT_EQ(Reels(), "I16 N31  ");
  EXPECT_EQ(sounds.Count("OnSlotReelSpin"), sounds.Count("stop OnSlotReelSpin"));
}

// What is seen, not only what the reel says of itself.
TEST_F(CallBallsTest, AStoppedReelRunsNoMore) {
  Start(30, 1, 5);
  auto* window = reels[0]->GetObject().FindChild("Window")->Get<Animator>();
  EXPECT_EQ(window->GetStateName(), "Spinning");
  Call({16});
  Wait(0.5f);
  // The looks end 2.5 seconds after the call, well inside the idle time of 5.
  for (int i = 0; i < 20; ++i) {
    Wait(0.1f);
    EXPECT_EQ(window->GetStateName(), "Resting");
  }
}

TEST_F(CallBallsTest, WhoHasNoTimeToRestSpinsAgainAtOnce) {
  Start(30, 3, 1);  // the third would rest for less than nothing
  // The third reel stops after 2 * 0.8 = 1.6 seconds, which leaves it 1 - 1.6 = -0.6 to rest.
  Call({1, 16, 31});
  Wait(3);
  EXPECT_EQ(Reels(), "- - - ");
}

TEST_F(CallBallsTest, ASpeedUpCountsOnceACall) {
  Start(30, 2, 4);
  view->OnSpinInterrupt();
  EXPECT_EQ(speedUps, 0) << "nothing was called yet";
  Call({1, 16});
  Wait(0.1f);
  view->OnSpinInterrupt();
  view->OnSpinInterrupt();
  EXPECT_EQ(speedUps, 1);
  EXPECT_EQ(Reels(), "B1 I16 ");
  // An interrupt also shortens the rest: the balls stand for about one second after it, not for
  // the idle time of 4.
  Wait(0.9f);
  EXPECT_EQ(Reels(), "B1 I16 ");
  Wait(0.2f);
  EXPECT_EQ(Reels(), "- - ");
}

TEST_F(CallBallsTest, AtMostOneSpinIsHeardHoweverOftenThePlayerHurries) {
  Start(30, 3, 3);
  for (int i = 0; i < 6; ++i) {
    Call({1, 16, 31});
    Wait(0.2f);
    view->OnSpinInterrupt();
    Wait(1.5f);
    // Starts less stops is the number of loops still sounding.
    EXPECT_LE(sounds.Count("OnSlotReelSpin") - sounds.Count("stop OnSlotReelSpin"), 1);
  }
  view->Hide();
  Wait(5);
  EXPECT_EQ(sounds.Count("OnSlotReelSpin"), sounds.Count("stop OnSlotReelSpin")) << "a loop would sound for ever";
}

TEST_F(CallBallsTest, NothingComesOfItAfterTheScreenIsGone) {
  Start(30, 3, 3);
  Call({1, 16, 31});
  screen->Destroy();
  sounds.Take();
  Wait(5);
  EXPECT_THAT(sounds.Take(), ElementsAre());
}

TEST_F(CallBallsTest, BallsWithoutAReelAreCountedAllTheSame) {
  Start(30, 1, 3);
  CapturedLog log;
  Call({1, 16});
  EXPECT_THAT(log.Take(), ElementsAre("error: Not enough reels to show all called balls"));
  EXPECT_EQ(Words(*screen, "Ball"), "16");
  EXPECT_EQ(Words(*screen, "Count"), "28 left");
}

}  // namespace
