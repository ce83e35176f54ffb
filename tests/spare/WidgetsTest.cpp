/*
 * Reads a small screen from scene text and presses a prize in it, to show that widget types named
 * only in the text are found and that the hint runs just while the pointer is down.
 */
#include <gtest/gtest.h>

#include "engine/scene/SceneFile.h"
#include "engine/ui/Listeners.h"
#include "kit/MediaGame.h"

TEST(SpareWidgets, AreFoundByScenes) {
  MediaGame game;
  // The name has to be in the scene, since the result of Find isn't checked.
  const auto find = [&](const char* name) { return game.world.Find(name)->Get<engine::PressListener>(); };
  constexpr const char* kScene = R"(
Screen: fill
  + Canvas
  Prize: 300x100
    + HoverToggle toolTipObject=Hint
    + LMParticleTouch
    Hint: fill
      + CanvasGroup
      + LMToolTip Tooltip=Hint
      + Image
      + AnimateMaterialFloat ImageRef=Hint FloatPropertyName=Glow TargetValue=1
)";
  for (auto& root : engine::ReadSceneText(kScene, "test")) engine::Object::Enter(std::move(root));
  auto& hint = *game.world.Find("Hint");
  EXPECT_FALSE(hint.IsRunning());
  find("Prize")->OnPointerDown({});
  EXPECT_TRUE(hint.IsRunning());
  find("Prize")->OnPointerUp({});
  EXPECT_FALSE(hint.IsRunning());
}
