/*
 * Draws small scenes and checks the pixels, and for touches and repaints the answers, that come
 * out of the canvas. Most tests build a scene with Show, change an object and look at single
 * points with At, whose origin is the middle of a screen of 200 by 100. Two work apart from that
 * scene: one compares whole pictures from displays of its own, the other hands corners straight to
 * ClipTriangles. The display's size, the resource folder and the fancy graphics setting outlast a
 * single check, so they are put back after use.
 */
#include <filesystem>

#include "engine/base/Random.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Clipping.h"
#include "engine/draw/FancyGraphics.h"
#include "engine/draw/Image.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Text.h"
#include "engine/platform/Device.h"
#include "engine/platform/Files.h"

using namespace engine;

class CanvasTest : public PictureTest {};

TEST_F(CanvasTest, FitsItsReferenceIntoTheScreen) {
  Show("");
  auto& canvas = *screen->Get<Canvas>();
  struct Case {
    Vec2 reference;
    float scale;
  };
  // The smaller of the two ratios wins, so that the whole reference fits: 400x100 on 200x100 gives
  // 0.5 and 1, hence 0.5, and 100x25 gives 2 and 4, hence 2.
  for (auto [reference, scale] :
       std::initializer_list<Case>{{{400, 100}, 0.5f}, {{100, 200}, 0.5f}, {{100, 50}, 2}, {{100, 25}, 2}}) {
    canvas.SetReference(reference, 120);
    EXPECT_NEAR(canvas.GetScale(), scale, 1e-4);
    EXPECT_NEAR(screen->GetRect()->GetWidth(), 200 / scale, 0.01);
    // Pixel 150 lies 50 to the right of the middle, which is 100 units at a scale of 0.5 and 25 at
    // a scale of 2.
    Vec3 world = canvas.ToWorld({150, 25});
    EXPECT_NEAR(world.x, 50 / scale, 0.01);
    EXPECT_NEAR(canvas.ToScreen(world).y, 25, 0.01);
  }
  // A sprite's own size grows with the canvas's pixels per unit.
  Object* object = Object::Make("Icon", screen);
  object->Add<Image>()->SetSprite(FindSprite("ui/white"));
  object->Get<Image>()->SetNativeSize();
  // The factor 1.2 goes with the 120 given to SetReference in the loop above.
  EXPECT_NEAR(object->GetRect()->GetWidth(), FindSprite("ui/white")->size.x * 1.2f, 1e-3);

  display.Resize(400, 100);  // the shape stays, with bars beside it
  Step();
  EXPECT_EQ(TheScreen().width, 200);
  display.Resize(200, 100);
}

TEST_F(CanvasTest, AStillPictureShrinksWithItsWindow) {
  Show(R"(
  Box: center 60,0 20x20
    + Image color=#FF0000
)");
  EXPECT_COLOR(At(60, 0), 0xFF0000);
  display.Resize(100, 50);
  Step();
  // At can't be used here, as it counts in a picture of 200x100. At half the size, 60 right of the
  // middle becomes 30, which is column 80 in row 25.
  EXPECT_COLOR(int(TakePicture(display).argb.at(25 * 100 + 80) & 0xFFFFFF), 0xFF0000);
  display.Resize(200, 100);
}

TEST_F(CanvasTest, CutsOffWhatAMaskDoesNotShow) {
  Show(R"(
  View: center 0,0 60x60
    + Mask corner=30
    Wide: center 10,0 200x20
      + Image color=#FF0000
      Turned: center -10,0 100x100 turn=45
        + Image color=#00FF00
)");
  // Turned lies at 10 - 10 = 0, and even at a slant it covers the mask's circle of radius 30, so
  // nothing of the red bar shows. The point 32,0 is beyond the circle, and 26,26 is about 37 away
  // from the middle though it lies within the square.
  EXPECT_COLOR(At(0, 0), 0x00FF00);
  EXPECT_COLOR(At(27, 0), 0x00FF00);
  EXPECT_COLOR(At(32, 0), 0x000000);
  EXPECT_COLOR(At(26, 26), 0x000000) << "the corner is round";
  screen->FindChild("View")->GetRect()->SetAnchoredPosition({40, 0});
  Step();
  // The circle now reaches from 10 to 70, so what it cuts off has to move along with it.
  EXPECT_COLOR(At(5, 0), 0x000000);
  EXPECT_COLOR(At(67, 0), 0x00FF00);
}

