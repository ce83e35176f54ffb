// Pictures are made for screens of 1920 x 1080 pixels. Smaller ones load them in a size of their own: they take less
// memory then, and software, which copies pixels much faster than it mixes them, draws them faster.
#pragma once
#include "engine/card/Picture.h"

namespace engine {

// The picture in a share of its size, not below a half.
Pixels Shrink(Pixels picture, float share);
int ShrinkSide(int side, float share);  // of that picture

// Takes a screen's scale into account; true when pictures that were loaded may be too small now.
bool FitPictures(float scale);
void ForgetScreens();
// The share of their size in which pictures are loaded; any thread may ask.
float GetPictureShare();
Pixels FitToScreen(Pixels picture);  // in that size

}  // namespace engine
