// A look at the game without a screen: a player's finger goes from screen to screen, and each becomes a picture. He has
// been here for some days, so that there is something to see.
#pragma once
#include <cstdio>
#include <filesystem>

#include "engine/app/MainLoop.h"

// The place where he lives while the tour lasts: nobody else's game is touched. Made before anything of the game is.
class TourHome {
 public:
  explicit TourHome(const std::filesystem::path& pictures);
  ~TourHome();
  TourHome(const TourHome&) = delete;

 private:
  const std::filesystem::path m_folder;
  std::FILE* m_log = nullptr;  // what the game has to say lies beside the pictures
};

// False when a screen didn't come. Pictures are called after what they show: lobby.png.
bool TakeTour(engine::MainLoop& loop, const std::filesystem::path& folder);
