// What something looks like on the screen, and what it hides there.
#pragma once
#include "engine/card/CardTextures.h"
#include "engine/card/Shape.h"

namespace engine {

struct Look {
  Shape shape;
  Box box;               // around it
  bool isSolid = false;  // nothing can be seen through it
  bool isPlain = false;  // it has colours, but no picture
  Box solid;             // nor through this part of it

  void Measure();  // once it has its shape
  // After that. `picture` is the copy of the texture that is drawn, of half the size for each level.
  void FindSolid(bool isOpaque, const OpaqueTexels* opaque, const CardTexture::Level& picture, int level);
  void Move(Vec2 way);
};

// One of all that there is to see, and its rank in the order in which canvases draw. Some may share one.
struct Seen {
  int rank;
  const Look* look;
};

}  // namespace engine
