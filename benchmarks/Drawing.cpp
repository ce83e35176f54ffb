// A screen of 1,000 elements in buttons, each with a label: what it costs to find out what
// changed, without pixels, and to draw it at 1280 x 720.
#include <benchmark/benchmark.h>

#include "engine/card/Display.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/scene/World.h"

using namespace engine;

namespace {

// Times the same screen of buttons in two ways: PrepareElements only finds out what changed and
// needs no display, while DrawElements also paints, presents and waits for the pixels. DrawSprites
// builds a world of its own, in which every image turns in each frame, so nothing can stay as it
// was. Objects are made and painted once before the loops, which keeps that cost out of the
// results. The budgets are labels beside the numbers; nothing fails when they are exceeded.
constexpr int kElements = 1000, kColumns = 25;

struct Screen {
  Screen() {
    AddDrawing(world);
    root = Object::Make("Screen");
    canvas = root->Add<Canvas>();
    // Four graphics to a button, three images and a label, so 250 buttons make the 1,000;
    // kElements has to stay a multiple of four.
    for (int i = 0; i < kElements / 4; ++i) {
      Object* button = Object::Make("Button", root);
      button->GetRect()->SetSize({70, 70});
      // Columns run from -12 to 12, x from -900 to 900; the ten rows run from -5 to 4, y from -500
      // to 400.
      button->GetRect()->SetAnchoredPosition({float(i % kColumns - 12) * 75, float(i / kColumns - 5) * 100});
      AddImage(*button, "ui/soft");
      AddImage(*button, "ui/round");
      AddImage(*button, "icons/gem-stone");
      Object* label = Object::Make("Label", button);
      auto* text = label->Add<Text>();
      text->SetText(std::to_string(i));
      text->SetOutline({0, 0, 0.3f, 1});
      graphics.push_back(text);
    }
    world.Step(0.02f);
  }
  void AddImage(Object& parent, const char* sprite) {
    auto* image = Object::Make("Image", &parent)->Add<Image>();
    image->SetSprite(FindSprite(sprite));
    graphics.push_back(image);
  }

  // Stands first so that it exists before the constructor makes objects; the pointers below own
  // nothing.
  World world;
  Object* root;
  Canvas* canvas;
  std::vector<Graphic*> graphics;
};

// Blue goes back and forth between 0.9 on odd turns and 1 on even ones, so a turn that grows by
// one brings a new colour each time.
void Change(Graphic& graphic, std::size_t turn) { graphic.SetColor({1, 1, turn % 2 ? 0.9f : 1, 1}); }

}  // namespace

static void PrepareElements(benchmark::State& state) {
  Screen screen;
  Damage damage;
  damage.SetSize(1280, 720);
  // Counts from the front of `graphics` without a check, so no argument below may exceed
  // kElements.
  std::size_t changed = std::size_t(state.range(0)), turn = 0;
  for (auto _ : state) {
    ++turn;
    for (std::size_t i = 0; i < changed; ++i) Change(*screen.graphics[i], turn);
    screen.canvas->Prepare(damage, 0);
    benchmark::DoNotOptimize(damage.Take());
  }
  state.SetLabel(changed == 0 ? "budget 0.05 ms" : changed == 1 ? "budget 0.1 ms" : "budget 1 ms");
}
BENCHMARK(PrepareElements)->ArgName("changed")->Arg(0)->Arg(1)->Arg(kElements)->Unit(benchmark::kMillisecond);

static void DrawElements(benchmark::State& state) {
  Display display({.width = 1280, .height = 720});
  Screen screen;
  std::size_t turn = 0;
  PaintWhole(display);  // with all pages
  for (auto _ : state) {
    // One image of the 1,000 changes in a frame, after everything was painted once above.
    Change(*screen.graphics[0], ++turn);
    PaintFrame(display);
    display.Present();
    display.Finish();
  }
  state.counters["draw calls"] = display.GetDrawCalls();
  state.SetLabel("budget 10 ms, 40 draw calls");
}
// Real time, because the thread's own processor time would leave out what it spends waiting for
// the pixels.
BENCHMARK(DrawElements)->Unit(benchmark::kMillisecond)->UseRealTime();

static void DrawSprites(benchmark::State& state) {
  Display display({.width = 1280, .height = 720});
  World world;
  Object* root = Object::Make("Screen");
  root->Add<Canvas>();
  for (int i = 0; i < 1000; ++i) {
    Object* object = Object::Make("Sprite", root);
    // 40 columns and 25 rows: x from -940 to 893, y from -504 to 504.
    object->GetRect()->SetAnchoredPosition({float(i % 40 - 20) * 47, float(i / 40 - 12) * 42});
    object->Add<Image>()->SetSprite(FindSprite("icons/crown"));
  }
  float turn = 0;
  PaintWhole(display);
  for (auto _ : state) {
    turn += 1;
    for (int i = 0; i < root->GetChildCount(); ++i) root->GetChild(i)->SetRotation({0, 0, turn});
    PaintFrame(display);
    display.Present();
    display.Finish();
  }
  state.SetLabel("budget 10 ms");
}
BENCHMARK(DrawSprites)->Unit(benchmark::kMillisecond)->UseRealTime();