// What lies below a panel isn't drawn.
TEST_F(CanvasTest, ShowsAllThatAPanelDoesNotCover) {
  Show(R"(
  Box: center 0,0 30x30
    + Image color=#FF0000
  Panel: center 0,0 180x90
    + CanvasGroup
    + Image sprite=ui/round corner=20 color=#00FF00
)");
  auto& box = *screen->FindChild("Box")->GetRect();
  EXPECT_COLOR(At(0, 0), 0x00FF00);
  Find<CanvasGroup>("Panel").SetAlpha(0.5f);
  // Half of the green and half of the red: a panel that lets light through no longer allows the
  // box below to be left out.
  EXPECT_COLOR(At(0, 0), 0x7F8000);
  Find<CanvasGroup>("Panel").SetAlpha(1);
  box.SetAnchoredPosition({80, 35});
  EXPECT_COLOR(At(60, 30), 0x00FF00);
  // The corner's circle has its middle at 70,25 and a radius of 20. This point is 18 off both
  // ways, about 25 in all, so it is outside the panel and the box must be drawn for it.
  EXPECT_COLOR(At(88, 43), 0xFF0000) << "beside its round corner";
  box.SetAnchoredPosition({0, 35});
  EXPECT_COLOR(At(0, 30), 0x00FF00);
  // The box reaches from 20 to 50 and the panel ends at 45.
  EXPECT_COLOR(At(0, 47), 0xFF0000) << "above it";
}

TEST_F(CanvasTest, AsksAnewForPicturesThatAScreenHasNotShown) {
  // The process number keeps test runs at the same time out of each other's folder.
  const auto folder = std::filesystem::temp_directory_path() / ("canvas-" + std::to_string(getpid()));
  std::filesystem::create_directories(folder / "scenes");
  SaveFile(folder / "scenes/next.scene", "Nothing\n");
  SetResourceFolder(folder);
  Show("  Box: fill\n    + RawImage\n");
  // Without this, the screen would not outlive the LoadScene calls below, and there would be no
  // Box to show again.
  world.Keep(*screen);
  int loads = 0;
  Find<RawImage>("Box").SetTexture(std::make_shared<Texture>(8, 8, [&loads] {
    ++loads;
    return Pixels{8, 8, std::vector<std::uint32_t>(64, 0xFFFF0000)};
  }));
  // The first round loads the picture. Being hidden for one scene keeps it, so the count stays 1;
  // after two scenes it has been given up and is loaded a second time.
  for (int hiddenFor : {0, 1, 2}) {
    screen->FindChild("Box")->SetActive(hiddenFor == 0);
    for (int i = 0; i < hiddenFor; ++i) world.LoadScene("next"), Step();
    screen->FindChild("Box")->SetActive(true);
    EXPECT_COLOR(At(0, 0), 0xFF0000);
    EXPECT_EQ(loads, hiddenFor < 2 ? 1 : 2);
  }

  bool canBeHad = false;  // such as for want of memory
  Find<RawImage>("Box").SetTexture(std::make_shared<Texture>(8, 8, [&canBeHad] {
    return canBeHad ? Pixels{8, 8, std::vector<std::uint32_t>(64, 0xFF0000FF)} : Pixels();
  }));
  // Empty pixels from the loader draw nothing. The failure isn't final: after the next scene the
  // loader is asked again.
  EXPECT_COLOR(At(0, 0), 0);
  canBeHad = true;
  world.LoadScene("next"), Step();
  EXPECT_COLOR(At(0, 0), 0x0000FF);
  SetResourceFolder({});
  std::filesystem::remove_all(folder);
}

TEST(PicturesTest, AreSharpAlsoOnceTheScreenHasGrown) {
  // Draws the same scene at one width and then at another in one display, so that letters and
  // pictures made for the first size are there when the second comes. With equal widths nothing
  // grows and the crowd stays empty, which gives the picture to compare with.
  const auto takePicture = [](int width, int grownWidth) {
    // Without a screen, it can't become larger than it was.
    Display display({.width = 1920, .height = 1080, .loadsAhead = true});
    World world;
    AddDrawing(world);
    display.Resize(width, width * 9 / 16);
    const std::string scene =
        "Scene: center\n  + Canvas\n  Sky: fill\n    + Image sprite=backgrounds/lobby\n"
        "  Coin: center 100,100 300x300\n    + Image sprite=icons/coin\n"
        "  Name: center -300,100 600x300\n    + Text text=Lumora size=120\n"
        "  Crowd: fill\n    + Text size=400 outline=#0000FF\n";
    Object* screen = nullptr;
    for (auto& root : ReadSceneText(scene, "test")) screen = Object::Enter(std::move(root));
    auto& crowd = *screen->FindChild("Crowd")->Get<Text>();
    for (const int now : {width, grownWidth}) {
      display.Resize(now, now * 9 / 16);
      // More than the small screen's page of letters holds.
      crowd.SetText(now < grownWidth ? "ABCDEFGHIJKLMNOPQRSTUVWXYZ" : "");
      world.Step(0.02f);
      TakePicture(display);
      world.Step(0.02f);  // now pages are filled beside
    }
    return TakePicture(display);
  };
  const Pixels grown = takePicture(1280, 1920), whole = takePicture(1920, 1920), small = takePicture(1280, 1280);
  // Compared bit by bit, without the tolerance of EXPECT_COLOR: anything left over from the
  // smaller size would show.
  EXPECT_TRUE(grown.argb == whole.argb);
  // The smaller one shows the same: each of its pixels is made of the nearest ones.
  for (auto [x, y] : {std::pair{100, 90}, {640, 200}, {900, 700}}) {
    const auto at = [](const Pixels& picture, int x, int y) {
      return int(picture.argb[std::size_t(y * picture.width + x)]);
    };
    // 1920 is three halves of 1280, so 640,200 in the small picture is 960,300 in the large one.
    EXPECT_COLOR(at(small, x, y), at(whole, x * 3 / 2, y * 3 / 2));
  }
}

