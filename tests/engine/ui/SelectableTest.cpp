/*
 * Drives buttons, toggles and sliders through a Stage: scene text builds the objects, pointer
 * calls act on them, and the tests compare what was told with the exact order expected. What Ear
 * and PaintedButton hear goes into one shared log, while toggles and sliders also report to
 * listeners that fill a vector. Ear::Take empties the log, so an expectation covers just what
 * happened since the Take before it.
 */
#include <gmock/gmock.h>

#include "Stage.h"
#include "engine/ui/Slider.h"

using namespace engine;
using testing::ElementsAre;

// Paints itself, as the game's buttons do.
class PaintedButton : public Button {
  COMPONENT_HERE(PaintedButton, Button)
 protected:
  void OnStateChanged(State state) override {
    // The numeric value of State is the index, so this order must match the enum's.
    const char* names[] = {"normal", "highlighted", "pressed", "disabled"};
    Ear::Hear(names[int(state)]);
  }
  void ClearState() override { Ear::Hear("clear"); }
};

TEST(Selectable, TellsEachChangeWithinTheCallThatCausesIt) {
  Stage stage("Play: 200x100\n  + Graphic\n  + PaintedButton click=Ring\n  + Ear\n");
  EXPECT_THAT(Ear::Take(), ElementsAre("normal"));
  auto& button = stage.Get<PaintedButton>("Play");
  stage.Click(stage.At("Play"));
  // The painted button stands before the Ear in the text and is heard first at each stage. The
  // ring named by click= comes before the Ear's own click.
  EXPECT_THAT(Ear::Take(), ElementsAre("highlighted", "Play enter", "pressed", "Play down", "highlighted", "Play up",
                                       "Play rings", "Play click"));
  button.SetInteractable(false);
  EXPECT_THAT(Ear::Take(), ElementsAre("disabled"));
  stage.Click(stage.At("Play"));
  // No second "enter", since the pointer has not left the button since the first click.
  EXPECT_THAT(Ear::Take(), ElementsAre("Play down", "Play up", "Play click")) << "others still hear of it";
  stage["Play"].SetActive(false);
  EXPECT_THAT(Ear::Take(), ElementsAre("clear"));
  button.SetInteractable(true);
  // An inactive button tells nothing. It keeps the change, though, and tells "normal" once it is
  // active again.
  EXPECT_THAT(Ear::Take(), ElementsAre());
  stage["Play"].SetActive(true);
  EXPECT_THAT(Ear::Take(), ElementsAre("normal"));
  button.GetClick().Raise();
  EXPECT_THAT(Ear::Take(), ElementsAre("Play rings")) << "code can press it, too";
}

TEST(Selectable, DarkensItsSubtreeWhilePressedOrDisabled) {
  Stage stage("Play: 200x100\n  + Graphic\n  + CanvasGroup\n  + Button\n");
  auto& group = stage.Get<CanvasGroup>("Play");
  stage.Down(stage.At("Play"));
  EXPECT_FLOAT_EQ(group.GetShade(), 0.8f);
  // The pointer is still held here, but off the button the shade goes back to 1.
  stage.Move({0, 0});
  EXPECT_FLOAT_EQ(group.GetShade(), 1);
  stage.Get<Button>("Play").SetInteractable(false);
  EXPECT_FLOAT_EQ(group.GetShade(), 0.7f);
}

TEST(Toggle, ChangesWithEachTapAndShowsIt) {
  Stage stage(R"(
Sound: 100x50
  + Graphic
  + Toggle on whenOn=On whenOff=Off
  On
  Off
)");
  auto& toggle = stage.Get<Toggle>("Sound");
  std::vector<bool> told;
  toggle.GetChanged().AddListener([&](bool on) { told.push_back(on); });
  EXPECT_TRUE(stage["On"].IsActive() && !stage["Off"].IsActive());
  stage.Click(stage.At("Sound"));
  EXPECT_TRUE(!stage["On"].IsActive() && stage["Off"].IsActive());
  // The tap has already switched it off, so this call tells nobody. Just the tap and the next call
  // are told.
  toggle.SetOn(false);
  toggle.SetOn(true);
  EXPECT_THAT(told, ElementsAre(false, true));
}

TEST(Slider, FollowsThePointerAndStaysWithinItsTrack) {
  Stage stage(R"(
Volume: 500x50
  + Graphic
  + Slider value=0.5 handle=Knob fill=Fill released=Ring
  + Ear
  Track: 400x20
    Fill: fill
    Knob: left 40x40 pivot=0.5,0.5
)");
  auto& slider = stage.Get<Slider>("Volume");
  std::vector<float> told;
  slider.GetChanged().AddListener([&](float value) { told.push_back(value); });
  EXPECT_EQ(stage.At("Knob"), stage.At("Track"));
  stage.Down(stage.At("Track", 0.25f));
  stage.Move(stage.At("Track", 0.75f));
  // Far beyond the right end of the track, where the value stops at 1.
  stage.Move({5000, 540});
  EXPECT_THAT(told, ElementsAre(0.25f, 0.75f, 1.f));
  EXPECT_EQ(stage.At("Knob"), stage.At("Track", 1));
  EXPECT_FLOAT_EQ(stage["Fill"].GetRect()->GetWidth(), 400);
  // Drops what was heard of the press, so that the release stands alone below.
  Ear::Take();
  stage.Up({5000, 540});
  EXPECT_THAT(Ear::Take(), ElementsAre("Volume rings", "Volume up"));
}
