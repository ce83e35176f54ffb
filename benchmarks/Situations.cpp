/*
 * Plays three scripted situations on a ScreenGame and prints how long their frames took. Each
 * situation first brings the game into a state worth measuring, by raising the level, filling
 * tables or answering a request, and lets earlier screens run unmeasured through Visit. Then
 * frames go one by one through FrameTimes, mostly by way of Measure, and Print writes a row for
 * each part. The situations change the game they are given and don't put it back. The table at the
 * end is what other code gets to see.
 */
#include "Situations.h"

#include <cstdio>
#include <cstdlib>

#include "economy/daubers/DauberSets.h"
#include "engine/base/DateTime.h"
#include "engine/ui/ScrollView.h"
#include "refdata/records/DauberRecords.h"

namespace {

// The columns are the median frame, the median of the work in it, the 99th percentile, the longest
// frame and the draw calls. A name over 22 characters pushes its row out of line.
void Print(const char* what, const FrameTimes& times) {
  std::printf("%-22s%8.1f%6.1f%11.1f%9.1f%12d\n", what, times.At(0.5), times.GetWork(0.5), times.At(0.99), times.At(1),
              times.GetDrawCalls());
}

// `act` is called before each frame, with its number.
template <class Act>
void Measure(ScreenGame& game, const char* what, int frames, const Act& act) {
  FrameTimes times;
  for (int i = 0; i < frames; ++i) {
    // `act` runs inside the measured time, so what a tap sets off at once counts for its own
    // frame.
    times.MeasureInTime([&] {
      act(i);
      game.Pass(0.01f);
    });
  }
  Print(what, times);
}

// Looks at a screen until all of it is seen. The first picture of a program has its price; players have paid it before.
void Visit(ScreenGame& game, const char* scene) {
  game->m_sceneManager->LoadScene(scene);
  // The times are thrown away; FrameTimes only counts here. 100 frames of 0.01 s let the screen
  // run for one second of game time.
  for (FrameTimes times; times.GetCount() < 100;) times.MeasureInTime([&] { game.Pass(0.01f); });
}

// ---------- fifteen cards that daub themselves, with bingos on all of them, power-ups and balloons

void PlayRound(ScreenGame& game) {
  game.ReachLevel(40);
  Visit(game, "Lobby");
  game.Choose("magma_peak");
  auto& config = *game->m_gameLogicConfig;
  config.SetRoundData(2, 8);
  config.bingoRates = {0, 0.4f, 0.3f, 0.3f};
  game->m_sceneManager->LoadScene("Game");
  // This half second belongs to none of the parts below, which keeps the start of the scene out of
  // the countdown.
  game.Pass(0.5f);
  FrameTimes countdown, calls, powerups, end, celebration;
  // 20,000 frames are 200 s of game time, the limit for a round that doesn't leave its scene.
  for (int frame = 0; game.Scene() == "Game" && frame < 20000; ++frame) {
    const int left = std::atoi(game.Text("Left/Count").c_str());  // balls
    const auto* light = game.Find("Powerups/Entrance/Light");
    const bool isPresented = light && light->GetScale().x > 0;
    // The order decides where several hold. The veil is looked for before `left == 0`, or a
    // celebration after the last ball would count as the end. With 12 balls left, a frame is one
    // of the power-ups while the light has a width, otherwise one of the calls.
    auto& part = left == 30                              ? countdown
                 : game.Find("Celebration/Scenery/Veil") ? celebration
                 : left == 0                             ? end
                 : isPresented                           ? powerups
                                                         : calls;
    part.MeasureInTime([&] { game.Pass(0.01f); });
  }
  Print("countdown", countdown);
  Print("calls and daubs", calls);
  Print("power-ups and bingos", powerups);
  Print("after the last ball", end);
  Print("celebration", celebration);
}

// ---------- a collection of 300 daubers

constexpr int kDaubers = 300, kPerSet = 6;

// Copies of those that ship; the first set holds all of them, the others a few each.
void FillCollection(LMDataStoreModel& tables) {
  std::vector<RDDauber> daubers;
  const auto shipped = tables.Daubers_2_1->GetDocuments();
  for (auto& dauber : shipped) daubers.push_back(*dauber);
  std::vector<RDDauberSet> sets(1 + kDaubers / kPerSet);
  for (int i = 0; i < kDaubers; ++i) {
    // Takes the shipped ones in turn but skips the first, so there must be at least two. With 5
    // shipped, copies 0 to 3 come from 1 to 4, and copy 4 from 1 again.
    RDDauber dauber = *shipped[1 + std::size_t(i) % (shipped.size() - 1)];
    dauber.reference = "dauber_" + std::to_string(i);
    daubers.push_back(dauber);
    // Copies 0 to 5 go to set 1, copy 6 to set 2 and copy 299 to set 50, the last of the 51.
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

void LookAtDaubers(ScreenGame& game) {
  FillCollection(game.Data());
  // Owns every second one, 150 in all, by the names that FillCollection gave; the numbers run from
  // 1 to 35 and start over.
  for (int i = 0; i < kDaubers; i += 2) game.Own("dauber_" + std::to_string(i), 1 + i % 35);
  Visit(game, "Lobby");
  Visit(game, "UserProfile");
  Measure(game, "opening the collection", 100, [&](int frame) {
    if (frame == 0) game.Tap("DauberTab");
  });
  Measure(game, "turning pages", 240, [&](int frame) {
    if (frame % 20 == 0) game.Tap("Pages/Next");
  });
  // One step more than the 12 taps on Next above, and unmeasured, so that the next part starts
  // from the first page.
  for (int page = 0; page < 13; ++page) game.Tap("Pages/Back");
  Measure(game, "opening a set of 300", 320, [&](int frame) {
    if (frame == 0) game.Tap(*game.Find("Sets/Row")->GetChild(0));
  });
  auto* list = game.Find("Set/List")->Get<engine::ScrollView>();
  // 1 is the top and 0 the bottom: frame 0 starts at 1, frame 150 is at 0.5.
  Measure(game, "scrolling it", 300, [&](int frame) { list->SetNormalizedPosition({0, 1 - float(frame) / 300}); });
}

// ---------- a thousand messages

std::string WriteMessages(int count) {
  engine::JsonValue messages = engine::JsonValue::array();
  for (int i = 0; i < count; ++i) {
    const bool hasPrize = i % 3 == 0;
    // Each gets an id of its own, as PlatformInbox drops messages without one.
    messages.push_back({{"id", std::to_string(i)},
                        {"subject", "Message " + std::to_string(i)},
                        {"text", "Good luck on your next round!"},
                        {"type", hasPrize ? "inbox_reward_message" : ""},
                        {"data", hasPrize ? R"({"item": "coins", "qty": 1500})" : ""},
                        {"ttl", 86400},
                        {"created_at", engine::DateTime::FromUnix(RealGame::kServerTime).ToIso()}});
  }
  return engine::JsonText({{"messages", messages}});
}

void ReadMessages(ScreenGame& game) {
  Visit(game, "Lobby");
  game.Answer("/messages", WriteMessages(1000));
  // Not through Visit, as the opening itself is to be measured.
  game->m_sceneManager->LoadScene("Inbox");
  Measure(game, "opening the inbox", 100, [](int) {});
  auto* list = game.Find("List")->Get<engine::ScrollView>();
  // Jumps to the end in the first frame and holds it there; the way back below goes in 60 small
  // steps.
  Measure(game, "down to the last one", 60, [&](int) { list->SetNormalizedPosition({0, 0}); });
  Measure(game, "back to the first", 60, [&](int frame) { list->SetNormalizedPosition({0, float(frame) / 60}); });
}

}  // namespace

const std::array<Situation, 3> kSituations{{{"round", PlayRound}, {"daubers", LookAtDaubers}, {"inbox", ReadMessages}}};
