/*
 * Covers color conversion, then widgets built from short scene texts and stepped frame by frame.
 * Input is given by calling the widgets directly, and results are read back from the scene's
 * images, texts and positions. Time passes only through the game's steps, so delays, glides and
 * flings can be checked midway or at rest.
 */
#include <gtest/gtest.h>

#include "kit/CapturedLog.h"
#include "kit/MediaGame.h"
#include "ui/colors/ColorHelper.h"
#include "ui/widgets/ButtonToggle.h"
#include "ui/widgets/LMScrollPanel.h"
#include "ui/widgets/LMScrollSnap.h"
#include "ui/widgets/NumberSpinner.h"

using engine::Color;
using engine::Vec2;

TEST(ColorHelper, ReadsWhatTablesHold) {
  // Hex 80 is 128, which makes 0.50196 and not 0.5. Seven digits read as six, with full alpha, and
  // text that cannot be read gives the default color.
  const float half = 128 / 255.f;
  struct {
    const char* text;
    Color color;
  } cases[] = {{"FF8000", {1, half, 0}},
               {"#ff8000", {1, half, 0}},
               {"#FF800080", {1, half, 0, half}},
               {"#FF80008", {1, half, 0}},
               {"", {}},
               {"no colour", {}},
               {"#FF80", {}}};
  for (auto& [text, color] : cases) EXPECT_EQ(ColorHelper::HexToRGB(text), color) << text;
  // 0.5 * 255 is 127.5, so the channel has to round up to 80; cutting it off would give 7F.
  EXPECT_EQ(ColorHelper::RGBToHex({1, 0.5f, 0}), "#FF8000");
  EXPECT_EQ(ColorHelper::RGBAToHex({1, 0.5f, 0}), "#FF8000FF");
}

TEST(ColorHelper, WarmsHighlights) {
  const Color blue = ColorHelper::GetQLHighlight({0, 0, 1});  // from 240 degrees a fifth of the way to 60
  // A highest channel of 1 and a lowest of 0.2 mean full brightness and a saturation of 0.8. The
  // hue itself is not pinned down here.
  EXPECT_NEAR(std::max({blue.r, blue.g, blue.b}), 1, 1e-5);
  EXPECT_NEAR(std::min({blue.r, blue.g, blue.b}), 0.2, 1e-5);
}

namespace {

// Build has to come before Find, which dereferences what the world returns for the name.
struct Widgets : testing::Test {
  void Build(const char* text) {
    for (auto& root : engine::ReadSceneText(text, "test")) engine::Object::Enter(std::move(root));
  }
  template <class T>
  T* Find(const char* name) {
    return game.world.Find(name)->Get<T>();
  }
  MediaGame game;
};

constexpr const char* kButton = R"(
Screen: fill
  + Canvas
  Button: 300x100
    + LMButton background=Ground palette=Blue
    + ButtonToggle button=Button enabledColor=Green disabledColor=Gray
    Ground: fill
      + Image
)";

// The content is 2000 wide in a view of 400, which leaves 1600 to scroll. The children stand 400
// apart, the width of the view.
constexpr const char* kList = R"(
Screen: fill
  + Canvas
  List: 400x100
    + LMScrollPanel horizontal content=Content scrollSnap=List
    + LMScrollSnap TargetScrollRect=List ScrollContent=Content
    Content: left 2000x100
      A: left 200,0 400x100
      B: left 600,0 400x100
      C: left 1000,0 400x100
      D: left 1400,0 400x100
)";

}  // namespace

TEST_F(Widgets, PaintsButtonsFromTheirPaletteDarkerWhenPressed) {
  Build(kButton);
  auto* button = Find<LMButton>("Button");
  auto* ground = Find<engine::Image>("Ground");
  const Color blue = LMColorPalletteManager::GetPalletteByName(LMColorPallettes::LMButton_Blue)[Background];
  EXPECT_EQ(ground->GetColor(), blue);
  button->OnPointerEnter({});
  button->OnPointerDown({});
  EXPECT_EQ(ground->GetColor(), (blue * Color{0.8f, 0.8f, 0.8f, 1}));
  // Released before it is disabled, so the 0.7 below is not mixed with the 0.8 of a press.
  button->OnPointerUp({});
  button->SetInteractable(false);
  EXPECT_EQ(ground->GetColor(), (blue * Color{0.7f, 0.7f, 0.7f, 1}));
  button->SetInteractable(true);
  EXPECT_EQ(ground->GetColor(), blue);
  const Color gray = LMColorPalletteManager::GetPalletteByName(LMColorPallettes::LMButton_Gray)[Background];
  button->SetState(false, LMColorPallettes::LMButton_Gray);
  EXPECT_EQ(ground->GetColor(), (gray * Color{0.7f, 0.7f, 0.7f, 1})) << "another color is as dark";
  button->SetState(true, LMColorPallettes::LMButton_Blue);
  EXPECT_EQ(ground->GetColor(), blue);

  auto* toggle = Find<ButtonToggle>("Button");
  std::string told;
  toggle->SetCallback([&](bool on) { told += on ? "on " : "off "; });
  toggle->SetEnabled(true);
  toggle->Toggle();
  EXPECT_EQ(told, "on off ");
  // Full gray, without the 0.7: switching off changes the palette but leaves the button
  // interactable.
  EXPECT_EQ(ground->GetColor(), gray);
}

