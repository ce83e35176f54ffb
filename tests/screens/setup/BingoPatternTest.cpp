/*
 * Checks how a pattern string becomes a card size and a mesh: commas part the rows, blanks are
 * dropped, and a capital X makes a sprite of four vertices, while a small x leaves its cell empty.
 */
#include <gtest/gtest.h>

#include "engine/scene/World.h"
#include "screens/setup/BingoPatternView.h"

using namespace engine;

namespace {

class PatternImage : public BingoPatternImage {
  COMPONENT_HERE(PatternImage, BingoPatternImage)
 public:
  Mesh Draw() {
    Mesh mesh;
    OnFillMesh(mesh);
    return mesh;
  }
};

TEST(BingoPatternImage, DrawsASpriteForEveryCell) {
  World world;
  struct Case {
    const char* pattern;
    int width, height;
    std::size_t cells;
  };
  for (auto& [pattern, width, height, cells] :
       {Case{" XOOOX, OXOXO,OOXOO ,OXOXO,XOOOX", 5, 5, 9}, Case{"XX,X", 2, 2, 3}, Case{"x,X", 1, 2, 1},
        Case{"", 0, 0, 0}, Case{" , ,", 0, 0, 0}}) {
    SCOPED_TRACE(pattern);
    auto* object = Object::Make("pattern");
    object->MakeRect().SetSize({100, 200});
    auto* image = object->Add<PatternImage>();
    image->SetSprite(FindSprite("ui/white"));
    image->SetBingoPatternString(pattern);
    EXPECT_EQ(image->GetCardWidth(), width);
    EXPECT_EQ(image->GetCardHeight(), height);
    Mesh mesh = image->Draw();
    EXPECT_EQ(mesh.vertices.size(), 4 * cells);
    if (std::string(pattern) == "XX,X") {
      // The rect of 100 by 200 lies around its centre, so cells measure 50 by 100 and the lower
      // row reaches from y = -100 up to 0.
      EXPECT_EQ(mesh.vertices[0].position, Vec2(-50, 0)) << "the lower row comes first, from its upper left corner";
    }
  }
}

}  // namespace
