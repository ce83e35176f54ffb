// Pictures that fill screens are made for 1920 x 1080 pixels. A smaller screen loads them in its own size: they take
// less memory then, and software, which copies pixels much faster than it mixes them, draws them faster.
#pragma once
#include "engine/draw/Texture.h"

namespace engine {

// The picture in a share of its size, not below a half.
Pixels Shrink(const Pixels& picture, float share);

// Takes a screen's scale into account; true when pictures that were loaded may be too small now.
bool FitPictures(float scale);
void ForgetScreens();
// The share of their size in which pictures that fill screens are loaded; any thread may ask.
float GetPictureShare();
// The picture in that size, if it fills screens.
Pixels FitToScreen(Pixels picture);

}  // namespace engine
