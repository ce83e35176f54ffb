// For what all that is drawn stands on: the language's fonts, the letters' page, the textures' places on the card.
// After a change there, everything is made anew in the next frame.
#pragma once

namespace engine {

void RebuildAll();
long GetRebuildCount();  // who has made something notes it, and sees later whether it still holds

}  // namespace engine
