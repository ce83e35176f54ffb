/*
 * Checks how images are tinted, filled, sliced, cut and shrunk, by drawing small scenes and
 * reading single pixels. Scenes come from Show and are then changed through Find; a test that
 * draws several destroys the old screen first, as two would lie over each other. The last test has
 * no fixed colours: it draws the same sprite as Image and as RawImage and compares the two
 * pictures.
 */
#include "engine/card/Shrink.h"
#include "engine/draw/Image.h"
#include "engine/draw/Picture.h"

using namespace engine;

namespace {

// Four squares: red, green above; blue, white below.
std::shared_ptr<Texture> FourColors() {
  Pixels pixels{8, 8, {}};
  for (int y = 0; y < 8; ++y)
    for (int x = 0; x < 8; ++x)
      pixels.argb.push_back(y < 4 ? (x < 4 ? 0xFFFF0000 : 0xFF00FF00) : (x < 4 ? 0xFF0000FF : 0xFFFFFFFF));
  return Texture::Decode(EncodePng(pixels));
}

}  // namespace

class ImageTest : public PictureTest {};

TEST_F(ImageTest, IsTintedFadedAndCoversWhatStandsBefore) {
  Show(R"(
  Back: fill
    + Image color=#4080C0
  Front: center 20,0 40x40
    + Image top=#FF0000 bottom=#0000FF
  Faded: center -50,0 40x40
    + CanvasGroup alpha=0.5
    Inner: fill
      + Image color=#FFFFFF80
  Light: center -90,0 20x20
    + Image color=#404040 glow=1
)");
  EXPECT_COLOR(At(90, 0), 0x4080C0);
  // The pixel's middle is 1.5 below the top of 40, so the colour is 3.75 percent on its way to
  // blue: 255 * 0.0375 is about 10, or 0x0A.
  EXPECT_COLOR(At(20, 18), 0xF5000A);
  EXPECT_COLOR(At(20, -19), 0x0A00F5);
  // The group's 0.5 and the colour's own 0x80 multiply to a quarter of white: 0x40 rises by 48 to
  // 0x70.
  EXPECT_COLOR(At(-50, 0), 0x70A0D0);
  // Glow adds its light instead of covering: 0x40 + 0x40 is 0x80, and the blue stops at 0xFF.
  EXPECT_COLOR(At(-90, 0), 0x80C0FF);

  Find<CanvasGroup>("Faded").SetAlpha(0);
  Find<Image>("Front").SetColor({0, 1, 0, 1});
  screen->FindChild("Front")->SetSiblingIndex(0);
  Step();
  EXPECT_COLOR(At(-50, 0), 0x4080C0);
  // Front is now the first child and so drawn first, and Back covers it.
  EXPECT_COLOR(At(20, 0), 0x4080C0) << "the other is in front now";
}

TEST_F(ImageTest, FillsItsShareInEveryWay) {
  struct Case {
    std::string fields;
    float fill;
    Vec2 full, empty;
  };
  // The bar spans -20 to 20, so a quarter to the right ends at -10. Radial ones start at the top
  // and run clockwise. The wedge has its middle in the lower left corner, and half of its 90
  // degrees ends at 45. With -1 nothing of the bar is filled, so the white point is taken from
  // Edge.
  for (auto& [fields, fill, full, empty] : std::vector<Case>{
           {"way=right", 0.25f, {-15, 0}, {-5, 0}},
           {"way=left", 0.25f, {15, 0}, {5, 0}},
           {"way=up", 0.75f, {0, 5}, {0, 15}},
           {"way=down", 0.75f, {0, -5}, {0, -15}},
           {"way=radial", 0.25f, {15, 15}, {15, -15}},
           {"way=radial start=180", 0.5f, {-15, 3}, {15, 3}},
           {"way=radial arc=90 center=0,0", 0.5f, {-15, 15}, {15, -10}},  // a wedge of a wheel
           {"way=radial", 2, {-15, 15}, {30, 0}},                         // held within 0 and 1
           {"way=right", -1, {30, 30}, {-19, 0}},
       }) {
    if (screen) screen->Destroy();
    Show(
        "  Back: fill\n    + Image color=#102030\n  Edge: center 30,30 4x4\n    + Image\n  Bar: center 0,0 40x40\n"
        "    + Image kind=filled " +
        fields + "\n");
    Find<Image>("Bar").SetFill(fill);
    Step();
    EXPECT_COLOR(At(int(full.x), int(full.y)), 0xFFFFFF) << fields << " " << fill;
    EXPECT_COLOR(At(int(empty.x), int(empty.y)), 0x102030) << fields << " " << fill;
  }
}

