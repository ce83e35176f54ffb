// One step of 10,000 running tweens.
#include <benchmark/benchmark.h>

#include "engine/scene/World.h"
#include "ui/tweens/VexoAnim.h"

namespace {

constexpr int kTweens = 10'000;

// They loop, so that every step writes a new value.
template <class Generate>
void Step(benchmark::State& state, const Generate& generate) {
  // Declared before `anim`, so it is destroyed after it and its tweens.
  engine::World world;
  VexoAnim anim;
  anim.Initialize();
  for (int i = 0; i < kTweens; ++i) {
    VexoAnimPtr tween = generate(anim);
    tween->Loop(true);
    anim.AddAnimation(std::move(tween));
  }
  // Only the steps are timed, not the making of the tweens. A tween of one second starts over
  // after about 63 of them.
  for (auto _ : state) anim.Update(0.016f);
  state.SetItemsProcessed(state.iterations() * kTweens);
  state.SetLabel("budget 0.25 ms");
}

const VexoAnimOptions kOptions{.curveType = VexoAnimEaseType::EaseOutQuad};

// A new object at each call, so that no two tweens write to the same one.
engine::Object* MakeObject() {
  auto* object = engine::Object::Make("thing");
  object->MakeRect();
  return object;
}

}  // namespace

static void Numbers(benchmark::State& state) {
  float sum = 0;
  Step(state, [&](VexoAnim& anim) {
    return anim.GenerateFloatAnimation(
        0, 1, 1, [&](float value) { sum += value; }, kOptions);
  });
  // Keeps the compiler from dropping the sum, and with it the work of the callbacks. They hold it
  // by reference, so it must outlive Step.
  benchmark::DoNotOptimize(sum);
}
BENCHMARK(Numbers)->Unit(benchmark::kMillisecond);

static void Positions(benchmark::State& state) {
  Step(state, [](VexoAnim& anim) { return anim.GenerateAnchoredTranslate(MakeObject(), {100, 100}, 1, kOptions); });
}
BENCHMARK(Positions)->Unit(benchmark::kMillisecond);

static void Scales(benchmark::State& state) {
  Step(state, [](VexoAnim& anim) { return anim.GenerateScale(MakeObject(), {1, 1, 1}, {2, 2, 1}, 1, kOptions); });
}
BENCHMARK(Scales)->Unit(benchmark::kMillisecond);