TEST_F(Widgets, RollsNumbers) {
  Build("Wallet:\n  + NumberSpinner text=Wallet\n  + LMText\n");
  auto* spinner = Find<NumberSpinner>("Wallet");
  std::string told;
  auto spin = [&](std::int64_t to, bool animate, float delay) {
    spinner->SpinToValue(
        to, animate, delay, [&] { told += "start "; }, [&] { told += "stop "; });
  };
  // Three billion does not fit a signed 32-bit integer. Without animation the value is set at once
  // and only the stop callback runs.
  spin(3'000'000'000, false, 0);
  EXPECT_EQ(std::exchange(told, ""), "stop ");
  EXPECT_EQ(Find<LMText>("Wallet")->GetText(), "3,000,000,000");
  spin(3'000'000'250, true, 0.5f);
  // 0.4 seconds in, the delay of 0.5 still holds the old value.
  game.Step(0.1f, 4);
  EXPECT_EQ(spinner->GetDisplayedValue(), 3'000'000'000);
  game.Step(0.1f, 5);
  EXPECT_GT(spinner->GetDisplayedValue(), 3'000'000'000);
  // Floats near three billion are 256 apart, so a value strictly inside this roll of 250 needs
  // finer arithmetic than float.
  EXPECT_LT(spinner->GetDisplayedValue(), 3'000'000'250);
  game.Step(0.1f, 8);
  EXPECT_EQ(spinner->GetDisplayedValue(), 3'000'000'250);
  EXPECT_EQ(told, "start stop ");
}

TEST_F(Widgets, GlidesAndThenSnapsAgain) {
  Build(kList);
  auto* panel = Find<LMScrollPanel>("List");
  auto* snap = Find<LMScrollSnap>("List");
  auto* content = game.world.Find("Content")->GetRect();
  panel->SetAutoScrollTarget(-400, 0, false);
  // Snapping is off during the glide, so that it cannot pull the content elsewhere, and comes back
  // once the target is reached.
  EXPECT_FALSE(snap->snapEnabled);
  game.Step(1 / 60.f, 70);
  EXPECT_FALSE(panel->IsAutoScrolling());
  EXPECT_TRUE(snap->snapEnabled);
  EXPECT_EQ(content->GetAnchoredPosition(), Vec2(-400, 0));
  const float hidden = content->GetWidth() - game.world.Find("List")->GetRect()->GetWidth();
  // Scrolled 400 of the hidden 1600 is a quarter, and a quarter of the 2000 wide content is pixel
  // 500.
  EXPECT_NEAR(panel->GetPixelCoords().x, 400 / hidden * content->GetWidth(), 0.1f);
  EXPECT_EQ(panel->GetNormalizedCoords(500, 25), Vec2(0.25f, 0.25f));
}

TEST_F(Widgets, ComesToRestOnAChildOnceTheFlingIsSlow) {
  Build(kList);
  auto* panel = Find<LMScrollPanel>("List");
  auto* content = game.world.Find("Content");
  // A negative x moves the content left, towards the later children.
  panel->SetVelocity({-1500, 0});
  game.Step(1 / 60.f, 600);
  const float x = content->GetLocalPosition().x;
  bool rests = false;
  // The content rests on a child when its own x cancels the child's, such as -600 against 600.
  // Which child it is depends on how the fling slows down, so each will do.
  for (const char* child : {"A", "B", "C", "D"})
    rests |= std::abs(x + game.world.Find(child)->GetLocalPosition().x) < 0.01f;
  EXPECT_TRUE(rests) << x;
  EXPECT_EQ(panel->GetVelocity(), Vec2());
}