TEST_F(ImageTest, SlicedOnesKeepTheirCornersAndOthersTheirShape) {
  Show(R"(
  Sliced: center -50,0 80x40
    + Image sprite=ui/round corner=10
  Kept: center 50,0 80x40
    + Image sprite=ui/round kind=simple preserveAspect
)");
  EXPECT_COLOR(At(-88, 0), 0xFFFFFF);
  // About 12.7 from the middle of a corner whose radius is 10.
  EXPECT_COLOR(At(-89, 19), 0x000000) << "cut by the corner";
  EXPECT_COLOR(At(-78, 18), 0xFFFFFF) << "the corner is no larger than asked for";
  EXPECT_COLOR(At(50, 0), 0xFFFFFF);
  // 80x40 holds a square of 40, which ends at 70.
  EXPECT_COLOR(At(75, 0), 0x000000) << "as wide as it is high";
  EXPECT_EQ(Find<Image>("Sliced").GetKind(), ImageKind::sliced);

  Find<Image>("Kept").SetNativeSize();
  EXPECT_EQ(screen->FindChild("Kept")->GetRect()->GetSize(), FindSprite("UI/Round")->size) << "whatever the case";
}

TEST_F(ImageTest, AwaitsItsPictureUnseen) {
  Show(R"(
  Back: fill
    + Image color=#4080C0
  Picture: center 0,0 40x40
    + Image preserveAspect
)");
  // An image without a sprite is otherwise a plain rectangle; one that keeps its picture's shape
  // has none to keep, and draws nothing.
  EXPECT_COLOR(At(0, 0), 0x4080C0);
}

TEST_F(ImageTest, ShowsPartsOfDecodedPicturesUntilTheyAreFreed) {
  Show("  One: center -50,0 40x40\n    + Image\n  Part: center 50,0 40x40\n    + RawImage\n");
  auto texture = FourColors();
  ASSERT_TRUE(texture);
  EXPECT_EQ(texture->GetWidth(), 8);
  // Parts count from the bottom: rows 4 to 8 are the upper half, red and green. For the raw image
  // below, the shares pick the lower right quarter, which is white.
  Find<Image>("One").SetSprite(MakeSprite(texture, {0, 4, 8, 4}));
  Find<RawImage>("Part").SetTexture(texture);
  Find<RawImage>("Part").SetPart({0.5f, 0, 0.5f, 0.5f});
  Step();
  EXPECT_COLOR(At(-60, 10), 0xFF0000);
  EXPECT_COLOR(At(-40, -10), 0x00FF00) << "only the upper half is shown";
  EXPECT_COLOR(At(55, 5), 0xFFFFFF);
  EXPECT_COLOR(At(69, -20), 0xFFFFFF) << "nothing is mixed into its edges";

  // Both images still hold the texture, but must show nothing once its pixels are gone.
  texture->Free();
  Step();
  EXPECT_COLOR(At(-60, 10), 0x000000);
  EXPECT_COLOR(At(55, 5), 0x000000);
}

TEST_F(ImageTest, ShowsTinyPicturesOnSmallScreensToo) {
  // Not by Show, which fixes the reference at 200x100. Here 300x150 gives a scale of two thirds,
  // and a side of 1 would round down to no pixel at all.
  for (auto& root :
       ReadSceneText("Screen: center\n  + Canvas referenceSize=300,150\n  All: fill\n    + RawImage\n", "test"))
    screen = Object::Enter(std::move(root));
  for (int side : {1, 2, 5, 8, 38}) {  // of some, two thirds are rounded down
    Find<RawImage>("All").SetTexture(std::make_shared<Texture>(side, side, [side] {
      return FitToScreen({side, side, std::vector<std::uint32_t>(std::size_t(side * side), 0xFFFFFFFF)});
    }));
    Step();
    EXPECT_COLOR(At(0, 0), 0xFFFFFF) << side;
  }
}

TEST_F(ImageTest, LeavesOutOnlyWhatIsTransparent) {
  const auto draw = [this](const std::string& kind, const std::string& sprite, int size) {
    if (screen) screen->Destroy();
    Show(fmt::format("  Ground: fill\n    + Image color=#808080\n  Icon: 0,0 {0}x{0}\n    + {1} sprite={2}\n", size,
                     kind, sprite));
    return TakePicture(display).argb;
  };
  for (const char* sprite : {"icons/crown", "icons/gem-stone", "ui/spark"}) {
    for (int size : {96, 50, 20}) {  // the smaller ones from smaller copies
      const auto image = draw("Image", sprite, size), whole = draw("RawImage", sprite, size);
      // A raw image draws its whole rectangle, so anything visible that Image leaves out makes a
      // difference here.
      for (std::size_t i = 0; i < whole.size(); ++i) ASSERT_COLOR(int(image[i]), int(whole[i])) << sprite << size;
    }
  }
}
