/*
 * Presses Enter while a window lies over another screen and checks which button rings. A button
 * needs an enabled TakesEnter to answer, and a window in front keeps the key from those behind it,
 * even when none of its own buttons takes it.
 */
#include <gmock/gmock.h>

#include "Stage.h"
#include "engine/ui/EnterKey.h"
#include "engine/ui/Selectable.h"

using namespace engine;
using testing::ElementsAre;

TEST(EnterKeyTest, PressesTheButtonInFrontThatTakesIt) {
  Stage stage(R"(Screen: fill
  Collect: 200x100
    + Graphic
    + Button click=Ring
    + TakesEnter
    + Ear
Window: fill off
  + Graphic
  Cancel: 0,-200 200x100
    + Graphic
    + Button click=Ring
    + Ear
  Ok: 200x100
    + Graphic
    + Button click=Ring
    + TakesEnter
    + Ear
)");
  // Enter takes effect in the next step of the world, so the notes are taken after it.
  const auto press = [&] {
    Input::Get().KeyDown(Key::Enter);
    stage.world.Step(0.02f);
    return Ear::Take();
  };
  EXPECT_THAT(press(), ElementsAre("Collect rings", "Collect click"));
  stage["Window"].SetActive(true);
  EXPECT_THAT(press(), ElementsAre("Ok rings", "Ok click"));
  stage.Get<Button>("Ok").SetInteractable(false);
  EXPECT_THAT(press(), ElementsAre()) << "what lies below the window isn't meant";
  stage.Get<Button>("Ok").SetInteractable(true);
  stage.Get<TakesEnter>("Ok").SetEnabled(false);
  EXPECT_THAT(press(), ElementsAre()) << "an answer that costs something";
}
