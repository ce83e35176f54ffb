/*
 * Checks that an image keeps to the latest picture asked of it, even when an earlier one has to
 * wait for its bundle.
 */
#include <gtest/gtest.h>

#include "kit/MediaGame.h"
#include "ui/widgets/Picture.h"

TEST(Picture, TheLastThatWasAskedForIsShown) {
  MediaGame game;
  auto& assets = game.assets;
  // Downloaded is not yet open, so the first slow request still has to wait.
  assets.bReadyToLoadPackages = true;
  while (!assets.IsBundleDownloaded("castle_dream")) game.Step();

  auto& image = *engine::Object::Make("image")->Add<engine::Image>();
  auto shown = [&] { return image.GetSprite() ? image.GetSprite()->name : "none"; };
  std::string answers;
  auto note = [&](bool success) { answers += success ? "y" : "n"; };
  const std::string slow = assets.GetAssetPathsMatching("castle-dream/tile").at(0), quick = "icons/alarm-clock";
  ShowPicture(&image, slow, note);
  EXPECT_EQ(shown(), "none") << "its bundle is being opened";
  ShowPicture(&image, quick, note);
  EXPECT_EQ(shown(), quick);
  while (!assets.GetBundle("castle_dream")->IsOpen()) game.Step();
  EXPECT_EQ(shown(), quick);
  ShowPicture(&image, "icons/nowhere", note);
  EXPECT_EQ(shown(), quick);
  ShowPicture(&image, slow, note);
  EXPECT_EQ(shown(), slow);
  // One letter each for quick, the missing path and the second slow request; the overtaken one
  // never answers.
  EXPECT_EQ(answers, "yny");

  ShowPicture(nullptr, quick, note);
  EXPECT_EQ(answers, "yny");
}