// Software draws them much faster than two triangles.
TEST_F(CanvasTest, CutsUprightRectanglesIntoUprightRectangles) {
  SeededRandom random(3);
  const auto number = [&] { return random.Float(0, 100); };
  const std::vector<Vec2> window{{20, 20}, {80.3f, 20}, {80.3f, 70.7f}, {20, 70.7f}};
  int cut = 0;
  for (int turn = 0; turn < 200; ++turn) {
    // The braces matter: minmax returns values for a list, but references for two arguments, and
    // those would point to numbers already gone.
    const auto [left, right] = std::minmax({number(), number()});
    const auto [top, bottom] = std::minmax({number(), number()});
    std::vector<ScreenVertex> corners{{left, top, 9, 9, 9, 9, 0, 0},
                                      {right, top, 9, 9, 9, 9, 1, 0},
                                      {right, bottom, 9, 9, 9, 9, 1, 1},
                                      {left, bottom, 9, 9, 9, 9, 0, 1}};
    std::vector<int> indices{0, 1, 2, 0, 2, 3};
    ClipTriangles(corners, indices, window);
    // A rectangle wholly outside the window leaves no corners; the count below makes sure that
    // enough others remain to be checked.
    if (corners.empty()) continue;
    ++cut;
    ASSERT_EQ(corners.size(), 4u);
    EXPECT_EQ(indices, (std::vector{0, 1, 2, 0, 2, 3}));
    std::set<float> columns, rows;
    for (auto& corner : corners) columns.insert(corner.x), rows.insert(corner.y);
    // Two columns times two rows. The floats are compared exactly, so corners on the same side
    // must agree to the last bit; one that strays makes it 3 times 2.
    EXPECT_EQ(columns.size() * rows.size(), 4u);
  }
  EXPECT_GT(cut, 50);
}

TEST_F(CanvasTest, FindsTheFrontMostThatCatchesThePointer) {
  Show(R"(
  Back: fill
    + Image
  Front: center 0,0 40x40 turn=45
    + Image
  Through: center 0,0 20x20
    + Image !touchable
  Group: center 0,0 100x40
    + CanvasGroup !touchable
    Inner: fill
      + Image
  View: center -80,0 20x20
    + Mask
    Content: center 0,0 60x60
      + Image
)");
  auto at = [&](float x, float y) {
    Graphic* found = Canvas::FindTouchedInAll({100 + x, 50 + y});
    return found ? found->GetObject().GetName() : "none";
  };
  EXPECT_EQ(at(0, 0), "Front");
  // Turned by 45 degrees, the square of 40 reaches 28 along the axes, so 25,0 is inside. Along its
  // diagonal it reaches just 20, and 18,18 is 25 away, so that touch falls through to Back.
  EXPECT_EQ(at(25, 0), "Front") << "it is turned";
  EXPECT_EQ(at(18, 18), "Back");
  EXPECT_EQ(at(-80, 0), "Content");
  // Content spans -110 to -50 and would catch this, but the mask ends at -70.
  EXPECT_EQ(at(-60, 0), "Back") << "the mask cuts it off";
  EXPECT_EQ(at(150, 0), "none");
  Find<CanvasGroup>("Group").SetTouchable(true);
  EXPECT_EQ(at(0, 0), "Inner");
  screen->FindChild("Group")->Destroy();
  EXPECT_EQ(at(0, 0), "Front") << "in the same frame already";
}

TEST_F(CanvasTest, DrawsOnlyWhenSomethingLooksDifferent) {
  Show("  Box: center 0,0 40x40\n    + Image\n  Off: center 0,0 10x10 off\n    + Image\n");
  // Show has already made a step, which painted the scene, so nothing is left to do.
  EXPECT_FALSE(PaintFrame(display));
  screen->FindChild("Box")->GetRect()->SetAnchoredPosition({1, 0});
  EXPECT_TRUE(PaintFrame(display));
  EXPECT_FALSE(PaintFrame(display));
  // A change to something that is switched off can't be seen and must not cost a frame.
  screen->FindChild("Off")->SetName("Other");
  EXPECT_FALSE(PaintFrame(display));
  Find<Image>("Box").SetColor({0.3f, 0.3f, 0.3f, 1});
  Find<Image>("Box").SetMaterial(Material::Sheen);  // which moves by itself
  EXPECT_TRUE(PaintFrame(display));
  const auto before = display.Read();
  for (int i = 0; i < 20; ++i) Step();
  EXPECT_TRUE(display.Read().argb != before.argb);
  SetFancyGraphics(false);
  // Its answer is ignored, since switching the setting may itself change the picture; the frame
  // after it must be still.
  PaintFrame(display);
  EXPECT_FALSE(PaintFrame(display)) << "without fancy graphics it stands still";
  SetFancyGraphics(true);
  screen->FindChild("Box")->Destroy();
  EXPECT_TRUE(PaintFrame(display));
  EXPECT_FALSE(PaintFrame(display));
}
