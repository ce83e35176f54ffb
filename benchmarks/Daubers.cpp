// The collection with 300 daubers at 1280 x 720: opening it, turning its pages, and a set of all 300, opened and
// scrolled.
#include <cstdio>

#include "FrameTimes.h"
#include "economy/daubers/DauberSets.h"
#include "engine/base/Log.h"
#include "engine/ui/ScrollView.h"
#include "kit/ScreenGame.h"
#include "refdata/records/DauberRecords.h"

namespace {

// Fills the game's tables with made-up daubers and sets, gives the player half of the daubers,
// then times one continuous walk: profile, collection, pages, a set, its list. The timed parts
// share one game and depend on their order, as each starts on the screen that the part before it
// left. What a part does and the game's step after it fall into the same timed frame, so the cost
// of a tap shows up among the longest ones.
constexpr int kDaubers = 300, kPerSet = 6;

// Copies of those that ship; the first set holds all of them, the others a few each.
void FillTables(LMDataStoreModel& tables) {
  std::vector<RDDauber> daubers;
  const auto shipped = tables.Daubers_2_1->GetDocuments();
  for (auto& dauber : shipped) daubers.push_back(*dauber);
  // One set for all and 300 / 6 = 50 with six daubers each, so 51.
  std::vector<RDDauberSet> sets(1 + kDaubers / kPerSet);
  for (int i = 0; i < kDaubers; ++i) {
    // Passes over the first shipped one and goes round the rest: with four of them, i = 0, 1, 2, 3
    // takes 1, 2, 3, 1. It needs at least two, or the remainder would be by zero.
    RDDauber dauber = *shipped[1 + std::size_t(i) % (shipped.size() - 1)];
    dauber.reference = "dauber_" + std::to_string(i);
    daubers.push_back(dauber);
    // Dauber 13 goes into set 0 and into set 1 + 13 / 6 = 3.
    for (auto* set : {&sets[0], &sets[std::size_t(1 + i / kPerSet)]}) set->daubers.push_back(dauber.reference);
  }
  for (std::size_t i = 0; i < sets.size(); ++i) {
    sets[i].reference = "set_" + std::to_string(i);
    sets[i].displayName = "Set " + std::to_string(i);
    sets[i].priority = int(i);
  }
  tables.Daubers_2_1->SetDocuments(daubers);
  tables.DauberSets_2_1->SetDocuments(sets);
}

}  // namespace

int main() {
  engine::SetLogSink([](const engine::LogLine&) {});
  ScreenGame game;
  // Has to be there before the first measurement, because FrameTimes waits for the current display
  // to finish.
  engine::Display display({.width = 1280, .height = 720, .loadsAhead = true});
  FillTables(game.Data());
  for (int i = 0; i < kDaubers; i += 2) game.Own("dauber_" + std::to_string(i), 1 + i % 35);

  std::puts("ms a frame              median  99 of 100  longest  draw calls");
  const auto measure = [&](const char* what, int frames, const auto& act) {
    FrameTimes times;
    for (int i = 0; i < frames; ++i) {
      times.MeasureInTime([&] {
        act(i);
        game.Pass(0.01f);
      });
    }
    std::printf("%-22s%8.1f%11.1f%9.1f%12d\n", what, times.At(0.5), times.At(0.99), times.At(1), times.GetDrawCalls());
  };
  const auto tapFirst = [&](const char* path) {
    return [&game, path](int frame) {
      if (frame == 0) game.Tap(path);
    };
  };
  const auto wait = [](int) {};
  game.Open("UserProfile");
  measure("the profile", 100, wait);
  measure("opening the collection", 100, tapFirst("DauberTab"));
  measure("turning pages", 240, [&](int frame) {
    // Taps at frames 0, 20 and so on to 220: twelve pages, each with 20 frames to come in.
    if (frame % 20 == 0) game.Tap("Sets/Next");
  });
  // Back over the twelve pages turned above, outside any measurement, so that the row tapped next
  // is on the first page.
  for (int page = 0; page < 13; ++page) game.Tap("Sets/Back");
  measure("opening a set of 300", 320, [&](int frame) {
    if (frame == 0) game.Tap(*game.Find("Sets/Row")->GetChild(0));
  });
  measure("scrolling it", 300, [&](int frame) {
    auto* list = game.Find("Set/List")->Get<engine::ScrollView>();
    // 1 is the top; the last frame stands at 1 - 299 / 300, just above the end.
    list->SetNormalizedPosition({0, 1 - float(frame) / 300});
  });
  std::puts("Budget on four cores: 99 of 100 below 8 ms, none over 30 ms, 40 draw calls.");
}
