// The question for the player's age, over any screen.
#include <gmock/gmock.h>

#include "engine/platform/Application.h"
#include "kit/ScreenGame.h"
#include "screens/lobby/AgeGate.h"
#include "ui/views/CasualViewController.h"

namespace {

class AgeGateTest : public testing::Test {
 protected:
  AgeGateTest() {
    game.SetTime("2026-06-01T12:00:00Z");
    engine::DeviceSettings().SetInt("stage_1_ref_help", 1);
    game.Choose("stage_1_ref");
    game.Open("GameSetup");
  }
  ~AgeGateTest() override { engine::ForgetQuitRequest(); }
  void Ask() {
    if (gate) gate->GetObject().Destroy();
    auto* screen = game.world.GetActiveScene().GetRoots().front()->GetInChildren<CasualViewController>();
    gate = engine::Object::Copy(engine::LoadTemplate("lobby/age-gate"), &screen->GetObject())->Get<AgeGate>();
    gate->Setup(*game.game, 18, [this] { ++passed; });
    gate->Show();
    game.Pass(1);
  }
  void Answer(int age) {
    game.Find("Input/Age")->Get<engine::Dropdown>()->SetIndex(age);
    game.Tap("Input/Ready");
    game.Pass(1);
  }
  ScreenGame game;
  engine::Handle<AgeGate> gate;
  int passed = 0;
};

}  // namespace

TEST_F(AgeGateTest, LetsThroughWhoIsOldEnough) {
  Ask();
  Answer(17);
  EXPECT_TRUE(game.Find("Input/Warning"));
  EXPECT_EQ(passed, 0);
  Answer(100);
  EXPECT_EQ(passed, 1);
  EXPECT_FALSE(gate->GetObject().IsRunning());
  EXPECT_EQ(engine::DeviceSettings().GetInt(AgeGate::UserAgePrefKey, -1), 100);
}

TEST_F(AgeGateTest, StaysClosedForHoursAfterTwoWrongAnswers) {
  Ask();
  game.Tap("Input/Ready");
  Answer(0);
  for (int tap = 0; tap < 3; ++tap) game.Tap("Input/Ready");
  EXPECT_TRUE(game.Find("Input")) << "no answer isn't a wrong one";
  Answer(5);
  EXPECT_TRUE(game.Find("Blocked"));
  for (auto [time, isOpen] : {std::pair{"2026-06-01T15:59:00Z", false}, {"2026-06-01T16:01:00Z", true}}) {
    game.SetTime(time);
    Ask();
    EXPECT_EQ(bool(game.Find("Input")), isOpen) << time;
    EXPECT_EQ(bool(game.Find("Blocked")), !isOpen) << time;
  }
  const auto nextYear = engine::DateTime::Parse("2027-06-01T12:00:00Z")->Ticks();
  for (const std::string& time : {std::string("yesterday"), std::to_string(nextYear)}) {
    engine::DeviceSettings().SetInt("user_age_num_attempts", 2);
    engine::DeviceSettings().SetText("user_age_last_attempt", time);
    Ask();
    EXPECT_TRUE(game.Find("Input")) << "a time that can't be read, or lies ahead, is none";
  }
}

TEST_F(AgeGateTest, TheBackKeyQuits) {
  Ask();
  game.Find("Input/Age")->Get<engine::Dropdown>()->Open();
  engine::Input::Get().KeyDown(engine::Key::Back);
  game.Pass(0.1f);
  EXPECT_FALSE(engine::IsQuitRequested()) << "it closes the list first";
  engine::Input::Get().KeyDown(engine::Key::Back);
  game.Pass(0.1f);
  EXPECT_TRUE(engine::IsQuitRequested());
  EXPECT_EQ(passed, 0);
}
