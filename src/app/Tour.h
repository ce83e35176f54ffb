// A look at the game without a screen: a player's finger goes from screen to screen, and each becomes a picture.
#pragma once
#include <filesystem>

#include "engine/app/MainLoop.h"

// False when a screen didn't come. Pictures are called after what they show: lobby.png.
bool TakeTour(engine::MainLoop& loop, const std::filesystem::path& folder);
