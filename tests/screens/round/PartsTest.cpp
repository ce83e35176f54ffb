// What stands around the cards of a round, each alone.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "kit/ScreenGame.h"
#include "screens/round/CountdownAnimationView.h"
#include "screens/round/EndOfRoundCelebrationController.h"
#include "screens/round/GameSceneJackpotView.h"
#include "screens/round/LMBonusGameMeterView.h"
#include "screens/round/LMPowerMeterView.h"
#include "screens/round/effects/VFXController.h"

using testing::ElementsAre;
using testing::ElementsAreArray;
using EventKey = LMSoundEvents::EventKey;

namespace {

// Plays nothing and notes the name of each sound that a view fires, in order. Stopped and remote
// sounds are not noted, and the callback is never called, so nothing that waits for it will go on.
struct HeardSounds : IHudMenuViewAudio {
  std::vector<std::string> heard;
  void FireSoundEvent(EventKey eventKey, int, SoundCategory, float, Callback) override {
    heard.emplace_back(engine::EnumName(eventKey));
  }
  void StopSoundEvent(EventKey, SoundCategory, float) override {}
  void FireRemoteSoundEvent(const std::string&, EventKey, int, SoundCategory, float, Callback) override {}
  // Hands over the list and leaves an empty one behind, so each check sees only the sounds since
  // the one before.
  std::vector<std::string> Take() { return std::exchange(heard, {}); }
};

class Parts : public testing::Test {
 protected:
  // Copies a template into the world and returns the part of type T on it or below it. The
  // template must contain such a part. The copy lives on in the world, so tests that place several
  // destroy each one themselves.
  template <class T>
  T& Place(const std::string& name) {
    auto* object = engine::Object::Copy(engine::LoadTemplate(name));
    object->SetActive(true);
    return *object->GetInChildren<T>();
  }
  // Reads how full the picture named Filling is, where 1 means full. The meter tests compare this
  // with the share they expect.
  static float Fill(const engine::Component& part) { return Child<engine::Image>(part, "Filling").GetFill(); }
  template <class T>
  static T& Child(const engine::Component& part, const std::string& name) {
    return *part.GetObject().FindChild(name)->Get<T>();
  }
  ScreenGame game;
  HeardSounds audio;
};

TEST(ManualTimer, FiresOnceAndOnlyWhenItHadTime) {
  int calls = 0;
  LMManualTimer timer(0.5f, [&] { ++calls; });
  EXPECT_FALSE(timer.Update(0.25f));
  // Two quarters reach the half second exactly, and the call is made. Later updates still report
  // that the time is over, but make no further call.
  EXPECT_TRUE(timer.Update(0.25f));
  EXPECT_TRUE(timer.Update(0.25f));
  EXPECT_EQ(calls, 1);
  // A timer without any time is over at once but stays silent. Only an explicit Fire makes its
  // call.
  LMManualTimer empty(0, [&] { ++calls; });
  EXPECT_TRUE(empty.Update(1));
  EXPECT_EQ(calls, 1);
  empty.Fire();
  EXPECT_EQ(calls, 2);
}

TEST(ManualTimer, MayBeFollowedByTheNextOneFromItsCall) {
  std::optional<LMManualTimer> timer;
  int calls = 0;
  // The call replaces the very optional that holds the running timer. StepTimer must therefore not
  // clear it afterwards, or the new timer would be lost.
  timer.emplace(1.f, [&] { timer.emplace(1.f, [&] { ++calls; }); });
  StepTimer(timer, 1);
  ASSERT_TRUE(timer);
  // The last argument ends the timer at once, although no time passes. As its call sets no
  // successor, the optional is empty afterwards.
  StepTimer(timer, 0, true);
  EXPECT_FALSE(timer);
  EXPECT_EQ(calls, 1);
}

TEST_F(Parts, CountdownTicksEverySecondButTheFirst) {
  auto& countdown = Place<CountdownAnimationView>("round/countdown");
  countdown.Setup(&audio);
  std::vector<std::string> numbers;
  // The number is rounded up, so 3.9 shows 4. The values 5, 4.9 and 4.5 all show 5 and stay
  // silent, then 4, 3, 2 and 1 tick once each. At 0.2 it is still 1, and below zero the start is
  // heard.
  for (float left : {5.f, 4.9f, 4.5f, 3.9f, 2.9f, 1.9f, 0.9f, 0.2f, -0.1f}) {
    countdown.OnRoundStarting(left);
    numbers.push_back(Child<engine::Text>(countdown, "Number").GetText());
  }
  EXPECT_EQ(numbers.back(), "0");
  EXPECT_EQ(numbers[3], "4");
  EXPECT_THAT(audio.Take(),
              ElementsAre("OnGameCountdown", "OnGameCountdown", "OnGameCountdown", "OnGameCountdown", "OnGameStart"));
}

TEST_F(Parts, TipsAreSeenOnlyWhenThereAreAny) {
  auto& countdown = Place<CountdownAnimationView>("round/countdown");
  auto* tip = countdown.GetObject().FindChild("Tip");
  // A tip without a picture hides only the picture. Without words, as below, the whole tip goes.
  countdown.SetGameTips("Play more!", {});
  EXPECT_TRUE(tip->IsActive());
  EXPECT_FALSE(tip->FindChild("Picture")->IsActive());
  countdown.SetGameTips("", {});
  EXPECT_FALSE(tip->IsActive());
}

TEST_F(Parts, CelebratesByHowOftenTheBetWasWon) {
  // The grade follows from win divided by bet and the limits 1, 5, 15, 40 and 100, each of which
  // belongs to the higher grade: 499 of 100 is 4.99 and still the first, 500 the second. A win
  // without a bet gets the highest grade, and nothing won gets none.
  const struct {
    float win, bet;
    const char* sound;  // none: nothing to celebrate
  } kCases[] = {{99, 100, nullptr},
                {100, 100, "OnAmazingWinCelebration"},
                {499, 100, "OnAmazingWinCelebration"},
                {500, 100, "OnBigWinCelebration"},
                {1500, 100, "OnHugeWinCelebration"},
                {4000, 100, "OnMegaWinCelebration"},
                {10000, 100, "OnEpicWinCelebration"},
                {1, 0, "OnEpicWinCelebration"},
                {0, 0, nullptr}};
  for (auto& [win, bet, sound] : kCases) {
    auto& celebration = Place<EndOfRoundCelebrationController>("round/celebration");
    celebration.Setup(*game->Resources(), {1, 5, 15, 40, 100}, &audio);
    EXPECT_EQ(celebration.ShowBigWinAnimation(win, bet), sound != nullptr) << win << " of " << bet;
    // By then both the rolling coins and the sound of the grade must have been fired, in this
    // order.
    game.Pass(2.1f);
    std::vector<std::string> expected;
    if (win > 0) expected.push_back("OnCoinRollUp");  // its sum is shown in any case
    if (sound) expected.push_back(sound);
    EXPECT_THAT(audio.Take(), ElementsAreArray(expected)) << win << " of " << bet;
    EXPECT_EQ(celebration.GetObject().FindChild("Grade") != nullptr, sound != nullptr) << win << " of " << bet;
    // Removed so that the next case starts with a single celebration in the world.
    celebration.GetObject().Destroy();
  }
}

TEST_F(Parts, NoStarShinesBeforeTheSignThatItBelongsTo) {
  auto& celebration = Place<EndOfRoundCelebrationController>("round/celebration");
  celebration.Setup(*game->Resources(), {1, 5, 15, 40, 100}, &audio);
  celebration.ShowBigWinAnimation(500, 100);
  const auto& grade = *celebration.GetObject().FindChild("Grade");
  // What is seen of a part is its own scale times that of the grade around it, so both have to be
  // multiplied.
  auto width = [&](const char* part) { return grade.GetScale().x * grade.FindChild(part)->GetScale().x; };
  game.Pass(1.9f);
  // Looks at up to 40 frames of 0.02 seconds while the title grows. In each of them neither star
  // may be wider than the title.
  for (int frame = 0; frame < 40 && width("Title") < 0.5f; ++frame) {
    for (const char* star : {"Left", "Right"}) EXPECT_LE(width(star), width("Title")) << star << ", frame " << frame;
    game.Pass(0.02f);
  }
  // Makes sure that the loop ended because the title had grown, and not because the frames ran out
  // with nothing to see.
  EXPECT_GE(width("Title"), 0.5f);
}

TEST_F(Parts, AnnouncesABonusGameAlsoToWhoHasWonNothingElse) {
  for (const bool isWon : {true, false}) {
    auto& celebration = Place<EndOfRoundCelebrationController>("round/celebration");
    celebration.Setup(*game->Resources(), {1, 5, 15, 40, 100}, &audio);
    // Nothing is won, so the sum must stay at scale 0 in both passes and only the announced bonus
    // game may appear.
    celebration.ShowBigWinAnimation(0, 100);
    if (isWon) celebration.AnnounceBonusGame("Prize Wheel");
    game.Pass(4);
    auto width = [&](const char* part) { return celebration.GetObject().FindChild(part)->GetScale().x; };
    EXPECT_EQ(width("Bonus") > 0.9f, isWon);
    EXPECT_EQ(width("Win"), 0);
    celebration.GetObject().Destroy();
  }
}

TEST_F(Parts, TellsWhoeverHasWonNothingWhatHeHasLearntOrHowToDaub) {
  // Experience is told only to those who won nothing: 52 points show what was gained, 0 points a
  // tip instead. With a win of 30 the plate stays hidden, even though there is experience.
  const struct {
    float win;
    int experience;
    const char* shown;  // none: the winnings are
  } kCases[] = {{0, 52, "Gained"}, {0, 0, "Tip"}, {30, 52, nullptr}};
  for (auto& [win, experience, shown] : kCases) {
    auto& celebration = Place<EndOfRoundCelebrationController>("round/celebration");
    celebration.Setup(*game->Resources(), {1, 5, 15, 40, 100}, &audio);
    celebration.ShowBigWinAnimation(win, 100);
    celebration.SetExperience(experience);
    game.Pass(4);
    const auto& plate = *celebration.GetObject().FindChild("Experience");
    EXPECT_EQ(plate.GetScale().x > 0.9f, shown != nullptr) << win;
    if (shown) EXPECT_TRUE(plate.FindChild(shown)->IsRunning()) << experience;
    celebration.GetObject().Destroy();
  }
}

// ---------- the power meter

class PowerMeter : public Parts {
 protected:
  // The defaults give seven calls for each powerup, so every level adds a seventh to the filling.
  // Tests change only the value they are about.
  LMPowerMeterView& Make(float perBallDelay = 0.8f, float columnDelay = 0.5f, int totalPowerups = 3) {
    auto& meter = Place<LMPowerMeterView>("round/power-meter");
    meter.Setup({.perBallDelay = perBallDelay,
                 .columnDaubDelay = columnDelay,
                 .callsPerPowerup = 7,
                 .totalPowerups = totalPowerups},
                *game->Resources(), &audio);
    return meter;
  }
  static void Charge(LMPowerMeterView& meter, int level) {
    meter.OnPowerupLevelChanged({.m_powerupLevel = level, .m_imagePath = "power-ups/gem-tile"});
  }
};

TEST_F(PowerMeter, ShowsOneLevelAfterTheOther) {
  auto& meter = Make();
  Charge(meter, 1);
  Charge(meter, 2);
  game.Pass(1.2f);  // half a second, and a ball's time for the first one
  // The second level has to wait for 0.5 + 0.8 = 1.3 seconds, so at 1.2 the meter still shows the
  // first. At 2.0 it has moved on to two sevenths.
  EXPECT_NEAR(Fill(meter), 1 / 7.f, 0.01f);
  game.Pass(0.8f);
  EXPECT_NEAR(Fill(meter), 2 / 7.f, 0.01f);
}

TEST_F(PowerMeter, GoesToTheNewestLevelWhenThePlayerIsInAHurry) {
  auto& meter = Make();
  for (int level : {1, 2, 5}) Charge(meter, level);
  // Drops the waiting levels. Without it the meter would still be showing an early one after 1.2
  // seconds, not five sevenths.
  meter.InterruptPowerMeter();
  game.Pass(1.2f);
  EXPECT_NEAR(Fill(meter), 5 / 7.f, 0.01f);
}

TEST_F(PowerMeter, IsFullBeforeTheLastPowerup) {
  // Only one powerup is to come in this round. Six of seven calls would fill 0.857 of the meter,
  // but for the last one it is shown full.
  auto& last = Make(0.8f, 0.5f, 1);
  Charge(last, 6);
  game.Pass(2.5f);
  EXPECT_FLOAT_EQ(Fill(last), 1);
}

TEST_F(PowerMeter, BeginsAnewAfterItWasFull) {
  auto& meter = Make();
  Charge(meter, 6);
  game.Pass(2);
  // A level below the one before means that a new charge has begun. The meter is first seen full,
  // and only then falls to one seventh.
  Charge(meter, 1);
  game.Pass(1.1f);
  EXPECT_FLOAT_EQ(Fill(meter), 1);
  game.Pass(1);
  EXPECT_NEAR(Fill(meter), 1 / 7.f, 0.01f);
}

TEST_F(PowerMeter, LetsTheBallGoAlsoWhenDaubsTakeNoTime) {
  // Covers a delay of nothing and one that is very short. In both the ball must first wait on its
  // stand and then leave it once the powerup is activated.
  for (float columnDelay : {0.f, 0.1f}) {
    auto& meter = Make(0.8f, columnDelay);
    Charge(meter, 1);
    Charge(meter, 2);
    game.Pass(1);
    auto& stand = Child<engine::Animator>(meter, "Stand");
    EXPECT_EQ(stand.GetStateName(), "Waiting");
    meter.OnPowerupActivated();
    game.Pass(1.2f);
    EXPECT_EQ(stand.GetStateName(), "Empty") << columnDelay;
  }
}

// ---------- the bonus meter

TEST_F(Parts, BonusMeterCountsHowOftenItWasFilled) {
  auto& meter = Place<LMBonusGameMeterView>("round/bonus-meter");
  meter.SetActiveState(true);  // told before the screen is built
  meter.Setup(0.8f, 0.5f, 12, false);
  // Points are given as a running total, not as what was added. With 12 needed, 6 fill one half,
  // 15 make one full round and 3 / 12 = 0.25, and 21 leave 9 / 12 = 0.75.
  meter.OnEarnedBonusPoint(6);
  game.Pass(1.5f);
  EXPECT_NEAR(Fill(meter), 0.5f, 0.01f);
  meter.OnEarnedBonusPoint(15);
  game.Pass(2.5f);
  EXPECT_NEAR(Fill(meter), 0.25f, 0.01f);
  EXPECT_EQ(Child<engine::Text>(meter, "Times").GetText(), "x1");
  meter.OnEarnedBonusPoint(18);
  game.Pass(0.3f);
  // Arrives 0.3 seconds after the 18 points, and the meter has to end at the newer total instead
  // of stopping at 6 / 12.
  meter.OnEarnedBonusPoint(21);  // while it still fills
  game.Pass(2.5f);
  EXPECT_NEAR(Fill(meter), 0.75f, 0.01f);
}

TEST_F(Parts, BonusMeterSleepsWithoutABonusGame) {
  // Either the game is not active, or the number of points needed is zero or negative. No share
  // can be worked out from such a number, so the filling must stay at 0 although points arrive.
  for (auto [active, pointsNeeded] : {std::pair{false, 12.f}, {true, 0.f}, {true, -1.f}}) {
    auto& meter = Place<LMBonusGameMeterView>("round/bonus-meter");
    meter.SetActiveState(active);
    meter.Setup(0.8f, 0.5f, pointsNeeded, false);
    meter.OnEarnedBonusPoint(6);
    game.Pass(1.5f);
    EXPECT_EQ(Fill(meter), 0);
  }
}

// ---------- jackpots

TEST_F(Parts, JackpotsAreWonFromTheLowestUp) {
  game.ReachLevel(24);
  const auto stage = game->m_stages->Get("castle_dream");
  const auto sources = stage->GetJackpots();
  // The checks below use the indices 0 to 2 directly, so the test stops here if the stage has
  // another number of jackpots.
  ASSERT_EQ(sources.size(), 3u);
  std::vector<GameJackpot> jackpots;
  for (auto& source : sources) jackpots.emplace_back(source, source->JackpotIndex() == 2, 60000);

  auto& view = Place<GameSceneJackpotView>("round/jackpots");
  view.Setup(jackpots);
  auto& items = *view.GetObject().FindChild("Items");
  // The children stand from the highest prize down to the lowest, while jackpots are won from
  // index 0 up. Index 0 is therefore child 2.
  auto name = [&](int child) { return items.GetChild(child)->FindChild("Name")->Get<LMText>()->GetLocalizedTag(); };
  EXPECT_EQ(name(0) + name(1) + name(2), "GrandMajorMinor");
  // Writes one character for each child from top to bottom, so "--x" means that the lowest is the
  // next to be won.
  auto marked = [&] {
    std::string all;
    for (int i = 0; i < 3; ++i) all += items.GetChild(i)->FindChild("Next")->IsActive() ? "x" : "-";
    return all;
  };
  EXPECT_EQ(marked(), "--x");
  game.Pass(0.6f);
  // Only the jackpot that can be won next shows its value. The highest one is still closed after
  // the animations have had their time.
  EXPECT_EQ(items.GetChild(0)->FindChild("Value")->Get<engine::Animator>()->GetStateName(), "Closed");
  EXPECT_EQ(items.GetChild(2)->FindChild("Value")->Get<engine::Animator>()->GetStateName(), "Open");

  view.OnJackpotWon(0, sources);
  EXPECT_EQ(marked(), "-x-");
  auto paid = [&] {
    std::string all;
    for (int i = 0; i < 3; ++i) all += items.GetChild(i)->FindChild("Won")->IsActive() ? "x" : "-";
    return all;
  };
  EXPECT_EQ(paid(), "--x");
  view.OnJackpotWon(1, sources);
  EXPECT_EQ(paid(), "-x-") << "it takes the place of the lower one";
  view.OnJackpotWon(2, sources);
  EXPECT_EQ(paid(), "x--");
  // After the highest jackpot there is no next one, so no mark is left and no item is active.
  EXPECT_EQ(marked(), "---");
  EXPECT_FALSE(view.GetActiveItem());
}

// ---------- lightning

TEST_F(Parts, LightningStrikesAsOftenAsThereAreBolts) {
  auto& effects = Place<VFXController>("round/lightning");
  effects.Setup();
  // Counts the bolts whose objects are active, as those that have finished stay among the children
  // and are only switched off.
  auto playing = [&] {
    int count = 0;
    for (auto* bolt : effects.GetObject().GetAllInChildren<LightningBoltEffect>())
      count += bolt->GetObject().IsActive();
    return count;
  };
  // Asks for eleven strikes in a row. Ten bolts are there, so the last strike must do without one
  // more, and 0.6 seconds later all are switched off again.
  for (int i = 0; i < 11; ++i) effects.SpawnRainbowLighting({0, 0, 0}, {300, 100, 0});
  EXPECT_EQ(playing(), 10);
  game.Pass(0.6f);
  EXPECT_EQ(playing(), 0);
}

}  // namespace
