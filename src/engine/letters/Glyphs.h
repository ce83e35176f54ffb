// Pictures of letters, each drawn once for a size and an edge, on a texture that they share with the sprites.
#pragma once
#include "engine/card/Texture.h"
#include "engine/letters/Font.h"
#include "engine/scene/Geometry.h"

namespace engine {

// The edge around a letter runs on below it, as the lip of something raised, and ends in a soft shadow. In pixels.
struct GlyphEdge {
  float width = 0;
  int lip = 0, shadow = 0;
  friend auto operator<=>(const GlyphEdge&, const GlyphEdge&) = default;
};

struct GlyphPicture {
  Rect uv;
  Vec2 corner, size;  // from the pen to its lower left corner; in pixels
};

// `size` is in pixels to the em.
const GlyphPicture& FindGlyph(const Font& font, unsigned glyph, float size, const GlyphEdge& edge);
const Texture& GetGlyphTexture();
// For a new screen, which is made anew anyway: later, a full texture would cost it a long frame.
void MakeRoomForGlyphs();

}  // namespace engine
